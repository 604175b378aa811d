/*
 * Small helpers for the pages: one compares the game's mode, one turns days less elapsed seconds
 * into text.
 */
#include "ui/windows/npc/npc_page.h"

#include "game/game_time.h"
#include "game/game_watch.h"

namespace Tolvaran {

bool gameModeIs(g_emGameMode mode) { return GameWatch::Instance()->Mode == mode; }

Str timeLeft(float days, float secondsGone) { return GameDefine::Time2String(days * DaySeconds - secondsGone); }

}  // namespace Tolvaran

#include "ui/windows/npc/npc_page.inc"
