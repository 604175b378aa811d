// Buttons of buildings, items, plants and areas.
#include "defs/building_data.h"
#include "defs/making_data.h"
#include "defs/plant_data.h"
#include "defs/thing_aspects.h"
#include "defs/thing_def.h"
#include "map/areas/area_base.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "ui/actions/button_list.h"
#include "ui/logic/ui_logic_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using State = g_emBuildingState;

namespace {

// Turns a test on a concrete type into the button's general one. The cast isn't checked at run
// time, so such a button belongs only in a list for things of type T.
template <class T, class F>
ThingUIActionBntBase::Test of(F test) {
  return [test](Thing* t, AreaBase*) { return test(*static_cast<T*>(t)); };
}

// Neither stuff nor items may go into it: a single entry in CostItems makes this false, even with
// a stuff count of 0. Without BeMade it is false as well, and dismantling then goes through the
// command.
bool costsNothing(BuildingThing& b) {
  auto made = b.def->Building->BeMade;
  return made && made->get_RealCostStuffCount() <= 0 && made->CostItems.empty();
}

// One of the tags is enough; a plant without harvest data gives nothing.
bool gives(PlantThing& plant, std::initializer_list<g_emHarvestTag> tags) {
  auto harvest = plant.def->Harvest;
  return harvest && std::any_of(tags.begin(), tags.end(), [&](auto tag) { return harvest->CheckHarvestTag(tag); });
}

// Without plant data the kind is None, which counts as growing.
bool grows(PlantThing& plant) {
  auto kind = plant.def->Plant ? plant.def->Plant->Kind : g_emPlantKind::None;
  return kind != g_emPlantKind::Mine && kind != g_emPlantKind::Object;
}

// Hands the building over to Build mode. packed is the item that holds it, or null when a standing
// building is moved.
void moveBuilding(BuildingThing* building, ItemThing* packed) {
  UILogicMgr::Instance->ChangeMode(
      g_emUILogicMode::Build, nullptr, false,
      {building->def->Name, Value(building->StuffDef.get()), Value(building), Value(packed)});
}

}  // namespace

ButtonList buildingButtons() {
  using enum g_emFightCamp;
  ButtonList list(47);

  auto& cancel = list.add(4, "取消建造", "", "icon/cancel");
  cancel.Hide = true;
  cancel.Camp = Player;
  cancel.MulTarget = 1;
  // Compares by order in the enum, as other buttons here do: a new building state must be put
  // where these ranges still hold.
  cancel.IsVaild = of<BuildingThing>(
      [](auto& b) { return b.get_BuildingState() >= State::WaitMoveHere && b.get_BuildingState() <= State::Building; });
  cancel.Act = [](Thing* t, AreaBase*) { ThingMgr::Instance->RemoveThing(t, true); };

  auto& move = list.add(26, "移动", "将这个建筑移动到另一个地方，这个命令会在建筑空闲后被执行。", "icon/hand");
  move.WorkKind = g_emBehaviourWorkKind::Build;
  move.IsVaild = of<BuildingThing>([](auto& b) {
    auto state = b.get_BuildingState();
    // WaitMove is asked for by itself, as the range starts at Working. Floors don't move, nor do
    // ruins.
    return outsideFights() && b.def->Building->BePackage >= 1 && b.def->Building->IsFloor < 1 &&
           (state == State::WaitMove || (state >= State::Working && state != State::Destroied));
  });
  move.IsActed = [](Thing* t, AreaBase*) { return t->CheckCommandSingle("MoveBuilding", true) != nullptr; };
  move.Act = [](Thing* t, AreaBase*) {
    // A second press takes the order back instead of opening Build mode again.
    if (t->CheckCommandSingle("MoveBuilding", true)) return t->RemoveCommand("MoveBuilding");
    moveBuilding(static_cast<BuildingThing*>(t), nullptr);
  };

  auto& rebuild = list.add(27, "重建", "重新建造这个建筑。", "icon/pagoda");
  rebuild.Camp = Player;
  rebuild.MulTarget = 1;
  rebuild.WorkKind = g_emBehaviourWorkKind::Build;
  rebuild.IsVaild = of<BuildingThing>([](auto& b) { return b.get_BuildingState() == State::Destroied; });
  rebuild.Act = [](Thing* t, AreaBase*) {
    auto building = static_cast<BuildingThing*>(t);
    // Starts over as a building that waits for materials; the state is set before they are asked
    // for.
    building->ChangeState(State::WaitMats);
    building->DieSource = {};
    building->AddMatNeed();
  };

  auto& dismantle = list.addCommand(29, "Dismantle", {}, "拆除", "拆除这个建筑。", "icon/hammer-drop");
  dismantle.Camp = Player;
  dismantle.MulTarget = 1;
  dismantle.WorkKind = g_emBehaviourWorkKind::Build;
  dismantle.IsVaild = of<BuildingThing>([](auto& b) {
    auto state = b.get_BuildingState();
    // Unlike moving, this includes ruins, the last state allowed. A building with a BodyNpcID
    // above 0 is left out.
    return b.BodyNpcID <= 0 && b.def->Building->IsFloor < 1 &&
           (state == State::WaitMove || (state >= State::Working && state <= State::Destroied));
  });
  // The capture copies the Act that addCommand set, before this assignment replaces it. Ruins and
  // buildings that cost nothing are removed at once; the rest go through that earlier Act.
  dismantle.Act = [toggle = dismantle.Act](Thing* t, AreaBase* area) {
    auto& building = *static_cast<BuildingThing*>(t);
    if (building.get_BuildingState() == State::Destroied || costsNothing(building))
      ThingMgr::Instance->RemoveThing(t, true);
    else
      toggle(t, area);
  };

  auto& keep = list.add(30, "取消材料更换", "取消材料更换。", "icon/cancel");
  keep.Camp = Player;
  keep.IsVaild = of<BuildingThing>([](auto& b) { return b.get_BuildingState() == State::WaitChangeMats; });
  keep.Act = [](Thing* t, AreaBase*) { static_cast<BuildingThing*>(t)->CancelChangeMats(); };
  return list;
}

