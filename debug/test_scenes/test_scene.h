#pragma once
#include "debug/test_scenes/wnd_test_scene.h"
#include "engine/scene/scene_object.h"

namespace Tolvaran {

// A scene makes itself known by a static object: static const TestScene scene("TestLine", [](Wnd_TestScene& window)
// {});
class TestScene {
 public:
  using Build = void (*)(Wnd_TestScene& window);
  TestScene(const char* name, Build build);

  static Build find(const Str& name);  // null if there is none
  static std::string names();
};

}  // namespace Tolvaran
