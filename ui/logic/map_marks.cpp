/*
 * Puts previews on the map in several ways: sprites and tile layers of its own, and icons, tints
 * and a frame that live in shared objects. For the shared ones it remembers the cells it touched,
 * so that clear takes back just those. Tile layers are made on first use, one for each kind, and
 * are emptied rather than destroyed.
 */
#include "ui/logic/map_marks.h"

#include "engine/draw/pictures.h"
#include "game/stage/map_picture.h"
#include "map/enums/tile_map_type.h"
#include "map/grid_mgr.h"
#include "map/running.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"
#include "view/map/places.h"
#include "view/map/render_pool.h"
#include "view/mods/standing_picture.h"

namespace Tolvaran {

constexpr auto TintLayer = g_emTileMapType::BuildingShowUI;

void MapMarks::addPicture(Vec2 place, const Str& picture, float scale, Vec2 offset, bool flip, Color color) {
  auto mark = make<MapSprite>();
  mark->sprite = standingPicture(picture);
  mark->layer = Engine::SortingLayer::Marker;
  mark->order = 10;  // over the tints
  mark->scale = {scale, scale};
  mark->offset = offset;
  mark->flipX = flip;
  mark->color = color;
  mark->moveTo(place);
  marks_.push_back(mark);
}

// Scales the longer side to 0.75: a picture of 3 by 1.5 gets the scale 0.25 and ends up 0.75 by
// 0.375. The 0.01 keeps an empty size from dividing by zero.
void MapMarks::add(int key, const Str& picture, Color color) {
  Vec2 size = Engine::Pictures::get(picture)->size();
  float scale = 0.75f / std::max({size.x, size.y, 0.01f});
  addPicture(toPicture(GridMgr::Inst->Grid2Pos(key)), picture, scale, {}, false, color);
  marks_.back()->sprite = Engine::Pictures::get(picture);  // items lie about the middle
}

void MapMarks::addIcon(int key, const Str& icon) {
  RenderPool::AddUIIcon(key, icon);
  withIcon_.push_back(key);
}

void MapMarks::addTile(int key, g_emTileMapType like, int id, Color color) {
  using namespace Engine;
  TileLayer* real = MapRender::Instance ? MapRender::Instance->GetTilemap(like) : nullptr;
  if (!real) return;
  int size = GridMgr::Inst->Size;
  auto& shown = tiles_[like];
  // The preview layer copies the tiles and origin of the real one, so the same id looks the same
  // and falls on the same cell.
  if (!shown) {
    shown = SceneObject::create("preview", MapRender::Instance->NpcRoot)->add<TileLayerRenderer>();
    shown->tiles = make<TileLayer>(size, real->tiles());
    shown->tiles->order = {SortingLayer::Marker,
                           like == g_emTileMapType::PlantBuilding ? 0 : 1};  // tops over faces, both under the tints
    shown->object()->setLocalPosition({real->origin.x, real->origin.y, 0});
  }
  // A key counts along the rows: with a size of 100, key 305 is column 5 in row 3.
  shown->tiles->set(key % size, key / size, id);
  shown->tiles->setColor(key % size, key / size, color);
}

void MapMarks::tint(int key, Color color, bool workspace) {
  constexpr int CoveredTile = 2, WorkspaceTile = 3;
  // Callers may pass cells beyond the edge, as a building's outline can reach there; they are
  // dropped.
  if (!GridMgr::Inst->KeyVaild(key)) return;
  mapPicture().SetTileData(TintLayer, key, 0, workspace ? WorkspaceTile : CoveredTile);
  mapPicture().SetTileColor(TintLayer, key, 0, color);
  tinted_.push_back(key);
}

void MapMarks::frame(int corner, int opposite) {
  auto camera = MapCamera::get_Instance();
  if (!camera) return;
  Vec3 a = GridMgr::Inst->Grid2Pos(corner), b = GridMgr::Inst->Grid2Pos(opposite);
  camera->DrawRectBegin = Vec3(std::min(a.x, b.x), std::min(a.y, b.y));
  // The extra 1 takes in the far cells. Corners at (2, 5) and (4, 3) give a frame from (2, 3) to
  // (5, 6), whichever comes first.
  camera->DrawRectEnd = Vec3(std::max(a.x, b.x) + 1, std::max(a.y, b.y) + 1);
  framed_ = true;
}

void MapMarks::clear() {
  marks_.clear();
  for (int key : std::exchange(withIcon_, {})) RenderPool::RemoveUIIcon(key);
  for (auto& [like, shown] : tiles_)
    if (shown) shown->tiles->clear();
  for (int key : std::exchange(tinted_, {})) mapPicture().SetTileData(TintLayer, key, 0, 0);
  // The flag is reset even if there is no camera. A frame that was set by somebody else is left
  // alone.
  if (auto camera = MapCamera::get_Instance(); std::exchange(framed_, false) && camera)
    camera->DrawRectBegin = camera->DrawRectEnd = {};
}

}  // namespace Tolvaran
