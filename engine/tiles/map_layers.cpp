/*
 * Makes the tile layers of a map from a fixed table. Each entry becomes one TileLayer with its
 * tile set, place in the drawing order, visibility and height, and the result keeps the order of
 * the table. Two layers then get extra settings by their index.
 */
#include "engine/tiles/map_layers.h"

namespace Tolvaran::Engine {
namespace {

enum class Rows : bool { Flat, Sorted };

struct Layer {
  const char* name;
  const char* tiles;
  SortingLayer layer = SortingLayer::Ground;
  int order = 0;
  bool hidden = false;
  Rows rows = Rows::Flat;
  float height = 0;
};

// The position here is the index in the result, while the drawing order comes from the fields:
// LowPlant stands last, but its order 3 lies between TerrainTop and FloorEdge.
constexpr Layer layers[] = {
    {"TerrainUnder", "floor", SortingLayer::Ground, 1},
    {"TerrainTop", "floor", SortingLayer::Ground, 2},
    {"FloorEdge", "floor", SortingLayer::Ground, 4},
    {"Floor", "floor", SortingLayer::Ground, 5},
    {"FloorSnow", "floor", SortingLayer::Ground, 6, true},
    {"Area", "mark", SortingLayer::Ground, 6},
    {"PlantBuildingEdge", "roof", SortingLayer::Ground, 7, true},
    {"PlantBuilding", "wall", SortingLayer::Ground, 8},
    {"PlantBuildingTop", "top", SortingLayer::Standing, 0, false, Rows::Sorted, wallHeight},
    {"PlantBuildingRoof", "roof", SortingLayer::Standing, 0, false, Rows::Sorted, wallHeight},
    {"LightObs", "mark", SortingLayer::Ground, 0, true},
    {"FogObs", "mark", SortingLayer::Ground, 0, true},
    {"MissileObs", "mark", SortingLayer::Ground, 0, true},
    {"Ling", "mark", SortingLayer::Marker, 0, true},
    {"SelectUI", "mark", SortingLayer::Marker, 4},
    {"BuildingUI", "mark", SortingLayer::Marker, 3},
    {"BuildingShowUI", "mark", SortingLayer::Marker, 2},
    {"BuildingShow", "mark", SortingLayer::Marker, 1},
    {"PathObs", "mark", SortingLayer::Ground, 0, true},
    {"TeachingUI", "mark", SortingLayer::Marker, 5},
    {"TrapUI", "mark", SortingLayer::Marker, 6},
    {"LowPlant", "plant", SortingLayer::Ground, 3},
};
// Guards the number of entries, not their order. Whoever moves entries must adapt the indices 8
// and 9 below.
static_assert(std::size(layers) == 22);

}  // namespace

std::vector<Ref<TileLayer>> makeMapLayers(int size) {
  std::vector<Ref<TileLayer>> made;
  for (const Layer& layer : layers) {
    auto tiles = make<TileLayer>(size, TileSet::named(layer.tiles));
    tiles->name = layer.name;
    tiles->order = {layer.layer, layer.order};
    // Hidden layers are made as well, so the indices match the table.
    tiles->visible = !layer.hidden;
    tiles->byRows = layer.rows == Rows::Sorted;
    tiles->origin = {0, layer.height};
    made.push_back(tiles);
  }
  // Index 8 is PlantBuildingTop, 9 is PlantBuildingRoof; both are raised by wallHeight and sorted
  // by rows.
  made[8]->hilly = true;
  // A roof covers whoever stands below it, but not what stands before its wall.
  made[9]->rowOffset = -0.6f;
  return made;
}

}  // namespace Tolvaran::Engine
