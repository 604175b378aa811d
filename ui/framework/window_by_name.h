#pragma once
// Windows by the name of their class: for the simulation and for scripts, which can't know the class itself, and for
// the ways to windows that are not built yet. Everything else opens them by type: see show_window.h.
#include "ui/framework/show_window.h"

namespace Tolvaran {

// `objs` reach OnShowUpdate. A name that no window has is logged as an error.
Window* showWindow(const Str& name, const List<Value>& objs = {});

bool windowExists(const Str& name);
WindowOpener openerIfBuilt(const Str& name);  // empty while there is no such window

}  // namespace Tolvaran
