#pragma once
#include "uikit/component.h"

namespace Tolvaran {

// A component of the developers' windows: "LogConsole". They are read when the first one is wanted.
Ref<UI::Component> createTool(const char* name);

}  // namespace Tolvaran
