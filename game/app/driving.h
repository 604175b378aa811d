#pragma once
// What the driver's operations share. They throw where a script can't go on.
#include "core/state/raised.h"

namespace Tolvaran {

class GameMain;

void runUntil(const char* what, const std::function<bool()>& done);
GameMain& runningGame();
void openGame(const std::function<void()>& begin);  // `begin` changes the scene; returns when the game runs
void keepQuiet(bool quiet);                         // the games opened from now on have no random events

// While it lives, frames pass undrawn: nobody looks at them. With drawEachFrame(true), or in the long form of the
// tests, they are drawn as for a player, so that what is shown while a map comes or goes runs too.
struct Unseen : Raised {
  Unseen();
};
void drawEachFrame(bool yes);

}  // namespace Tolvaran
