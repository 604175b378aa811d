// Which cells are shut in and form a room.
#include "defs/enums/building_state.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/walls.h"
#include "things/buildings/building_thing.h"

namespace Tolvaran {

constexpr int LargestRoom = 400, SmallestRoom = 3;

// Whether the cell is a wall. Also notes whether somebody built it, or a door.
bool Map::CantMakeRoom(int key) {
  if (auto building = as<BuildingThing>(Things->GetThingAtGrid(key, g_emThingType::Building))) {
    BuildingData* data = building->def->Building;
    if (data->IsDoor > 0) manbuild = true;
    if (building->get_BuildingState() == g_emBuildingState::Working && data->CanMakeRoom > 0) return manbuild = true;
  }
  Thing* plant = Things->GetThingAtGrid(key, g_emThingType::Plant);
  return plant && isWall(plant);
}

// The cells that no wall parts from this one, or more of them than a room can have.
static List<int> cellsAround(Map& map, int gridkey) {
  if (map.CantMakeRoom(gridkey)) return nullptr;
  constexpr int Steps[4][2] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};
  List<int> cells{gridkey};
  Set<int> seen{gridkey};
  for (int i = 0; i < cells.Count() && cells.Count() <= LargestRoom; ++i) {
    int x, y;
    GridMgr::Inst->Key2P(cells[i], x, y);
    for (auto [dx, dy] : Steps) {
      int key = GridMgr::Inst->P2Key(x + dx, y + dy);
      if (map.KeyVaild(key) && !map.CantMakeRoom(key) && seen.Add(key)) cells.Add(key);
    }
  }
  return cells;
}

static bool isRoom(const List<int>& cells, bool built) {
  return built && cells.Count() >= SmallestRoom && cells.Count() <= LargestRoom;
}

List<int> Map::FindRoom(int gridkey) {
  manbuild = false;
  List<int> cells = cellsAround(*this, gridkey);
  return isRoom(cells, manbuild) ? cells : nullptr;
}

void Map::CheckRoom(int key, bool check, const List<int>& arounds) {
  if (!AreaMgr::Instance) return;
  if (check) {
    // A new wall that touches at most one other can't close a room.
    const List<int>& four = GridMgr::Inst->GetFourWay(key);
    int walls = 4 - four.Count();
    for (int next : four) walls += CantMakeRoom(next);
    if (walls <= 1) return;
  }
  AreaMgr& areas = *AreaMgr::Instance;
  auto made = List<Ref<AreaRoom>>::make();
  Set<int> open;  // cells known to be in no room: most neighbours lie in the same open ground
  for (int start : arounds ? arounds : GridMgr::Inst->GetNeighbor(key)) {
    if (AreaRoom* room = areas.roomAt(start); room && made.Contains(room)) continue;
    if (!KeyVaild(start) || open.Contains(start)) continue;
    manbuild = false;
    List<int> cells = cellsAround(*this, start);
    if (!isRoom(cells, manbuild)) {
      for (int cell : cells) open.Add(cell);
      continue;
    }
    for (int cell : cells)
      if (Ref<AreaRoom> old = areas.roomAt(cell)) old->RemoveAllGrid();
    Ref<AreaRoom> room = as<AreaRoom>(areas.CreateArea("Room", cells[0], this));
    if (!room) continue;
    made.Add(room);
    for (int cell : cells) room->AddGrid(cell);
    if (const Str name = areas.takeKeptName(cells); !name.empty()) room->ChangeName(name);
  }
  for (auto& room : made) room->UpdateRoom();
}

}  // namespace Tolvaran
