/*
 * Builds the picture that stands for a thing in a window. The path decides the way: with one,
 * variantFor tries versions for the material and the result is looked up; without one, tileOf
 * picks from a tile set. tintOf adds the colour, and buildings with a path also get a mask for it.
 * The overload for a Thing only gathers the arguments.
 */
#include "ui/framework/thing_icon.h"

#include "defs/building_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "engine/tiles/tile_set.h"
#include "map/terrain_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "view/things/item_view.h"

namespace Tolvaran {
namespace {

using Engine::Pictures;

Color tintOf(ThingDef& def, ItemDataBeMaterial* material) {
  if (!material) return def.get_Color();
  if (BuildingData* building = def.Building) {
    // Asked before floor and roof, so such a building stays white whatever it is made of.
    if (building->NoColor >= 1) return {1, 1, 1, 1};
    if (building->IsFloor > 0) return material->get_ColorWhenBeFloor();
    if (building->IsRoof > 0) return material->get_ColorWhenBeRoof();
  }
  return material->get_ColorWhenBeMain();
}

// The picture's own version for wood or bamboo, seen from the front.
Str variantFor(Str path, ThingDef& def, ThingDef* stuff) {
  using enum g_emItemLable;
  // A suffix stays only if that picture exists, and the next one builds on it: "Wall" may become
  // "Wall_Wood" and then "Wall_Wood_F".
  auto prefer = [&](const char* suffix) {
    if (Pictures::exists(path + suffix)) path = path + suffix;
  };
  g_emItemLable label = stuff && stuff->Item ? stuff->Item->Lable : None;
  if (label == Wood || label == WoodBlock) prefer("_Wood");
  if (label == BambooBlock) prefer("_Bamboo");
  if (def.Building && def.Building->GetAutoOrientation() < 1) {
    prefer("_F");
    prefer("_R");
  }
  return path;
}

Engine::Sprite* tileOf(ThingDef& def, ItemDataBeMaterial* material) {
  auto tile = [](const char* set, int number) { return Engine::TileSet::named(set)->picture(number); };
  BuildingData* building = def.Building;
  if (building && building->IsFloor > 0) {
    TerrainDef* ground = TerrainMgr::GetTerraniDef(building->FloorDefName);
    return ground ? tile("floor", ground->TiledID) : nullptr;
  }
  // A TileID of 0 means no tile of its own; only plants have another source, the first texture of
  // their tile.
  if (def.TileID == 0) {
    bool tiled = def.Plant && def.Plant->Tile && !def.Plant->Tile->Tex.empty();
    return tiled ? tile("plant", def.Plant->Tile->Tex[0]->GetTile(false)) : nullptr;
  }
  bool inherits =
      material && building && building->IsRoof <= 0 && building->BeMade && building->BeMade->InheritStuffTileID >= 1;
  // A material whose own number is 0 leaves the definition's tile in place.
  int number = inherits && material->BuildingTileIDWhenBeMain != 0 ? material->BuildingTileIDWhenBeMain : def.TileID;
  return tile(building && building->IsRoof > 0 ? "roof" : "top", number);
}

}  // namespace

Ref<UI::Picture> thingIcon(ThingDef& def, ThingDef* stuff, const Str& texpath) {
  ItemDataBeMaterial* material = materialOf(stuff);
  Str path = texpath.empty() ? def.GetTexPath(0) : texpath;
  // Floors and roofs inherit the stand-in for missing pictures; their tiles are better ones.
  const bool isTile = def.Building && (def.Building->IsFloor > 0 || def.Building->IsRoof > 0);
  // An empty path sends them to tileOf below, and also past the variants and the mask.
  if (isTile && path == ThingMgr::LostBuilingdingDef->GetTexPath(0)) path = {};
  if (!path.empty()) path = variantFor(path, def, stuff);
  Engine::Sprite* sprite = path.empty() ? tileOf(def, material) : Pictures::find(path);
  if (!sprite) return nullptr;
  auto picture = make<UI::Picture>(sprite);
  picture->stuffColor = tintOf(def, material);
  if (def.Building && !path.empty()) {
    picture->mask = Pictures::maskOf(path);
    if (!picture->mask) picture->stuffColor = def.get_Color();  // no part of it takes the material's colour
  }
  return picture;
}

Ref<UI::Picture> thingIcon(Thing& thing) {
  if (!thing.def) return nullptr;
  auto item = as<ItemThing>(&thing);
  return thingIcon(*thing.def, thing.StuffDef, item ? ItemView::pathOf(*item) : Str());
}

}  // namespace Tolvaran
