// Walls, floors and roofs, which are tiles of the map.
#include "defs/building_data.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "map/enums/grid_dir.h"
#include "map/enums/tile_map_type.h"
#include "map/map.h"
#include "map/running.h"
#include "map/terrain_mgr.h"
#include "map/things_data.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "view/things/building_view.h"

namespace Tolvaran {

using enum g_emTileMapType;

// The edge of a roof, another one if the roof is festive. Our roofs have theirs painted, so none is drawn.
static int edgeOf(const BuildingThing& wall) {
  constexpr int Plain = -37, Festive = -44;
  auto roof = wall.RoofDef.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Building, wall.RoofDef, false);
  return roof && roof->Building->SpringFlag > 0 ? Festive : Plain;
}

BuildingView::Tiles BuildingView::tiles() const { return tilesOf(*thing_->def, material()); }

// Works from the definition and material alone, so no placed building is needed. The definition's
// own tile and colour are the start, and the floor test comes first: what is both floor and roof
// counts as a floor.
BuildingView::Tiles BuildingView::tilesOf(ThingDef& def, ItemDataBeMaterial* material) {
  BuildingData& data = *def.Building;
  Tiles t{data.IsFloor > 0 ? Floor : data.IsRoof > 0 ? PlantBuildingRoof : PlantBuilding, def.TileID, def.get_Color()};
  if (data.IsFloor > 0) {
    // A floor takes the tile of its terrain, and keeps its own TileID if that terrain is not
    // found.
    if (auto ground = TerrainMgr::GetTerraniDef(data.FloorDefName)) t.id = ground->TiledID;
    if (material) t.color = material->get_ColorWhenBeFloor();
    return t;
  }
  if (!material) return t;
  if (data.IsRoof > 0) {
    t.color = material->get_ColorWhenBeRoof();
    return t;
  }
  // A material's own tile is asked for before NoColor, so a wall that inherits such a tile is
  // coloured by the material even when NoColor is set.
  if (data.BeMade && data.BeMade->InheritStuffTileID > 0 && material->BuildingTileIDWhenBeMain != 0)
    t.id = material->BuildingTileIDWhenBeMain;
  else if (data.NoColor > 0)
    return t;
  t.color = material->get_ColorWhenBeMain();
  return t;
}

BuildingThing* BuildingView::neighbour(g_emGridDir dir) const {
  // Keys below 1 stand for no cell. The null result may go straight into isRoomWall, which tests
  // for it.
  int key = GridMgr::Inst->GetGrid(thing_->Key, dir);
  return key < 1 ? nullptr : as<BuildingThing>(thing_->get_map()->Things->GetThingAtGrid(key, g_emThingType::Building));
}

// Rubble covers nothing and has no face.
bool BuildingView::isRoomWall(BuildingThing* other) const {
  return other && other->get_BuildingState() != g_emBuildingState::Destroied && other->def->TileID != 0 &&
         other->def->Building->CanMakeRoom > 0;
}

// A wall hides the face of the one behind it.
void BuildingView::drawTiles() {
  Tiles t = tiles();
  if (t.id == 0) return;
  int key = thing_->Key;
  Color color = tinted(t.color);
  // The layer is tested too, because isRoomWall does not look at it.
  bool wall = isRoomWall(&building()) && t.layer == PlantBuilding;
  // In a column of two walls, the upper one gets tile 0 for its face but keeps its top and edge,
  // while the lower one shows all three.
  bool covered = wall && isRoomWall(neighbour(g_emGridDir::Down));
  mapPicture().SetTileData(t.layer, key, 0, covered ? 0 : t.id, thing_->Dir);
  mapPicture().SetTileColor(t.layer, key, 0, color);
  if (!wall) return;
  mapPicture().SetTileData(PlantBuildingTop, key, 0, t.id);
  mapPicture().SetTileColor(PlantBuildingTop, key, 0, color);
  mapPicture().SetTileData(PlantBuildingEdge, key, 0, edgeOf(building()));
  // This makes the order of drawing irrelevant: if the upper wall came first, it drew its face
  // with nothing below it, and the lower one now removes it.
  if (auto behind = neighbour(g_emGridDir::Up); isRoomWall(behind))
    mapPicture().SetTileData(PlantBuilding, behind->Key, 0, 0);
}

void BuildingView::clearTiles() {
  Tiles t = tiles();
  // A positive LastRenderKey goes before Key as the cell to erase.
  int key = thing_->LastRenderKey > 0 ? thing_->LastRenderKey : thing_->Key;
  if (t.id == 0 || t.layer != PlantBuilding) return;  // floors and roofs stay
  // Colours are set apart from the tiles, so they are put back to white as well.
  for (auto layer : {PlantBuilding, PlantBuildingTop, PlantBuildingEdge}) {
    mapPicture().SetTileData(layer, key, 0, 0);
    mapPicture().SetTileColor(layer, key, 0, {1, 1, 1, 1});
  }
  auto behind = neighbour(g_emGridDir::Up);
  if (!isRoomWall(behind)) return;
  if (auto view = as<BuildingView>(behind->View.get())) view->showFace();
}

// Draws the face without asking what stands below, so it is meant for when the wall in front has
// just been cleared. Top and edge need no redrawing, as being covered never removed them.
void BuildingView::showFace() {
  Tiles t = tiles();
  mapPicture().SetTileData(t.layer, thing_->Key, 0, t.id);
  mapPicture().SetTileColor(t.layer, thing_->Key, 0, tinted(t.color));
}

}  // namespace Tolvaran
