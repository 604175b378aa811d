/*
 * Records what stands in a square beside a corner cell as three layers, each holding names with
 * their places relative to that corner. around() fills the layers from the running map, toText()
 * and fromText() carry them as JSON, and replay() turns the places back into cells at whatever
 * corner the caller gives. cellOf() and gather() do the same sum in opposite directions, so a
 * change to one needs the matching change in the other.
 */
#include "world/fight_maps/region_template.h"

#include "core/json/json.h"
#include "core/text/format.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "things/buildings/building_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/fight_map_mgr.h"

namespace Tolvaran {

namespace {

using Layer = RegionTemplate::Layer;
constexpr int Side = FightMapMgr::OutRegionSize;

// Places run down a column before they move right. If Side were 10, place 12 would be in the
// second column and third row: x is the corner's plus 2, y the corner's minus 3.
int cellOf(int corner, int place) {
  auto& grid = *GridMgr::Inst;
  return grid.P2Key(corner % grid.Size + place / Side + 1, corner / grid.Size - place % Side - 1);
}

template <class T>
void gather(Layer& layer, g_emThingType type, int corner, Str (*nameOf)(T*)) {
  int size = GridMgr::Inst->Size;
  for (auto& thing : ThingMgr::Instance->GetThingList(type)) {
    // Undoes cellOf(). Both offsets need their range check below, since a dy equal to Side would
    // otherwise pass for row 0 of the next column.
    int dx = thing->Key % size - corner % size - 1, dy = corner / size - thing->Key / size - 1;
    if (thing->AtG && dx >= 0 && dx < Side && dy >= 0 && dy < Side) layer[nameOf(as<T>(thing))].Add(dx * Side + dy);
  }
}

}  // namespace

RegionTemplate RegionTemplate::around(int corner) {
  RegionTemplate region;
  gather(region.buildings, g_emThingType::Building, corner, FightMapMgr::Building2NameK);
  gather(region.plants, g_emThingType::Plant, corner, FightMapMgr::Plant2NameK);
  for (int place = 0; place < Side * Side; ++place) {
    int cell = cellOf(corner, place);
    auto ground = cell < 0 ? nullptr : World::Instance->map->Terrain->GetTerrainDataUnit(cell);
    if (ground && ground->Top)
      region.terrain[formatText("{0}|{1}|{2}", ground->Top->Name, ground->Stuff, int(ground->dir))].Add(place);
  }
  return region;
}

RegionTemplate RegionTemplate::fromText(const Str& text, const Str& source) {
  List<Layer> layers;
  JsonReader in(text, source);
  ObjectReader(in).value(typeOf<List<Layer>>, &layers);
  in.finish();
  // The layers have no names in the text, so their order must stay that of the list in toText()
  // and of the members. Layers after the third are ignored.
  if (layers.Count() < 3) throw std::runtime_error(source.str() + ": buildings, terrain and plants are expected");
  return {layers[0], layers[1], layers[2]};
}

Str RegionTemplate::toText() const {
  if (buildings.empty() && terrain.empty() && plants.empty()) return nullptr;
  List<Layer> layers{buildings, terrain, plants};
  JsonWriter out;
  ObjectWriter(out).value(typeOf<List<Layer>>, &layers);
  return out.str();
}

std::vector<int> RegionTemplate::cells(int corner) {
  std::vector<int> all;
  for (int place = 0; place < Side * Side; ++place)
    if (int cell = cellOf(corner, place); cell > 0) all.push_back(cell);
  return all;
}

void RegionTemplate::replay(const Layer& layer, int corner, const std::function<void(const Str&, int)>& place) {
  for (auto& [what, places] : layer)
    for (int at : places)
      if (int cell = cellOf(corner, at); cell > 0) place(what, cell);
}

}  // namespace Tolvaran
