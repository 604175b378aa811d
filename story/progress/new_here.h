#pragma once

#include "game/game_watch.h"
#include "story/progress/achievement_mgr.h"

namespace Tolvaran {

// What a save says that its sect has reached may be a stranger's word, and earns the player nothing. But whoever has
// reached nothing here yet may have brought his own saves from another computer.
inline bool isPlayerNewHere() {
  auto& own = GameWatch::Instance()->Achievement;
  return own && std::ranges::none_of(own->Achievements.Values(), [](auto& achievement) { return achievement->UnLock; });
}

}  // namespace Tolvaran
