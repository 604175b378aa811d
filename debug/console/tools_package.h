#pragma once
#include "ui/framework/window.h"

namespace Tolvaran {

// Gives a window of developers its content, by the name of its layout. It can be closed, and dragged by its title.
Component* fillToolWindow(Window& window, const char* layout);

}  // namespace Tolvaran
