/*
 * A tree's sprite is made into a mesh object, and three copies are taken from it. setLook then
 * gives each of the four its own random snow and leaf numbers on its own material, next to the
 * colour, layer and order that they share. Sprite and material must be set before the first frame;
 * the trunk may be missing.
 */
#include "debug/test_scenes/treesprcombie.h"

#include "debug/test_scenes/mesh_renderer.h"
#include "debug/test_scenes/sprcombie.h"
#include "debug/test_scenes/test_scene.h"
#include "engine/app/random.h"
#include "engine/draw/pictures.h"

namespace Tolvaran {

using namespace Engine;

static const TestScene treesprcombieScene("Treesprcombie", [](Wnd_TestScene& window) {
  constexpr const char* Picture = "res/sprs/plant_growtrunk/scene_yangshu001";
  window.camera().size = 3;
  window.root().add<Treesprcombie>([](Treesprcombie& test) {
    test.sprite = Pictures::get(Picture);
    test.trunk = Pictures::get(std::string(Picture) + "_trunk");
    test.mat = make<Material>("Tiles");
  });
});

// The leaves are part of the picture: no shader of ours moves them.
void Treesprcombie::setLook(MeshRenderer& renderer, bool first) const {
  Material& look = *renderer.ownMaterial();
  renderer.color = color;
  renderer.flipX = first && FlipX;
  renderer.sortingLayer = sortlayer;
  renderer.order = orderlayer;
  look.setNumber(propertyId("_SnowValue"), Random::range(3.52f, 4.22f));
  look.setNumber(propertyId("_SnowBlurAmount"), 2);
  look.setNumber(propertyId("_Leaf"), float(Random::range(0, 40)));
  look.setNumber(propertyId("_Autumn"), 1);
  // Without a trunk this number is 0 and the offset below stays empty, so offsetOf is never asked
  // about a missing sprite.
  look.setNumber(propertyId("_Trunk"), trunk ? 1 : 0);
  look.setNumber(propertyId("_OffestScale"), 0.06f);
  look.setVector(propertyId("_TrunkOffset"), trunk ? sprcombie::offsetOf(*trunk, *sprite) : Vec4());
}

void Treesprcombie::onFirstFrame() {
  MeshRenderer* first = MeshRenderer::GenerateFormSprite(*object(), *sprite, *mat);
  setLook(*first, true);
  // Each copy gets its look after it is made, with false, so that only the first tree can be
  // mirrored.
  for (int i = 0; i < 3; ++i) setLook(*first->object()->copy(first->object()->parent())->get<MeshRenderer>(), false);
}

}  // namespace Tolvaran

#include "debug/test_scenes/treesprcombie.inc"
