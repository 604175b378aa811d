/*
 * Lays whole roofs over the rooms in a tile layer of its own and fades them in as the camera moves
 * away. draw() finds the opacity whole_ from the size of the view, has lay() build the tiles anew
 * when the open room changes or the countdown ends, and then draws them. lay() first marks on a
 * scratch grid which cells are covered and how faintly, then chooses each cell's picture by its
 * distance to the eaves. over() reads the same tiles and opacity. Init() must come before the
 * first roof is drawn.
 */
#include "view/map/house_roofs.h"

#include "defs/enums/building_state.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "engine/tiles/map_layers.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/running.h"
#include "map/spread_map_data.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "view/map/places.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr float OpenBelow = 8, WholeFrom = 15;  // sizes of the camera
constexpr int Refreshed = 20;                   // frames
constexpr int Thatch = 21, Tiled = 23;          // numbers of the walls' roofs

bool isRoof(const Tile& tile) { return tile.number == Thatch || tile.number == Tiled; }

// What is planned is faint enough without a roof over it.
bool holdsPlans(const AreaRoom& room) {
  return std::ranges::any_of(room.m_lisGrids, [](int key) {
    auto building = as<BuildingThing>(currentMap()->Things->GetThingAtGrid(key, g_emThingType::Building));
    return building && building->get_BuildingState() > g_emBuildingState::WaitMove &&
           building->get_BuildingState() < g_emBuildingState::Working;
  });
}

// The roof that most of its walls carry; none for a cave.
const Tile* roofOf(const AreaRoom& room, const TileLayer& walls) {
  const Tile* found = nullptr;
  int built = 0, others = 0;
  // A key is a cell's number, row by row: the remainder is x, the quotient y.
  for (int key : room.hsMakeWallKey) {
    const Tile& tile = walls.at(key % walls.size(), key / walls.size());
    isRoof(tile) ? void((found = &tile, ++built)) : void(++others);
  }
  // Roofed walls must outnumber the others, so 4 against 4 gives none. Where both kinds of roof
  // occur, the one met last is taken.
  return built > others ? found : nullptr;
}

}  // namespace

void HouseRoofs::Init(int size) {
  tiles_ = make<TileLayer>(size, TileSet::named("house"));
  tiles_->order = {SortingLayer::Standing, 0};
  tiles_->byRows = true;
  tiles_->origin = CellMiddle + Vec2{0, wallHeight};
  tiles_->rowOffset = -0.7f;  // before the strips on the walls
  wait_ = 0;
}

void HouseRoofs::lay(const TileLayer& walls, int open) {
  const int size = tiles_->size();
  std::vector<Tile> cover(size_t(size) * size);
  // These rooms are opened just like the one under the pointer, so that what happens inside can be
  // seen.
  std::set<int> lively;  // the rooms in which somebody fights, or waits to teach
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (npc->AtRoom && npc->AtG && (npc->isFighting() || npc->HasSpecialFlag(g_emNpcSpecailFlag::TeachFlag)))
      lively.insert(npc->AtRoom->ID);
  // Fire opens single cells, not the whole room.
  std::set<int> burning;  // cells
  for (auto& [key, power] : currentMap()->Spread->fires()) burning.insert(key);
  for (auto& area : AreaMgr::Instance->GetAreas("Room")) {
    auto room = as<AreaRoom>(area.get());
    const Tile* roof = room && room->get_map() == currentMap() ? roofOf(*room, walls) : nullptr;
    if (!roof) continue;
    const bool isOpen = room->ID == open || lively.contains(room->ID) || holdsPlans(*room);
    // Looks at the cells around each floor cell too, so that the roof reaches out over the walls.
    for (int key : room->m_lisGrids)
      for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x) {
          const int cell = key + x + y * size;
          const bool wall = room->IsAround(cell) || isRoof(walls.at(cell % size, cell / size));
          if (cell < 0 || cell >= size * size || !(wall || room->GridInArea(cell))) continue;
          Tile& tile = cover[size_t(cell)];
          // Where rooms share a wall, the first one laid gives the kind of roof.
          if (tile.number == 0) tile = *roof;
          // Open cells keep a trace of the roof, 40 of 255. They still count as covered, so the
          // slopes around them do not change.
          if (isOpen || burning.contains(cell)) tile.color.a = 40;
        }
  }

  // How far it is to the eaves on each side: the roof slopes down to the nearest.
  enum Side { Up, Right, Down, Left };
  constexpr int StepX[] = {0, 1, 0, -1}, StepY[] = {1, 0, -1, 0};
  // Counts steps to the first cell without a roof or beyond the map; a cell at the eaves gets 1.
  auto far = [&](int x, int y, int side) {
    int steps = 0;
    do x += StepX[side], y += StepY[side], ++steps;
    while (x >= 0 && y >= 0 && x < size && y < size && cover[size_t(y) * size + x].number != 0);
    return steps;
  };
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x) {
      const Tile& tile = cover[size_t(y) * size + x];
      int number = 0, behindEaves = 0;
      if (tile.number != 0) {
        const int ways[] = {far(x, y, Up), far(x, y, Right), far(x, y, Down), far(x, y, Left)};
        const int nearest = *std::ranges::min_element(ways);
        // Each side that is nearest sets its bit: Up 1, Right 2, Down 4, Left 8. In a roof five
        // wide and three deep the middle cell is 2 from Up and Down and 3 from the others, which
        // makes 5.
        for (int side = Up; side <= Left; ++side)
          if (ways[side] == nearest) number |= 1 << side;
        behindEaves = ways[Down] - 1;  // a tree stands before a whole roof or behind it, never between its rows
        // Cells at the eaves add 16 and tiled roofs 32, so numbers stay below 64. An upper left
        // corner has 1 + 8 + 16 = 25 in thatch and 57 in tiles.
        number += (nearest == 1 ? 16 : 0) + (tile.number == Tiled ? 32 : 0);
      }
      tiles_->set(x, y, number, 0, behindEaves);
      tiles_->setColor(x, y, tile.color);
    }
}

void HouseRoofs::draw(DrawQueue& queue, const TileLayer& walls, int open) {
  // From 0 at size 8 to 1 at size 15: size 11.5 gives 0.5.
  whole_ = std::clamp((queue.view().size - OpenBelow) / (WholeFrom - OpenBelow), 0.f, 1.f);
  if (!walls.visible || whole_ == 0 || !AreaMgr::Instance || !currentMap()) {
    // With whole_ at 0 over() reports no roof, and with wait_ at 0 the next draw that shows roofs
    // lays them anew.
    whole_ = 0;
    wait_ = 0;
    return;
  }
  // The new room is stored in either case. If it stays the same, the roofs are laid again at the
  // 21st draw after the last laying.
  if (std::exchange(open_, open) != open || --wait_ < 0) {
    lay(walls, open);
    wait_ = Refreshed;
  }
  tiles_->tint = Color{1, 1, 1, whole_};
  tiles_->material = walls.material;
  tiles_->draw(queue);
}

float HouseRoofs::over(Vec2 at) const {
  // Without roofs the size counts as 0, so the next line returns before tiles_ is touched.
  const int x = int(at.x), y = int(at.y), size = whole_ > 0 ? tiles_->size() : 0;
  // The raw coordinates are tested for less than 0, because int() would turn -0.5 into cell 0.
  if (at.x < 0 || at.y < 0 || x >= size || y >= size) return 0;
  const Tile& tile = tiles_->at(x, y);
  // An open roof at half opacity hides 0.5 * 40 / 255, about 0.08.
  return tile.number != 0 ? whole_ * float(tile.color.a) / 255 : 0;
}

}  // namespace Tolvaran
