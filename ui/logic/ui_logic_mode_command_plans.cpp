// The orders that concern whole plans: cancelling them, and copying what stands into a blueprint.
#include <set>

#include "defs/building_data.h"
#include "defs/enums/building_state.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "things/buildings/building_thing.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "ui/blueprints/wnd_blueprint_creat.h"
#include "ui/logic/ui_logic_mode_command.h"

namespace Tolvaran {

namespace {

using State = g_emBuildingState;

// Collects mere plans, buildings waiting for a change of materials, and selectable virtual
// buildings whose BodyNpcID is 0. The result holds its own references, so callers can remove plans
// while they go through it.
std::vector<Ref<BuildingThing>> plansAt(int key) {
  auto& things = *World::Instance->map->Things;
  std::vector<Ref<BuildingThing>> plans;
  for (auto& t : things.GetThingsAtGrid(key))
    if (auto b = as<BuildingThing>(t);
        b && (UILogicMode_Command::isMerePlan(b) || b->get_BuildingState() == State::WaitChangeMats))
      plans.push_back(b);
  for (auto& plan : things.GetVirtualBuildings(key))
    if (plan->get_IsSelectAble() && plan->BodyNpcID == 0) plans.push_back(plan);
  return plans;
}

// Never empty: a building without obstacle cells counts as standing on its key. markPlans relies
// on this when it takes the first cell.
List<int> cellsOf(BuildingThing& building) {
  auto cells = building.GetObstacle();
  return cells.empty() ? List<int>{building.Key} : cells;
}

}  // namespace

// Virtual buildings must be tested first: isMerePlan refuses them, so they would otherwise fall
// through to CancelChangeMats. That last branch keeps the building and drops only the change.
void UILogicMode_Command::DoClearBuildingCMD(int key) {
  for (auto& plan : plansAt(key))
    if (plan->def->Building->IsVirtualBuilding > 0)
      ThingMgr::Instance->RemoveThing(plan);
    else if (isMerePlan(plan))
      ThingMgr::Instance->RemoveThing(plan, true);
    else
      plan->CancelChangeMats();
}

// Each plan is recorded by one cell, however many the rectangle touches. A plan on 40, 41 and 42
// gives a step of just 40, and a later drag over 42 adds nothing, as 40 is already known.
void UILogicMode_Command::markPlans(const List<int>& cells) {
  std::set<int> marked;
  for (auto& step : selectCancelDatas) marked.insert(step.begin(), step.end());
  std::vector<int> step;
  for (int key : cells) {
    if (!World::Instance->map->CheckKeyVaild(key)) continue;
    for (auto& plan : plansAt(key)) {
      const bool flat = plan->def->Building->IsVirtualBuilding > 0;
      if (flat && plan->get_BuildingState() == State::Building) continue;
      const int cell = flat ? plan->Key : cellsOf(*plan)[0];  // a gate doesn't stand on its own key
      if (marked.insert(cell).second) step.push_back(cell);
    }
  }
  // Empty steps are left out, or an undo would seem to do nothing.
  if (!step.empty()) selectCancelDatas.push_back(step);
  showMarkedPlans();
}

// Drawn afresh from the steps, so it fits after marking and undoing alike. Plans are looked up
// again, and one that has gone meanwhile loses its tint.
void UILogicMode_Command::showMarkedPlans() {
  doomed_.clear();
  for (auto& step : selectCancelDatas)
    for (int key : step)
      for (auto& plan : plansAt(key))
        for (int cell : cellsOf(*plan)) doomed_.tint(cell, MapMarks::Bad);
}

void UILogicMode_Command::dropMarks() {
  // The steps are cleared first, so CancelCommand has none to pop and its redraw wipes the tint.
  selectCancelDatas.clear();
  CancelCommand();
}

void UILogicMode_Command::CancelCommand() {
  CancelLastGrind();
  if (!selectCancelDatas.empty()) selectCancelDatas.pop_back();
  showMarkedPlans();
}

// --- Blueprints ---

// Each known cell is marked. A building that the rectangle cuts is red and stays out.
void UILogicMode_Command::DoBlueprintCheck(const List<int>& grids) {
  constexpr Color Covered{1, 1, 1, 0.4f};
  auto& map = *World::Instance->map;
  // Both lists start anew with each drawing, so what a shrinking rectangle no longer covers drops
  // out.
  bluebuildings = List<Ref<Thing>>::make();
  floors = List<int>::make();
  for (int key : grids) {
    if (!map.CheckKeyVaild(key) || liesInFog(key)) continue;
    marks_.tint(key, Covered);
    auto building = as<BuildingThing>(map.Things->GetThingAtGrid(key, g_emThingType::Building));
    auto state = building ? building->get_BuildingState() : State::WaitMove;
    bool stands = state == State::Working || state == State::Stoped;
    // Skips the floor below such a building, too.
    if (stands && (!building->get_IsPlayerThing() || building->TagData->CheckTag("_YITUI") > 0)) continue;
    // Comes before the test for cut buildings: the floor under one is still copied.
    if (auto top = map.Terrain->GetTerrain(key); top && top->IsFloor > 0) floors.Add(key);
    if (!stands) continue;
    auto cells = cellsOf(*building);
    // A building on cells 10 and 11 is cut if the rectangle holds only 10.
    bool whole = std::all_of(cells.begin(), cells.end(), [&](int cell) { return grids.Contains(cell); });
    marks_.tint(key, whole ? MapMarks::Good : MapMarks::Bad);
    // The same building turns up once for each of its cells but must be listed once.
    if (whole && !bluebuildings.Contains(building)) bluebuildings.Add(building);
  }
}

void UILogicMode_Command::offerBlueprint() {
  if (InWaitConfirm && (bluebuildings.Count() || floors.Count()))
    Wnd_BlueprintCreat::BlueprintCreat(bluebuildings, floors);
  CancelLastGrind();
}

}  // namespace Tolvaran