ButtonList itemButtons() {
  ButtonList list(18);

  auto& forbid = list.add(1, "禁用", "禁用这个物品,小人不会对其发起主动交互。", "icon/cancel");
  forbid.MulTarget = 1;
  forbid.IsVaild = of<ItemThing>([](auto& item) { return outsideFights() && item.IsValid; });
  forbid.IsActed = of<ItemThing>([](auto& item) { return !item.get_Actable(); });
  forbid.Act = [](Thing* t, AreaBase*) {
    // Flips the state: a disabled item passes true and can be used again, an enabled one passes
    // false.
    t->SetActable(t->ActDisable);
    static_cast<ItemThing*>(t)->FixItem();
  };

  auto& melt = list.addCommand(6, "Melting", {}, "熔炼",
                               "内门弟子将会尝试将这个物品熔炼为灵石。\n每5000灵气可以熔炼为一个灵石。 "
                               "如果是法宝，则法宝的品阶越高，熔炼出的灵石越多。",
                               "icon/anvil");
  melt.MulTarget = 1;
  // A forbidden item has to be allowed again before it can be melted, and the school must have
  // been created.
  melt.IsVaild =
      of<ItemThing>([](auto& item) { return outsideFights() && item.get_Actable() && SchoolMgr::Instance->Created; });

  auto& install = list.add(10, "安装", "将这个建筑安装到地上。", "icon/pagoda");
  // PackBuilding is the id of the building inside; at 0 there is nothing to install.
  install.IsVaild = of<ItemThing>(
      [](auto& item) { return outsideFights() && item.IsValid && item.get_FreeCount() > 0 && item.PackBuilding > 0; });
  install.IsActed = [](Thing* t, AreaBase*) { return t->CheckCommandSingle("MoveBuilding", true) != nullptr; };
  install.Act = [](Thing* t, AreaBase*) {
    if (t->CheckCommandSingle("MoveBuilding", true)) return t->RemoveCommand("MoveBuilding");
    auto item = static_cast<ItemThing*>(t);
    // If the id doesn't lead to a building, the press does nothing.
    if (auto building = as<BuildingThing>(ThingMgr::Instance->FindThingByID(item->PackBuilding)))
      moveBuilding(building, item);
  };
  // Uses the references again after later adds, so ButtonList has to keep its entries in place as
  // it grows.
  for (ThingUIActionBntBase* button : {&forbid, &melt, &install}) button->DisAbleCamp = g_emFightCamp::Enemy;
  return list;
}

ButtonList plantButtons() {
  using enum g_emHarvestTag;
  ButtonList list(12);
  // What the four plant buttons share; each brings only its own test, which is asked outside
  // fights alone.
  auto finish = [](ThingUIActionBntBase& button, g_emBehaviourWorkKind work, auto test) {
    button.RPG = true;
    button.MulTarget = 1;
    button.WorkKind = work;
    button.IsVaild = of<PlantThing>([test](PlantThing& plant) { return outsideFights() && test(plant); });
  };
  finish(list.addCommand(4, "Mine", {}, "开采", "开采这个矿石", "icon/war-pick"), g_emBehaviourWorkKind::Mine,
         [](PlantThing& p) {
           return p.def->Plant && p.def->Plant->Kind == g_emPlantKind::Mine && p.GrowProgress > 0 && gives(p, {Dig});
         });
  finish(list.addCommand(5, "Harvest", {"Cutoff"}, "收获", "收获这个植物", "icon/wheat"), g_emBehaviourWorkKind::Plant,
         [](PlantThing& p) {
           // Progress must be above 50: a plant at exactly 50 has no button yet.
           return p.get_IsAlive() && p.HarvestProgress > 50 && gives(p, {Harvest, SquatCollection, StandCollection});
         });
  finish(list.addCommand(6, "Log", {"Harvest"}, "砍伐", "砍伐这棵树木", "icon/wood-axe"), g_emBehaviourWorkKind::Cutoff,
         [](PlantThing& p) {
           return p.get_PlantState() != g_emPlantState::HarvestedDie && p.GrowProgress > 0 && gives(p, {Cut});
         });
  finish(list.addCommand(7, "Cutoff", {"Harvest"}, "移除", "移除这个植物", "icon/sickle"),
         g_emBehaviourWorkKind::Cutoff, [](PlantThing& p) {
           // The counterpart of Log: a tree with Cut at GrowProgress 30 gets Log, and the same
           // tree once HarvestedDie gets this. At 0 and not spent, it gets neither. Mines and
           // objects are kept out by grows.
           return grows(p) &&
                  (p.get_PlantState() == g_emPlantState::HarvestedDie || (p.GrowProgress > 0 && !gives(p, {Cut})));
         });
  return list;
}

ButtonList areaButtons(int count, int deletePlace) {
  ButtonList list(count);
  auto& remove = list.add(deletePlace, "删除区域", "删除这个区域", "icon/cancel");
  remove.Hide = true;
  // An area without cells has nothing to delete, so the button isn't offered there.
  remove.IsVaild = [](Thing*, AreaBase* area) { return area->m_lisGrids.Count() > 0; };
  remove.Act = [](Thing*, AreaBase* area) { area->RemoveAllGrid(); };
  return list;
}

}  // namespace Tolvaran
