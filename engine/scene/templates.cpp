/*
 * Finds the function for a path, or for the nearest folder above it that has one, and lets it fill
 * a new object.
 */
#include "engine/scene/templates.h"

#include <map>

#include "engine/app/guarded.h"

namespace Tolvaran::Engine {

// std::less<> allows lookups by string_view without making a string.
static std::map<std::string, Templates::Build, std::less<>>& builders() {
  static std::map<std::string, Templates::Build, std::less<>> all;
  return all;
}

void Templates::define(const Str& path, Build build) { builders()[path.str()] = std::move(build); }

const Templates::Build* Templates::find(const Str& path) {
  // For a/b/c it tries a/b/c, then a/b/, then a/.
  std::string_view part = path;
  for (;;) {
    if (auto found = builders().find(part); found != builders().end()) return &found->second;
    if (part.ends_with('/')) part.remove_suffix(1);
    auto slash = part.rfind('/');
    if (slash == part.npos) return nullptr;
    part = part.substr(0, slash + 1);
  }
}

SceneObject* Templates::create(const Str& path, SceneObject* parent) {
  auto build = find(path);
  if (!build) {
    warnOnce("No template: " + path.str());
    return nullptr;
  }
  std::string_view name = path;
  // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path is the name.
  auto object = SceneObject::create(name.substr(name.rfind('/') + 1), parent);
  guarded(path.c_str(), [&] { (*build)(*object, path); });
  return object;
}

}  // namespace Tolvaran::Engine
