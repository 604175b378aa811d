#pragma once
// Windows by the name of their class: for the simulation and for scripts, which can't know the class itself.
// Everything else opens them by type: see show_window.h.
#include "ui/framework/show_window.h"

namespace Tolvaran {

// `objs` reach OnShowUpdate. A name that no window has is logged as an error.
Window* showWindow(const Str& name, const List<Value>& objs = {});

}  // namespace Tolvaran
