#pragma once
#include "ui/windows/tools/gm_menu_data.h"

namespace Tolvaran {

// Entries that change what is selected on an edited map. They leave alone what they don't fit.
void addAdjustments(GM_MenuData& menu);

}  // namespace Tolvaran
