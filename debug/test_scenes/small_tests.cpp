/*
 * Three small scenes: one builds a thing definition with a light in code and logs its name, one
 * adds a component that destroys its own object on creation, and one shows a fixed version number.
 */
#include "debug/test_scenes/small_tests.h"

#include "assets/tf_mgr.h"
#include "debug/test_scenes/test_scene.h"
#include "defs/thing_aspects.h"
#include "defs/thing_def.h"

namespace Tolvaran {

static const TestScene doTestScene("DoTest", [](Wnd_TestScene& window) { window.root().add<DoTest>(); });

static const TestScene customCursorScene("CustomCursor", [](Wnd_TestScene& window) {
  Engine::SceneObject::create("cursor", &window.root())->add<CustomCursor>();
  // The child is looked up whenever the label's text is asked for, so "-" appears once the cursor
  // object is gone.
  window.addLabel([&window] { return window.root().child("cursor") ? "cursor" : "-"; });
});

static const TestScene testHotFixScene("TestHotFix", [](Wnd_TestScene& window) {
  window.addLabel([] { return formatText("Code Version:{0}", 1.01f); });
});

void DoTest::onFirstFrame() {
  auto def = make<ThingDef>();
  def->set_ThingName(TFMgr::Get("测试物品"));
  def->Light = make<LightData>();
  def->Light->Color = "FFFFFF";
  KLog::Info("{0}", def->get_ThingName());
}

}  // namespace Tolvaran

#include "debug/test_scenes/small_tests.inc"
