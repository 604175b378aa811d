#pragma once
#include "defs/enums/ui_command_type.h"
#include "game/enums/ui_logic_mode.h"

namespace Tolvaran {

class Window;

// The pointer becomes a tool of the map editor, with this picture.
void takeMapTool(g_emUILogicMode mode, const Str& icon, g_emUICommandType command, int id = 0);
// The window opens in the middle of the screen, and the map can be worked on meanwhile.
void openOverMap(Window& window);

}  // namespace Tolvaran
