// Buttons of areas.
#include "assets/tf_mgr.h"
#include "defs/area_type_def.h"
#include "defs/biome_def.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/thing_type.h"
#include "defs/tang_mastery_def.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/replay/replay_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_plant.h"
#include "map/areas/area_storage.h"
#include "map/areas/area_tang.h"
#include "map/generation/biomen_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_records.h"
#include "things/enums/select_thing_sort.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "ui/actions/button_list.h"
#include "ui/actions/people.h"
#include "ui/actions/sowing.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/panels/wnd_storage_area.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "ui/windows/pickers/wnd_select_thing.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran::Actions {

namespace {

using A = AreaBase;

constexpr const char* Emblem = "res/Sprs/ui/xrui_bg42";

bool quickBuild() { return GameMain::Instance && GameMain::Instance->QuickBuild; }

// The window answers later, so the callback holds a Ref to the field. An empty answer or the crop
// already planted does nothing; another crop goes through ReplayMgr as a command instead of being
// written to the area here.
void chooseCrop(A& area) {
  auto chosen = [field = Ref(&expected<AreaPlant>(&area))](Str crop) {
    if (!crop.empty() && crop != field->PlantName) ReplayMgr::perform<ReplayCommandPlantArea>(field.get(), crop);
  };
  auto crops = BiomenMgr::Instance->GetPlantFromGroup(World::Instance->map->get_Biomedef()->PlantGroup, area.def->Name);
  auto& picker = *Wnd_SelectThing::get_Instance();
  picker.field = &area;
  picker.Select(crops, chosen, TFMgr::Get("选择种植物"), g_emThingType::Plant, true);
}

// The first half of the slider is growth, the second ripeness.
void setGrowth(A& area) {
  // Splits one slider value v from 0 to 200 in two: v = 60 gives growth 60 and ripeness 0, v = 150
  // gives 100 and 50. The label divides by 100 because P0 prints a fraction as a percentage.
  auto grown = [](float v) { return std::min(v, 100.f); };
  auto ripe = [](float v) { return std::max(v - 100, 0.f); };
  auto describe = [=](float v) { return TFMgr::Get("生长度:{0:P0} 成熟度:{1:P0}", {grown(v) / 100, ripe(v) / 100}); };
  Orders::askAmount(TFMgr::Get("选择生长程度"), 200, describe, {}, [=, field = Ref(&area)](float v) {
    // Cells without a plant are skipped. Both values are set before texture and size are
    // refreshed, so neither is updated from a half-changed plant.
    for (int key : field->m_lisGrids)
      if (auto plant = as<PlantThing>(Orders::thingAt(key, g_emThingType::Plant))) {
        plant->GrowProgress = grown(v);
        plant->HarvestProgress = ripe(v);
        plant->UpdateTex();
        plant->UpdateSize();
      }
  });
}

// names, tips and icons run parallel to halls, so an index from the window fits all four. The
// answer keeps its copy of the halls, so the index still means the hall that was shown if Tangs
// changes meanwhile.
void chooseHall(A& area) {
  Ref grounds = &expected<AreaTang>(&area);
  auto halls = SchoolMgr::Instance->Tangs.copy();
  auto names = List<Str>::make(), tips = List<Str>::make(), icons = List<Str>::make();
  List<int> bound;
  for (auto& hall : halls) {
    auto mastery = hall->mastery();
    auto master = ThingMgr::Instance->FindThingByID(hall->Master);
    Str none = TFMgr::Get("无");
    // Taken before names.Add, the count is the index this hall is about to get: with two names
    // listed, it is 2.
    if (hall->Id == grounds->BindTang) bound.Add(names.Count());
    names.Add(hall->Name);
    icons.Add(mastery ? mastery->Icon : Str(Emblem));
    tips.Add(TFMgr::Get("{0}\n堂主：{1}\n\n专精：{2}\n{3}",
                        {hall->Name, master ? master->GetName() : none, mastery ? mastery->DisplayName : none,
                         mastery ? mastery->Desc : Str()}));
  }
  auto answer = [grounds, halls](List<int> chosen) {
    // Null and empty differ: a null list changes nothing, while an empty one, which least = 0
    // permits, unbinds the present hall by passing nullptr as its area.
    if (!chosen) return;
    if (chosen.empty())
      return grounds->BindTang > 0 ? SchoolMgr::Instance->BingTangArea(grounds->BindTang, nullptr) : void();
    auto hall = halls[chosen[0]];
    auto bind = [grounds, hall] { SchoolMgr::Instance->BingTangArea(hall->Id, grounds); };
    // A hall with no area, or with this one already, is bound at once; one that holds another area
    // is bound only after a confirmation.
    hall->Area < 1 || hall->Area == grounds->ID
        ? bind()
        : confirm(TFMgr::Get("{0}已经拥有一块区域了，要替换吗？", {hall->Name}), bind);
  };
  Wnd_SelectCommon::get_Instance()->Select(
      names, answer,
      {.least = 0,
       .title = TFMgr::Get("请选择归属"),
       .chosen = bound,
       .tips = tips,
       .draw = [icons](Wnd_SelectCommon::Entry* entry, int index) { entry->set_icon(icons[index]); }});
}

// The number of cells is the limit: a pen of 12 cells takes up to 12 animals. Animals without
// BrAnimalData are not offered, which lets the answer write to it without a test.
void chooseAnimals(A& pen) {
  auto inPen = [id = pen.ID](Npc* animal) { return animal->BrAnimalData && animal->BrAnimalData->BAreaID == id; };
  NpcChoice choice;
  choice.MaxCount = pen.m_lisGrids.Count();
  choice.SearchRaceType = g_emNpcRaceType::Animal;
  choice.Condition = [](Npc* animal) { return !animal->get_IsLingShou() && animal->BrAnimalData; };
  choice.CheckSelected = inPen;
  choosePeople(choice, [inPen, id = pen.ID](auto& chosen) {
    // Animals assigned here are released first, with 0 as no area, and then the chosen ones are
    // entered; a deselected one would otherwise stay in the pen.
    for (auto& animal : World::Instance->map->Things->GetPlayerActiveNpcs(g_emNpcRaceType::Animal))
      if (inPen(animal)) animal->BrAnimalData->BAreaID = 0;
    for (auto& animal : chosen) animal->BrAnimalData->BAreaID = id;
  });
}

// Returns the row so that callers can add conditions, which are joined with the test for at least
// one cell.
Row<A> addDeleting(ButtonList<A>& list, int place, const char* icon = "fentang02") {
  return list.add(place, "删除区域", "删除这个区域", icon)
      .hides()
      .when([](A& area) { return area.m_lisGrids.Count() > 0; })
      .does(&A::RemoveAllGrid);
}

}  // namespace

