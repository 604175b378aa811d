#include "ui/windows/npc/npc_page.h"

#include "game/game_watch.h"

namespace Tolvaran {

constexpr float SecondsOfDay = 600;

bool gameModeIs(g_emGameMode mode) { return GameWatch::Instance()->Mode == mode; }

Str timeLeft(float days, float secondsGone) { return GameDefine::Time2String(days * SecondsOfDay - secondsGone); }

}  // namespace Tolvaran

#include "ui/windows/npc/npc_page.inc"
