/*
 * Fills a menu with entries that change the thing selected on the map. An entry made by the add
 * template looks up the selection when it is clicked, checks that it is of the deed's type and has
 * a positive key, and then runs the deed on it. Finer conditions are left to the deeds, many of
 * which return without a change when the thing doesn't fit. The scripture entry works without a
 * selection: it asks for a line of text, which makeScripture turns into a book.
 */
#include "ui/windows/map_editor/adjustments.h"

#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/enums/element_kind.h"
#include "fight/fabao_event_mgr.h"
#include "game/game_time.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "practice/enums/esoterica_type.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/practice/wnd_select_gongs2.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

// --- Things

constexpr Color Golden{1, 235 / 255.f, 4 / 255.f, 1};

// The rate stays within 1 and 12: a thing at 12 that is raised by 1 remains at 12. The light flies
// towards the thing when it is raised and away from it when it is lowered.
void changeRate(Thing& thing, int by) {
  constexpr int Highest = 12, Around = 5;
  if (as<Npc>(&thing)) return;
  thing.set_Rate(std::clamp(thing.get_Rate() + by, 1, Highest));
  Vec3 near = GridMgr::Inst->Grid2Pos(thing.get_map()->GetRandomGrid(thing.Key, Around));
  by > 0 ? Stage::Get().Fly(near, thing.get_ViewPos(), 0.2f, Golden)
         : Stage::Get().Fly(thing.get_ViewPos(), near, 0.2f, Golden);
}

void drop(ItemThing* item, int key) { World::Instance->map->DropItem(item, key, {.beside = true, .click = true}); }

void makeTreasure(ItemThing& item) {
  if (item.get_IsFaBao()) return;
  int key = item.Key;
  if (auto treasure = ThingMgr::Instance->AddFaBao(&item, g_emItemLable::FightFabao, 1, 1, 1, false))
    World::Instance->map->DropItem(treasure, key);
  item.SubCount(1);
}

void splitCharm(ItemThing& item) {
  int key = item.Key;  // the last piece is the item itself
  Ref<ItemThing> piece = item.Split(1, true);
  if (!piece) return;
  // State 1 is a charm that still has to be appraised; appraiseCharm accepts no other and sets it
  // to 2.
  piece->FSItemState = 1;
  piece->MakeFengshuiItemData();
  drop(piece, key);
}

void appraiseCharm(ItemThing& item) {
  if (item.FSItemState != 1) return;
  int key = item.Key;
  item.PickUp();
  item.FSItemState = 2;
  drop(&item, key);
}

ItemThing* spiritCrystal() { return World::Instance->map->Things->FindItem(nullptr, 9999, "Item_SoulCrystalYou"); }

// The crystal only gives the light its starting point and isn't used up here. The flight takes
// longer the further it has to go: 60 units at a speed of 20 last 3 seconds.
void temperByDark(ItemThing& item) {
  constexpr float Speed = 20;
  if (auto crystal = spiritCrystal())
    Stage::Get().Fly(crystal->Pos, item.get_ViewPos(), distance(crystal->Pos, item.Pos) / Speed);
  item.SoulCrystalYouPowerUp(0, 1, 1, 1);
}

void temperByLight(ItemThing& item) {
  if (auto crystal = spiritCrystal()) crystal->SubCount(1);
  item.SoulCrystalLingPowerUp(0, 1, 1);
}

// --- Scriptures by description

void makeScripture(const Str& text) {
  // Name prefix, element, type, worth, difficulty, level and description, in this order. Fields
  // beyond the seventh are ignored, so a bar inside the description ends it there.
  constexpr size_t Fields = 7;
  auto fields = splitText(text, "|");
  const Str unclear = tr("无法按此描述制作秘籍");
  if (fields.size() < Fields) return Prompt::tell(unclear);
  auto field = [&](int i) { return Str(std::string(fields[i])); };
  auto element = parseEnum(enumOf<g_emElementKind>(), fields[1]);
  auto type = parseEnum(enumOf<g_emEsotericaType>(), fields[2]);
  auto worth = parseFloat(fields[3]);
  auto difficulty = parseInteger(fields[4]);
  auto level = parseEnum(enumOf<g_emGongStageLevel>(), fields[5]);
  // All fields are read before anything is made, so one bad name or number leads to the message
  // and no book.
  if (!element || !type || !worth || !difficulty || !level) return Prompt::tell(unclear);
  auto book = ThingMgr::Instance->AddEsotericaItemCustomize(0, nullptr, field(0), g_emElementKind(*element),
                                                            g_emEsotericaType(*type), *worth, int(*difficulty), *level,
                                                            field(6));
  AreaBase* area = UILogicMgr::Instance->BasicMode->CurSelectArea;
  if (book)
    World::Instance->map->DropItem(book, area ? area->RandomGrid() : World::Instance->map->RandomBronGrid(),
                                   {.click = true});
}

