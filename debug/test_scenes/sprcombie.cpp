/*
 * One sprite is turned into a mesh object, which is copied three times, and setLook gives each of
 * the four its own random mask colour and snow. Their corners are then gathered into the single
 * mesh mm, which goes to the MeshRenderer on the test's own object if it has one. The sprite, the
 * mask sprite and the material have to be set before the first frame, as they are used there
 * unchecked.
 */
#include "debug/test_scenes/sprcombie.h"

#include "debug/test_scenes/mesh_renderer.h"
#include "debug/test_scenes/test_scene.h"
#include "engine/app/random.h"
#include "engine/draw/pictures.h"

namespace Tolvaran {

using namespace Engine;

static const TestScene sprcombieScene("sprcombie", [](Wnd_TestScene& window) {
  constexpr const char* Picture = "res/sprs/buildingnew/building_chair";
  window.root().setLocalScale(3);
  window.root().add<MeshRenderer>();
  window.root().add<sprcombie>([](sprcombie& test) {
    test.sprite = test.maskspr = Pictures::get(Picture);
    test.mat = make<Material>("Dyed");
    test.mat->setTexture(propertyId("_Mask"), Pictures::maskOf(Picture));
    test.FlipX = true;
  });
});

// The shift lines up the two pivots and is divided by the size of the overlay's texture. With
// equal pivots, parts at x 10 and 2 and an overlay texture 64 wide, x is 8 / 64 = 0.125. If both
// are the same sprite, the offset is zero.
Vec4 sprcombie::offsetOf(const Sprite& overlay, const Sprite& sprite) {
  Vec2 shift = overlay.pivot() - sprite.pivot();
  return {(overlay.rect().x + shift.x - sprite.rect().x) / float(overlay.texture()->width()),
          (overlay.rect().y + shift.y - sprite.rect().y) / float(overlay.texture()->height())};
}

void sprcombie::setLook(MeshRenderer& renderer, bool first) const {
  Material& look = *renderer.ownMaterial();
  renderer.color = color;
  renderer.maskColor = {Random::value(), Random::value(), Random::value()};
  // Only the first mesh can be mirrored; the copies are set to unmirrored.
  renderer.flipX = first && FlipX;
  renderer.sortingLayer = sortlayer;
  renderer.order = orderlayer;
  look.setNumber(propertyId("_SnowValue"), Random::range(3.4f, 4.f));
  look.setNumber(propertyId("_SnowBlurAmount"), 2);
  look.setVector(propertyId("_MaskOffset"), offsetOf(*maskspr, *sprite));
}

void sprcombie::onFirstFrame() {
  std::vector<MeshRenderer*> all{MeshRenderer::GenerateFormSprite(*object(), *sprite, *mat)};
  setLook(*all[0], true);
  for (int i = 0; i < 3; ++i) {
    SceneObject* copy = all[0]->object()->copy(all[0]->object()->parent());
    // Each copy lands at random within 10 units of the first.
    copy->setPosition(copy->position() + Vec3(Random::inCircle() * 10));
    all.push_back(copy->get<MeshRenderer>());
    setLook(*all.back(), false);
  }
  mm = make<Mesh>();
  for (MeshRenderer* one : all) {
    // Triangles name corners by index within their own mesh, so they move up by the corners
    // already gathered: after a mesh of 4 corners, index 2 becomes 6.
    auto first = uint32_t(mm->vertices.size());
    for (Vec3 corner : one->mesh->vertices) mm->vertices.push_back(one->object()->place().point(corner));
    mm->uv.insert(mm->uv.end(), one->mesh->uv.begin(), one->mesh->uv.end());
    for (uint32_t corner : one->mesh->triangles) mm->triangles.push_back(first + corner);
  }
  if (auto own = object()->get<MeshRenderer>()) {
    own->mesh = mm;
    own->setMaterial(make<Material>("Sprite"));
    own->sharedMaterial()->setTexture(propertyId("_MainTex"), sprite->texture());
  }
}

}  // namespace Tolvaran

#include "debug/test_scenes/sprcombie.inc"
