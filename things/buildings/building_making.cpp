// The work on the first task of a production building, and what comes out of it.
#include "core/text/format.h"
#include "defs/enums/produce_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/burying_point_type.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/npc_practice.h"
#include "save/globle_data_mgr.h"
#include "save/miscellaneous_save_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/lesson_ids.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/buildings/material_ling.h"
#include "things/elixir_gas_mgr.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/tag_data.h"
#include "things/thing_class_base.h"
#include "things/thing_mgr.h"
#include "work/lock_tool.h"
#include "work/orders/ex_param.h"
#include "world/enums/school_data.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

// Materials are gone with the first stroke of work.
void BuildingProduce::useUpMaterials(BuildingProduceData* task) {
  // Turns strokes of work into finished items. Making adds work to the first task in the queue,
  // and the first stroke uses up the materials through useUpMaterials. When the work is complete
  // the task leaves the queue, and finish creates the items, records them, gives them material,
  // quality and maker, and passes each to handOver. The task carries the state between calls: its
  // value is the work done so far, and 0 means not begun.
  for (auto& package : task->Items) {
    ItemThing* item = package->thing();
    if (!item) continue;
    auto& material = item->def->Item->BeMaterial;
    // The first material found sets the rate, as 0 means not set yet; later ones don't change it.
    if (task->buildRate == 0) task->buildRate = material ? material->WorktoBuildRate : 1;
    // Read before SubCount below, which may use up the item.
    task->templing += lingForProduct(*item);
    package->Item = ExParam::Create(item->def->Name);
    // The task's own lock is released before the same amount is taken away.
    item->Lock->UnLock(Building, package->Count);
    item->SubCount(package->Count);
  }
}

// Returns -1 if there is no task or the product failed, a fraction while work goes on, and 1 when
// items were made.
float BuildingProduce::Making(float value, Npc* npc, g_emProduceKind kind, Out<List<Ref<ItemThing>>> itemlist,
                              float rate, float countfix) {
  itemlist = List<Ref<ItemThing>>();
  if (m_lisProduceList.empty()) return -1;
  // This Ref keeps the task alive after remove takes it out of the queue.
  Ref<BuildingProduceData> task = m_lisProduceList[0];
  // A value of 0 only asks for the progress and must not use up the materials.
  if (value == 0) return task->progress;
  FreeTime = 0;
  if (task->value == 0) useUpMaterials(task);
  // Never falls back to 0, or the next stroke would use up materials again. At 1, a change of -3
  // gives 0.01.
  task->value = std::max(task->value + value, 0.01f);
  // With WorkToMake 100 and a buildRate of 1.5, 150 is needed; 75 done then returns 0.5 below.
  float work = task->get_thingDef()->Item->BeMade->WorkToMake * (task->Items ? task->buildRate : 1);
  if (task->value < work) return task->progress = task->value / work;

  task->makecmd = nullptr;  // its job ends the order
  // Back to not begun before loop gets the task. Work beyond what was needed is lost.
  task->value = 0;
  task->progress = 1;
  remove(task, false);
  loop(task);
  if (task->get_thingDef()->Name == "Item_Dan_JingYuan") PlayerNews::learn(LessonId::Elixir);
  bool worked = World::RandomRate(rate);
  // On failure the list stays empty, though the task is done and its materials are gone.
  if (worked) itemlist = finish(task, npc, kind, countfix);
  Step(0);
  return worked ? 1 : -1;
}

float BuildingProduce::qualityOf(Npc* npc, g_emProduceKind kind) const {
  auto property = [npc](const char* name) { return npc->GetPropertySecond(name); };
  // A fixed part plus the expected quality times a random share: 0.1 + 0.5 * 1.0 gives 0.6.
  float q = property("MadeQualityAddValue") +
            property("ManufactureExpectQuality") * World::RandomRange(property("ManufactureRealQualityPercentMin"),
                                                                      property("ManufactureRealQualityPercentMax"));
  const char* skill = kind == g_emProduceKind::Smithing   ? "SmithingQualityAddValue"
                      : kind == g_emProduceKind::Handwork ? "HandworkQualityAddValue"
                      : kind == g_emProduceKind::Sew      ? "TailoringQualityAddValue"
                                                          : nullptr;
  // Only the three crafts with a skill of their own gain from the building's fengshui.
  if (skill) return q + property(skill) + GameDefine::BuildingFengshui2Q.get(Building->get_FengShui());
  return kind == g_emProduceKind::Refining ? q + property("FabaoMake_QualityAddV") : q;
}