void askForScripture(GM_MenuData*) {
  Wnd_Message::Show(
      "", Wnd_Message::OkCancel,
      [](const Str& text) {
        if (!text.empty()) makeScripture(text);
      },
      false, tr("高级秘籍"), Wnd_Message::Input, 0,
      "namePrefix|ElementKind|EsotericaType|valueCoe|difficulty|gongLevel|valueDesc");
}

// --- People

void makeDisciple(Npc& npc) {
  if (npc.get_IsDisciple()) return Prompt::tell(tr("该角色已经是内门"));
  for (auto& gong : PracticeMgr::Instance->GetAllGongName()) SchoolMgr::Instance->UnLockGong(gong);
  // The choice comes later, so the callback holds a Ref to keep the Npc alive until then.
  // Apprentice runs before Up2Disciple, which gets the chosen gong.
  Wnd_SelectGongs2::get_Instance()->Select(&npc, [who = Ref(&npc)](const Str& gong) {
    who->get_Practice()->Apprentice();
    who->get_Practice()->Up2Disciple(gong, 0);
  });
}

void advance(Npc& npc) {
  constexpr float HalfHour = 1800;
  using Neck = g_emGongBottleNeckType;
  auto practice = npc.get_Practice();
  if (!practice) return;
  // As much practice as a float can hold, so that whatever the stage still needs is met before the
  // bottleneck is dealt with.
  practice->AddPractice(std::numeric_limits<float>::max(), true);
  if (practice->neckKind() == Neck::Gold) return practice->MakeGold(npc.get_MaxLing(), 0);
  if (GodPractice* godhood = practice->neckKind() == Neck::GodCity ? practice->GodPracticeData.get() : nullptr) {
    // Credits half an hour of building at once: 1800 seconds divided by the length of a step gives
    // the number of steps, each worth the build speed.
    godhood->AddGodCityScore(godhood->GetBuildCitySpeed(nullptr, 0) * HalfHour / StepSeconds);
    godhood->BuildGodCity();
  }
  practice->BrokenNeck(false);
}

void fillFaithful(Npc& npc) {
  if (GodPractice* godhood = npc.get_Practice() ? npc.get_Practice()->GodPracticeData.get() : nullptr)
    godhood->AddPopulation(godhood->get_MaxPopulation());
}

void changeNeed(Npc& npc, g_emNeedType need, float by) {
  bool ofGods = need == g_emNeedType::GodPower;
  // GodPower counts only for someone with god practice data; the other needs just require that the
  // Npc has Needs.
  if (ofGods && !(npc.get_Practice() && npc.get_Practice()->GodPracticeData)) return;
  if (npc.Needs) npc.Needs->AddNeedValue(need, by);
}

void changeInsight(Npc& npc, bool clears) {
  constexpr float Much = 100000;
  // Clearing adds the negative of what is there, so 350 becomes 350 - 350 = 0.
  if (auto practice = npc.get_Practice()) practice->AddTreeExp(clears ? -practice->TreeExp : Much);
}

// --- Plants

void grow(PlantThing& plant, float by) {
  constexpr float Full = 100;
  // What one value can't take passes to the other. At size 90 and crop 0, adding 20 gives over =
  // 10, size 100 and crop 10; taking 20 away again gives under = -10, crop 0 and size 90.
  float &size = plant.GrowProgress, &crop = plant.HarvestProgress;
  if (by > 0) {  // it bears when it is grown up
    float over = std::max(size + by - Full, 0.f);
    size = std::min(size + by, Full);
    crop = std::min(crop + over, Full);
  } else {
    float under = std::min(crop + by, 0.f);
    crop = std::max(crop + by, 0.f);
    size = std::max(size + under, 0.f);
  }
  plant.CheckGrowAndHarvest();
  plant.UpdateTex();
  plant.UpdateSize();
}

// --- The menu

