#pragma once
#include "game/enums/game_mode.h"
#include "game/game_watch.h"

namespace Tolvaran {

// Some are away from home, on the map of a fight.
inline bool onFightMap() { return GameWatch::Instance()->Mode == g_emGameMode::Fight; }

}  // namespace Tolvaran
