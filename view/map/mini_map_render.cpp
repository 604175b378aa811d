/*
 * Paints ground and marks into a texture with a pixel for each cell, and applies the changes at
 * intervals. Init has to come first; without the texture, before Init or after Destroy, painting
 * does nothing.
 */
#include "view/map/mini_map_render.h"

#include "defs/terrain_def.h"
#include "map/map.h"
#include "map/running.h"
#include "map/terrain_data.h"
#include "view/enums/mini_map_type.h"

namespace Tolvaran {

// Indexed by MiniMapType, so a new kind needs an entry. SetPoint treats None apart and paints the
// ground instead.
constexpr Color32 MarkColors[] = {{0, 0, 0, 0}, {50, 42, 23}, {255, 255, 255}, {0, 255, 255}};

void MiniMapRender::Init(int s) {
  size = s;
  upadtedt = 0.1f;
  terrain = false;
  Seted = Set<int>::make();
  Undertex = make<Engine::Texture>(size, size, Color32{0, 0, 0, 255});
}

bool MiniMapRender::paintGround(int key) {
  Map* map = currentMap();
  TerrainDef* ground = map && map->Terrain ? map->Terrain->GetTerrainUnder2Top(key) : nullptr;
  // With size 100, key 250 is the pixel (50, 2).
  if (ground) Undertex->setPixel(key % size, key / size, ground->get_MiniColor());
  return ground;
}

void MiniMapRender::DrawTerrain() {
  if (!Undertex) return;
  for (int key = 0; key < size * size; ++key)
    if (!Seted.Contains(key)) paintGround(key);
  terrain = true;
  NeedUpdate();
}

void MiniMapRender::UpdateTerrain(int key) {
  if (Undertex && paintGround(key)) NeedUpdate();
}

void MiniMapRender::SetPoint(int key, MiniMapType t) {
  if (!Undertex) return;
  if (t == MiniMapType::None) {
    paintGround(key);
  } else {
    Undertex->setPixel(key % size, key / size, MarkColors[int(t)]);
    // Remembered so that DrawTerrain does not paint over the mark.
    if (!terrain) Seted.Add(key);
  }
  NeedUpdate();
}

void MiniMapRender::Update(float dt) {
  if (!Undertex || (upadtedt -= dt) > 0) return;
  // Changes within a second are applied together.
  upadtedt = 1;
  if (std::exchange(needupdate, false)) Undertex->apply();
}

}  // namespace Tolvaran

#include "view/map/mini_map_render.inc"
