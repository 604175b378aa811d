#include "ui/framework/show_window.h"

#include "core/object/class.h"
#include "ui/logic/ui_logic_mgr.h"

namespace Tolvaran {

// A class that keeps its one window itself has a static get_Instance; all others are kept by the registry.
Window* theWindowOf(const Class& c) {
  if (const Method* own = c.findMethod("get_Instance")) {
    Value results[MostResults];
    own->call(nullptr, nullptr, 0, results);
    return results[0].to<Window*>();
  }
  if (!UILogicMgr::Instance) return nullptr;
  auto& windows = UILogicMgr::Instance->Windows;
  if (Window* kept = windows.get(c.name)) return kept;
  Ref<Window> made = as<Window>(c.create());
  if (made) windows[c.name] = made;
  return made;
}

}  // namespace Tolvaran
