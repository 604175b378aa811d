#pragma once
// Windows by the name of their class, for callers that can't or needn't know the class itself.
//   if (windowExists("Wnd_Trade")) showWindow("Wnd_Trade", {trader});
#include "ui/framework/window.h"

namespace Tolvaran {

// Whether a described class of this name is derived from Window.
bool windowExists(const Str& name);
// Shows the one window of that class, or updates it if it is showing; `objs` reach OnShowUpdate.
// Null if there is no such class, or no interface to show it in.
Window* showWindow(const Str& name, const List<Value>& objs = {});

}  // namespace Tolvaran
