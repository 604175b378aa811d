/*
 * A record with one number left empty is turned into JSON, logged and read back into sm, and its
 * numbers are logged again, an empty one as "null".
 */
#include "debug/test_scenes/save_test.h"

#include "debug/test_scenes/test_scene.h"

namespace Tolvaran {

static const TestScene saveTestScene("SaveTest", [](Wnd_TestScene& window) { window.root().add<SaveTest>(); });

void SaveTest::onFirstFrame() {
  std::string text = toJson(sm);
  KLog::Info("{0}", text);
  sm = fromJson<TestData>(text);
  for (const Value& number : {sm->a, sm->b, sm->c}) KLog::Info("{0}", number.isNull() ? Value("null") : number);
}

}  // namespace Tolvaran

#include "debug/test_scenes/save_test.inc"
