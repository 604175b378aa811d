/*
 * Finds a class by its short name, accepts it only if it derives from Window, and opens that
 * class's window through ShowOrUpdate. Any other name gives null.
 */
#include "ui/framework/window_by_name.h"

#include "core/log/log.h"
#include "core/object/class.h"

namespace Tolvaran {

static const Class* windowClass(const Str& name) {
  const Class* c = findClassByShortName(name);
  return c && c->isA(Window::classInfo()) ? c : nullptr;
}

Window* showWindow(const Str& name, const List<Value>& objs) {
  const Class* c = windowClass(name);
  if (!c) KLog::Err("There is no window {0}", name);
  Window* window = c ? theWindowOf(*c) : nullptr;
  if (window) window->ShowOrUpdate(objs);
  return window;
}

}  // namespace Tolvaran
