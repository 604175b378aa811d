/*
 * Turns a door to suit the walls around it, opens it for whoever enters, closes it again, and ties
 * the doors of one row together. The facing is worked out from the walls, set on the building and
 * kept in olddir, from which the picture is chosen. Links run both ways between two doors; the
 * head of a row is found by walking them and then handed along the same links.
 */
#include "things/buildings/building_helper_door.h"

#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/enums/grid_dir.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/walls.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using Dir = g_emGridDir;

static bool sideways(g_emThingDir dir) { return dir == g_emThingDir::Right; }

// Doors of the same wall beside it.
List<Ref<BuildingHelperDoor>> BuildingHelperDoor::neighbours() const {
  List<Ref<BuildingHelperDoor>> doors;
  bool side = sideways(building->Dir);
  for (Dir dir : {side ? Dir::Down : Dir::Left, side ? Dir::Up : Dir::Right}) {
    int key = GridMgr::Inst->GetGrid(building->Key, dir);
    auto other = key > 0 ? as<BuildingThing>(building->get_map()->Things->GetThingAtGrid(key, g_emThingType::Building))
                         : nullptr;
    if (!other || other->Dir != building->Dir) continue;
    if (auto door = as<BuildingHelperDoor>(other->Helper)) doors.Add(door);
  }
  return doors;
}

// --- Direction and looks ---

int BuildingHelperDoor::walls(g_emGridDir one, g_emGridDir other) const {
  int count = 0;
  for (Dir dir : {one, other}) {
    int key = GridMgr::Inst->GetGrid(building->Key, dir);
    if (key > 0) count += wallsAt(*building->get_map()->Things, key);
  }
  return count;
}

// Wall counts of 2 above and below against 1 at the sides give Right; a tie, such as 1 against 1,
// or no building gives Down.
g_emThingDir BuildingHelperDoor::GetDoorDir() const {
  bool upright = building && walls(Dir::Up, Dir::Down) > walls(Dir::Left, Dir::Right);
  return upright ? g_emThingDir::Right : g_emThingDir::Down;
}

void BuildingHelperDoor::UpdateDoorRot() {
  if (building) building->Rot(GetDoorDir());
}

void BuildingHelperDoor::UpdateBuildingView(g_emThingDir dir) {
  if (!IsBuildingDataValid() || building->def->VisualAble <= 0) return;
  auto& view = building->View;
  if (sideways(dir)) {
    view->ChangeSpr(building->def->GetTexPath(-1) + "_Right");
  } else {
    ThingDef* roof = building->RoofDef.empty()
                         ? nullptr
                         : ThingMgr::Instance->GetDef(g_emThingType::Building, building->RoofDef, false);
    bool festive = roof && roof->Building->SpringFlag > 0;
    ThingDef* look =
        festive ? ThingMgr::Instance->GetDef(g_emThingType::Building, "Door_SpringFestival") : building->def.get();
    view->ChangeSpr(look->GetTexPath(-1), true);
  }
  view->SetOffset(sideways(dir) ? Vec3(-0.27f, 0.5f, 2) : Vec3(0, 0.65f, 0.5f));
}

void BuildingHelperDoor::UpdateBuildingRot() {
  if (!building) return;
  g_emThingDir dir = GetDoorDir();
  // olddir remembers the facing, so nothing is turned or redrawn while the walls still give the
  // same one.
  if (dir == olddir) return;
  olddir = dir;
  building->Rot(dir);
  UpdateBuildingView();
}

// --- Opening and closing ---

void BuildingHelperDoor::block(bool blocked) {
  if (building->def->VisualAble <= 0) return;
  building->SetLightObstacle(!blocked);
  building->SetMissileObstacle(!blocked);
  building->SetFogObstacle(!blocked);
}

void BuildingHelperDoor::OnNpcEnter(Npc* npc) {
  if (isopen || !working()) return;
  isopen = true;
  olddir = building->Dir;
  block(false);  // the picture opens by itself
  // In a fight one sees what lies behind.
  if (World::Instance->GameMode != g_emGameMode::Fight || !npc || !npc->get_IsPlayerThing()) return;
  // The way through a door facing Right runs from left to right, so its own cell and those two are
  // uncovered; otherwise it is the cells above and below.
  bool side = sideways(olddir);
  for (int key : {building->Key, GridMgr::Inst->GetGrid(building->Key, side ? Dir::Left : Dir::Up),
                  GridMgr::Inst->GetGrid(building->Key, side ? Dir::Right : Dir::Down)})
    if (key > 0) building->get_map()->OpenFog(key);
}

void BuildingHelperDoor::OnNpcLeave(Npc*) {
  if (isopen && working()) close();
}

void BuildingHelperDoor::close() {
  isopen = false;
  olddir = building->Dir;
  UpdateBuildingView();
  if (working()) block(true);
}

void BuildingHelperDoor::OnAfterLoad2() {
  // The turn has to come first, because close copies the building's facing into olddir and draws
  // from it.
  UpdateDoorRot();
  close();
}

void BuildingHelperDoor::OnDraw(bool first) {
  if (first && !loading()) OnAfterLoad2();
}

void BuildingHelperDoor::OnPutDown() {
  close();
  for (auto& door : neighbours()) AddLink(door);
}

void BuildingHelperDoor::OnPickUp() {
  // A copy is walked because RemoveLink takes entries out of links.
  for (auto& door : links.copy()) RemoveLink(door);
}

// --- Doors side by side ---

void BuildingHelperDoor::AddLink(BuildingHelperDoor* door) {
  // Ends the mutual calls: A adds B, B adds A, and A then finds B already there.
  if (links.Contains(door)) return;
  links.Add(door);
  door->AddLink(this);
}

void BuildingHelperDoor::RemoveLink(BuildingHelperDoor* door) {
  if (links.Remove(door)) door->RemoveLink(this);
}

void BuildingHelperDoor::ClearHead() {
  // Clears this door alone. SetHead stops at doors that still have a head, so a row has to be
  // cleared door by door before a new one can spread.
  HeadDoor = nullptr;
  IsHead = false;
}

void BuildingHelperDoor::MakeHead() {
  if (!HeadDoor) SetHead(GetHeadDoor());
}

// From the middle of a row the way leads to the door before its end.
Thing* BuildingHelperDoor::GetHeadDoor() const {
  if (links.Count() < 2) return building;
  std::vector<const BuildingHelperDoor*> visited{this};
  // In a row A, B, C, D, starting at C with B as its first link, the walk visits B and A; A has
  // one link, so B's building is returned.
  for (auto next = links; next.Count() > 1; next = visited.back()->links) {
    auto door = next.Find([&](auto& one) { return std::ranges::count(visited, one.get()) == 0; });
    if (!door) return building;
    visited.push_back(door);
  }
  return visited.back()->links.first()->building;
}

void BuildingHelperDoor::SetHead(Thing* t) {
  // A head already set stops the spread, which would otherwise bounce between linked doors without
  // end.
  if (HeadDoor) return;
  HeadDoor = t;
  IsHead = t == building;
  for (auto& door : links) door->SetHead(t);
}

}  // namespace Tolvaran

#include "things/buildings/building_helper_door.inc"