template <class T>
void add(GM_MenuData& menu, const char* name, const char* desc, const std::function<void(T&)>& deed) {
  auto act = [deed](GM_MenuData*) {
    // Looked up at the click, as the selection can change after the menu is built. The Ref keeps
    // the thing alive through the deed, which may use up the last piece of it, as makeTreasure
    // can.
    Ref<T> selected = as<T>(UILogicMgr::Instance->BasicMode->get_CurSelectThing());
    if (selected && selected->Key > 0) deed(*selected);
  };
  menu.AddChild(tr(name), act, {}, tr(desc));
}

void addForPeople(GM_MenuData& menu) {
  using enum g_emNeedType;
  // The inner lambda copies kind and by, as the entry calls it long after this helper has
  // returned.
  auto need = [](g_emNeedType kind, float by) { return [=](Npc& npc) { changeNeed(npc, kind, by); }; };
  add<Npc>(menu, "晋升内门", "将一个外门弟子晋升内门", makeDisciple);
  add<Npc>(menu, "境界进阶", "提升一个内门弟子的境界", advance);
  add<Npc>(menu, "角色重生", "将一个角色重生重置数值", [](Npc& npc) { NpcMgr::Instance->RebornNpc(&npc); });
  add<Npc>(menu, "加满灵气", "加满一个内门弟子的灵气", [](Npc& npc) { npc.AddLing(npc.get_MaxLing()); });
  add<Npc>(menu, "增加神性", "增加一个神修的神性", need(GodPower, 10));
  add<Npc>(menu, "减少神性", "减少一个神修的神性", need(GodPower, -10));
  add<Npc>(menu, "满神民", "加满一个神修的神民", fillFaithful);
  add<Npc>(menu, "提升心境", "提升一个角色的心境", need(MindState, 10));
  add<Npc>(menu, "降低心境", "降低一个角色的心境", need(MindState, -10));
  add<Npc>(menu, "增加参悟值", "增加角色100000点参悟", [](Npc& npc) { changeInsight(npc, false); });
  add<Npc>(menu, "参悟值归零", "将角色参悟值归零", [](Npc& npc) { changeInsight(npc, true); });
}

}  // namespace

void addAdjustments(GM_MenuData& menu) {
  // The entries refer to the manager itself and not to this local name, so they can run after the
  // function has returned, as long as the manager lives. It has to exist when the menu is built.
  auto& spirits = *TongLingMgr::Instance;
  add<Thing>(menu, "对象升阶", "将一个对象的品质升阶", [](Thing& thing) { changeRate(thing, 1); });
  add<Thing>(menu, "对象降阶", "将一个对象的品质降阶", [](Thing& thing) { changeRate(thing, -1); });
  add<ItemThing>(menu, "变成法宝", "将一个物品变成法宝", makeTreasure);
  add<Thing>(menu, "变成精怪", "将一个对象变成精怪", [&](Thing& thing) {
    if (!as<Npc>(&thing)) spirits.SetItemLife(thing.ID, false);
  });
  add<Thing>(menu, "精怪化形", "将一个物品灵淬", [&](Thing& thing) {
    if (spirits.IsJingGuai(thing.ID)) spirits.ZaoHuaSuTi(thing.ID);
  });
  add<ItemThing>(menu, "分裂镇物", "将物品分裂出一个未鉴定的镇物", splitCharm);
  add<ItemThing>(menu, "鉴定镇物", "将一个镇物鉴定", appraiseCharm);
  add<ItemThing>(menu, "幽淬", "将一个物品幽淬", temperByDark);
  add<ItemThing>(menu, "灵淬", "将一个物品灵淬", temperByLight);
  menu.AddChild(tr("高级秘籍"), askForScripture, {}, tr("通过输入指定字段生成秘籍"));
  add<ItemThing>(menu, "法宝胚胎进度MAX", "将一个法宝激活进度拉满", [](ItemThing& item) {
    if (item.get_IsFabaoEmbryo()) FabaoEventMgr::SetMaxFabaoActive(&item);
  });
  addForPeople(menu);
  add<PlantThing>(menu, "植物成长值增加", "植物成长值增加20", [](PlantThing& plant) { grow(plant, 20); });
  add<PlantThing>(menu, "植物成长值减少", "植物成长值减少20", [](PlantThing& plant) { grow(plant, -20); });
}

}  // namespace Tolvaran
