/*
 * A person stands next to a second, hidden body, and the button dresses the person in that body's
 * parts. The setup callback fills in the handles before the first frame, when the person's own
 * parts are joined.
 */
#include "debug/test_scenes/character_combine.h"

#include "debug/test_scenes/body_parts.h"
#include "debug/test_scenes/test_scene.h"

namespace Tolvaran {

using namespace Engine;

static const TestScene characterCombineScene("CharacterCombine", [](Wnd_TestScene& window) {
  Ref test = window.root().add<CharacterCombine>([&](CharacterCombine& test) {
    test.target = SceneObject::create("person", &window.root());
    test.targetBody = SceneObject::create("body", test.target);
    BodyParts::stand(*test.targetBody, {}, "");
    test.bodyTest = SceneObject::create("other body", &window.root());
    BodyParts::stand(*test.bodyTest, {.clothes = {201, 138, 138}, .hairStyle = 4, .hat = "strawhat"}, "");
    test.bodyTest->setActive(false);
  });
  window.addButton("CombineTest", [test] { test->CombineTest(); });
  window.camera().size = 1;
  window.camera().object()->setPosition({0, 0.6f});
});

void CharacterCombine::onFirstFrame() { BodyParts::combine(*target); }

void CharacterCombine::CombineTest() {
  KLog::Info("模型合并开始");
  // Joining takes active parts, so the copy is switched on and the person's own body off before
  // the call. Working on a copy leaves bodyTest whole for the next press.
  SceneObject* copy = bodyTest->copy(target);
  copy->setActive(true);
  targetBody->setActive(false);
  BodyParts::combine(*target);
  copy->destroyNow();
}

}  // namespace Tolvaran

#include "debug/test_scenes/character_combine.inc"