Buttons areaButtons(g_emSelectThingSort sort) {
  using enum g_emSelectThingSort;
  // The size has to cover the highest place used for this sort below.
  ButtonList<A> list(sort == StorageSpace || sort == PlantSpace   ? 3
                     : sort == TangSpace || sort == BreedingSpace ? 2
                                                                  : 1);
  switch (sort) {
    case StorageSpace:
      list.add(1, "仓库筛选", "修改仓库储存类型", "dakai01").ours().opens<Wnd_StorageArea>();
      list.add(2, "重新整理", "重新整理仓库", "hand").ours().does([](A& area) {
        Stage::Get().ShowTip(TFMgr::Get("准备开始重新整理"));
        expected<AreaStorage>(&area).CleanExcludeItems(true);
      });
      addDeleting(list, 3, "shanchuquyu01").ours().when([](A&) {
        return GameWatch::Instance()->Mode != g_emGameMode::Fight;
      });
      break;
    case PlantSpace:
      list.add(1, "种植物", "设置种植植物", "what").flag("PlantArea").ours().does(chooseCrop);
      addDeleting(list, 2, "shanchuquyu01").ours();
      // QuickBuild is read whenever the condition is tested, not when the list is built, so
      // switching it affects an existing list.
      list.add(3, "生长程度", "设置种植植物的生长程度", "what").when([](A&) { return quickBuild(); }).does(setGrowth);
      break;
    case TangSpace:
      list.add(1, "归属分堂", "指定归属", Emblem).flag("TangArea").does(chooseHall);
      addDeleting(list, 2);
      break;
    case BreedingSpace:
      list.add(1, "指定动物", "指定动物活动区域", Emblem).flag("BreeingArea").does(chooseAnimals);
      addDeleting(list, 2);
      break;
    default: addDeleting(list, 1);
  }
  return list;
}

}  // namespace Tolvaran::Actions
