/*
 * Both scenes lay a sheet of white tiles and colour it cell by cell. meshmake paints its three
 * bands once, on the first frame, while StuffColorTest hands its colour on every frame to the
 * tiles, the building, its copies and the item, so a changed colour shows without further calls.
 * addTiles builds the sheet for both, and its size has to cover the cells that they colour.
 */
#include "debug/test_scenes/tile_colors.h"

#include "debug/test_scenes/test_scene.h"
#include "engine/draw/pictures.h"

namespace Tolvaran {

using namespace Engine;

namespace {

TileLayerRenderer* addTiles(Wnd_TestScene& window, int size, int rows) {
  auto tiles = make<TileSet>();
  Texture* white = Texture::white();
  auto side = float(white->width());
  // With as many pixels to the unit as the texture is wide, a tile measures one unit.
  tiles->add(1, make<Sprite>(white, Rect{0, 0, side, side}, Vec2{}, side));
  auto map = SceneObject::create("tiles", &window.root())->add<TileLayerRenderer>();
  map->tiles->resize(size);
  map->tiles->setTiles(tiles);
  // One counter runs through the rows: with a size of 150, 151 is the cell (1, 1).
  for (int i = 0; i < size * rows; ++i) map->tiles->set(i % size, i / size, 1);
  return map;
}

const TestScene meshmakeScene("meshmake", [](Wnd_TestScene& window) {
  constexpr int Size = 150;
  auto test = window.root().add<meshmake>();
  // 150 columns and 50 rows fit the three bands of 50 by 50.
  test->map = addTiles(window, Size, Size / 3);
  window.camera().size = 45;
  window.camera().object()->setPosition({Size / 2, 25});
});

const TestScene stuffColorTestScene("StuffColorTest", [](Wnd_TestScene& window) {
  Ref test = window.root().add<StuffColorTest>();
  constexpr const char* Chair = "res/sprs/buildingnew/building_chair";
  test->building = window.addPicture(Chair, {7, 2});
  test->building->setMaterial(make<Material>("Dyed"));
  test->building->sharedMaterial()->setTexture(propertyId("_Mask"), Pictures::maskOf(Chair));
  test->item = window.addPicture("res/sprs/item/wood", {7, 0.5f});
  test->map = addTiles(window, 5, 5);
  window.addButton("New", [test] { test->New(); });
  window.camera().size = 3;
  window.camera().object()->setPosition({5, 2.5f});
});

}  // namespace

void meshmake::onFirstFrame() {
  constexpr Color Bands[] = {{1, 0, 0, 0.9f}, {0, 1, 0, 0.9f}, {0, 0, 1, 0.8f}};
  constexpr int Width = 50;
  // Whole division picks the band: 49 gives 0, 50 gives 1 and 149 gives 2.
  for (int x = 0; x < Width * 3; ++x)
    for (int y = 0; y < Width; ++y) map->tiles->setColor(x, y, Bands[x / Width]);
}

void StuffColorTest::onFrame() {
  // With AutoApply off everything keeps the colour it had last.
  if (!AutoApply || !building) return;
  // The shader dyes in the renderer's second colour.
  building->extra = color;
  item->color = color;
  // The 25 steps cover the 5 by 5 cells that the scene lays.
  for (int i = 0; i < 25; ++i) map->tiles->setColor(i / 5, i % 5, color);
  for (auto& copy : lisSpr) copy->extra = color;
}

void StuffColorTest::New() {
  SceneObject* copy = building->object()->copy(building->object()->parent());
  // The place is measured from the building itself, not from the copy before.
  copy->setPosition(building->object()->position() + Vec3(1, 0));
  // From here on onFrame colours the copy along with the building.
  lisSpr.emplace_back(copy->get<SpriteRenderer>());
}

}  // namespace Tolvaran

#include "debug/test_scenes/tile_colors.inc"
