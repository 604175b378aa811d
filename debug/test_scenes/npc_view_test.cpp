/*
 * Two sets of body parts stand in the scene, and of the second only hair and clothes are kept, as
 * the test's parts. On the first frame Init lists the body's parts by name, and ChangePart then
 * looks each test part up in that list, so Init has to run first. The second set hangs beside the
 * root and not below it, so Init does not list it.
 */
#include "debug/test_scenes/npc_view_test.h"

#include "debug/test_scenes/test_scene.h"

namespace Tolvaran {

using namespace Engine;

static const TestScene npcViewTestScene("NpcViewTest", [](Wnd_TestScene& window) {
  BodyParts::stand(window.root(), {}, "body_");
  SceneObject* others = SceneObject::create("others", window.root().parent());
  others->setPosition({1, 0});
  window.root().add<NpcViewTest>([&](NpcViewTest& test) {
    for (auto part : BodyParts::stand(*others, {.clothes = {201, 138, 138}, .hairStyle = 5}, "new_")) {
      std::string name = BodyParts::nameOf(*part->object());
      if (name == "hair" || name == "clothes")
        test.TestPart.emplace_back(part->object());
      else
        part->object()->destroyNow();
    }
  });
  window.camera().size = 1;
  window.camera().object()->setPosition({0, 0.6f});
});

void NpcViewTest::onFirstFrame() {
  Init();
  ChangePart();
}

void NpcViewTest::Init() {
  for (auto part : object()->getAllBelow<SpriteRenderer>()) {
    std::string name = BodyParts::nameOf(*part->object());
    KLog::Info("{0}", name);
    mapBaseRenderers[name] = part->object();
  }
}

void NpcViewTest::ChangePart() {
  for (auto& part : TestPart) {
    std::string name = BodyParts::nameOf(*part);
    // A name that is not in the map gives an empty handle here, which the next line turns into an
    // exception.
    SceneObject* base = mapBaseRenderers[name];
    if (!base) throw std::runtime_error("the body has no part " + name);
    part->setParent(base->parent(), false);
    // The local position counts from the parent, so the new parent has to be set before it.
    part->setLocalPosition(base->localPosition());
    part->setActive(true);
    base->setActive(false);
  }
}

}  // namespace Tolvaran

#include "debug/test_scenes/npc_view_test.inc"
