/*
 * Paints ground into the pixels of a mask that a sprite shows. A button picks a random patch of
 * cells and stamps each with a brush in the colour of its ground. The stamps change pixels one by
 * one; UpdateMask then applies them together and saves the picture.
 */
#include "debug/test_scenes/drawmaptest.h"

#include "core/files/file_util.h"

#include "debug/test_scenes/test_scene.h"
#include "engine/app/random.h"
#include "engine/draw/pictures.h"
#include "engine/visual/sprite_renderer.h"
#include "map/terrain_mgr.h"
#include "view/texture_files.h"

namespace Tolvaran {

using namespace Engine;

static const TestScene drawmaptestScene("drawmaptest", [](Wnd_TestScene& window) {
  Ref test = window.root().add<drawmaptest>();
  for (const char* name : {"Mud", "DepthWater", "ShallowWater", "StoneLand"})
    window.addButton(name, [test, name] {
      TerrainDef* def = TerrainMgr::GetTerraniDef(name);
      constexpr int Patch = 20;
      int left = Random::range(0, test->MapSize - Patch), low = Random::range(0, test->MapSize - Patch);
      // Walks the patch row by row: step 45 is column 5 of row 2.
      for (int i = 0; i < Patch * Patch; ++i) test->DrawBrush(left + i % Patch, low + i / Patch, def);
    });
  window.addButton("UpdateMask", [test] { test->UpdateMask(); });
  window.camera().size = 2.7f;
});

void drawmaptest::onCreate() {
  mask = make<Texture>(MapSize * mapMask, MapSize * mapMask, Color32{255, 0, 0, 255});
  // The brushes are numbered from 1 without gaps; the first missing number ends the search.
  for (int i = 1; Pictures::exists("res/brush/" + std::to_string(i)); ++i)
    brushs.push_back(Pictures::texture("res/brush/" + std::to_string(i)));
  object()->add<SpriteRenderer>()->sprite = make<Sprite>(mask);
  Instance = this;
}

void drawmaptest::onDestroy() {
  // A newer one may have taken the place already, and must keep it.
  if (Instance == this) Instance = nullptr;
}

void drawmaptest::DrawBrush(int PuX, int PuY, TerrainDef* def) {
  // Red stands for all ground that isn't named below, and is also what the mask is filled with at
  // first.
  Color color{1, 0, 0, 1};
  if (def == TerrainMgr::GetTerraniDef("Mud")) color = {0, 1, 0, 1};
  if (def == TerrainMgr::GetTerraniDef("DepthWater")) color = {0, 0, 1, 1};
  if (def == TerrainMgr::GetTerraniDef("ShallowWater")) color = {0, 0, 0, 0};
  DrawBrush(PuX, PuY, color);
}

// The mask lies the other way round than the map. A stamp is made smaller by leaving out its pixels.
void drawmaptest::DrawBrush(int PuX, int PuY, Color c) {
  if (brushs.empty()) return;
  Texture& brush = *brushs[size_t(Random::range(0, std::max(int(brushs.size()) - 1, 1)))];
  // Counts down as the cell goes up. With the default sizes and a brush 64 pixels wide, cell 100
  // begins at 2 * 158 - 31 = 285, and cell 101 at 283.
  int left = mapMask * (MapSize - PuX + 2) - (brush.width() - mapMask) / 2;
  int low = mapMask * (MapSize - PuY + 2) - (brush.height() - mapMask) / 2;
  constexpr int Eighth = 8;
  for (int i = 0; i < brush.width(); ++i) {
    for (int j = 0; j < brush.height(); ++j) {
      // At two pixels to a cell every fourth brush pixel passes: 0, 4 and 8 land on 0, 1 and 2, so
      // 64 pixels become 16.
      if (mapMask * i % Eighth || mapMask * j % Eighth) continue;
      int x = left + mapMask * i / Eighth, y = low + mapMask * j / Eighth;
      // Even an opaque brush pixel leaves a fifth of the old colour, so overlapping stamps blend.
      float weight = std::clamp(Color(brush.pixel(i, j)).a * 0.8f, 0.f, 1.f);
      mask->setPixel(x, y, lerp(mask->pixel(x, y), c, weight));
    }
  }
}

void drawmaptest::UpdateMask() {
  mask->apply();
  TextureFiles::SaveTextureToPngFile(mask, GFileUtil::LocateFile("mask.png"));
}

}  // namespace Tolvaran

#include "debug/test_scenes/drawmaptest.inc"
