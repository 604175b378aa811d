/*
 * Tells the player that hard-core mode is over and sets the normal mode, unless another mode is on
 * or a script is acting.
 */
#include "ui/windows/tools/hard_core.h"

#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

void leaveHardCore() {
  auto watch = GameWatch::Instance();
  if (watch->Mode != g_emGameMode::HardCore || ScriptActs::now()) return;  // it is the player's decision
  Prompt::tell(TFMgr::Get("你已经离开硬核模式"));
  watch->Mode = g_emGameMode::Normal;
  // The world keeps its own copy of the mode, and there may be no world yet.
  if (World::Instance) World::Instance->GameMode = g_emGameMode::Normal;
}

}  // namespace Tolvaran