List<Ref<ItemThing>> BuildingProduce::finish(BuildingProduceData* task, Npc* npc, g_emProduceKind kind,
                                             float countfix) {
  ThingDef* def = task->get_thingDef();
  // Cut to a whole number but at least 1: 3 * 0.5 gives 1, and 1 * 0.5 also gives 1.
  int count = std::max(int(task->Count * countfix), 1);
  auto items = Building->get_map()->DropOriginalItems(def->Name, count, 0, {.click = true});
  record(task, npc, kind, count);

  List<Ref<ItemGroup>> groups;
  for (auto& package : task->Items)
    if (package->Flag == 0) groups.Add(new ItemGroup(package->name(), package->Count));
  // The first package counts as the stuff, and only for products that are made of stuff.
  bool ofStuff = !def->Item->BeMade->StuffCategories.empty() && !task->Items.empty();
  Ref<ThingDef> stuff = ofStuff ? ThingMgr::Instance->savedDef(g_emThingType::Item, task->Items[0]->name()) : nullptr;
  float quality = qualityOf(npc, kind);
  for (auto& item : items) {
    item->InheritDataFromMade(stuff, stuff ? task->Items[0]->Count : 0, task->templing, groups, quality);
    if (item->get_IsArt() || kind == g_emProduceKind::RefiningDan) item->Author = npc->GetName();
    // Last, since it may stack, burn or remove the item. The returned list can therefore hold
    // items that are no longer valid.
    handOver(item, npc, kind);
  }
  return items;
}

void BuildingProduce::record(BuildingProduceData* task, Npc* npc, g_emProduceKind kind, int count) {
  ThingDef* def = task->get_thingDef();
  PlayerNews::check(g_emAchievementCountKind::MakeItem, 0, def->Name);
  // The achievement above is checked for any maker; the notes and elixir counts are for the
  // player's own npcs.
  if (!npc->get_IsPlayerThing()) return;
  auto made = g_emTreasureBookCountKind::MakeItem;
  // Noted twice: by name with the first material, then by the item's Lable.
  PlayerNews::note(made, count, {def->Name, task->Items.empty() ? Str() : task->Items[0]->name()});
  PlayerNews::note(made, count, {formatText("{0}", def->Item->Lable)});
  if (kind != g_emProduceKind::RefiningDan) return;
  auto& values = *MiscellaneousSaveMgr::Instance->DataFactory;
  values.SetInt("RefiningDan", values.GetInt("RefiningDan") + count);
  if (ElixirGasMgr::Instance->get_Enable()) ElixirGasMgr::Instance->ChangeGasByElixir(def, count);
}

void BuildingProduce::handOver(ItemThing* item, Npc* npc, g_emProduceKind kind) {
  // Keeps the item alive to the end of the method, even if it is removed on the way.
  Ref<ItemThing> kept = item;
  if (kind == g_emProduceKind::RefiningDan) {
    SchoolMgr::Instance->AddSchoolData(g_emSchoolData::Danyao, item->Count);
    GameWatch::Instance()->BuryingPoint(BuryingPointType::Dan, item);
    // Grows with the cube: rates up to 6 count as 1, rate 7 as 8 and rate 8 as 27, each times the
    // factor.
    float level = std::max(item->get_Rate() - 5, 1);
    npc->PropertyMgr->Practice->AddTreeExp(level * level * level * GameDefine::TREEEXP_DAN_N);
  }
  if (item->luaclass) item->luaclass->BeProduced(npc, Building);  // before it joins a stack or burns
  // The script call above may have removed it.
  if (!item->IsValid) return;
  if (item->TagData->CheckTag("_INCENSE")) {
    // Four pieces of rate 2 add 4 * 0.05 * 2 + 4 = 4.4; the item itself is then removed.
    Building->Incense += item->Count * 0.05f * item->get_Rate() + item->Count;
    ThingMgr::Instance->RemoveThing(item);
  } else {
    bool meal = kind == g_emProduceKind::Cooking;
    // Meals are put down without stacking.
    Building->get_map()->DropItem(item, Building->Key, {.click = true, .stack = !meal});
    if (meal && item->TagData->CheckTag("Food") && GlobleDataMgr::Instance->AddNewFood(item->def->Name))
      PlayerNews::count(g_emAchievementCountKind::Food_Count);
    item->tellUpdate();
  }
}

}  // namespace Tolvaran
