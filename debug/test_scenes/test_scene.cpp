/*
 * Scenes register by name from static objects, whose order across files is not fixed, so the map
 * sits inside a function and exists from the first use. A repeated name replaces the earlier
 * scene.
 */
#include "debug/test_scenes/test_scene.h"

#include <map>

namespace Tolvaran {

static std::map<std::string, TestScene::Build, std::less<>>& all() {
  static std::map<std::string, TestScene::Build, std::less<>> scenes;
  return scenes;
}

TestScene::TestScene(const char* name, Build build) { all()[name] = build; }

TestScene::Build TestScene::find(const Str& name) {
  auto found = all().find(name.sv());
  return found == all().end() ? nullptr : found->second;
}

std::string TestScene::names() {
  std::string names;
  for (auto& [name, build] : all()) names += (names.empty() ? "" : ", ") + name;
  return names;
}

}  // namespace Tolvaran
