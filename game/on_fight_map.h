#pragma once
#include "game/enums/game_mode.h"
#include "game/game_watch.h"

namespace Tolvaran {

// Whether the current map is that of a fight away from home.
inline bool onFightMap() { return GameWatch::Instance()->Mode == g_emGameMode::Fight; }

}  // namespace Tolvaran
