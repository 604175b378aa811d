#pragma once
// What the driver's operations share. They throw where a script can't go on.

namespace Tolvaran {

class GameMain;

void runUntil(const char* what, const std::function<bool()>& done);
GameMain& runningGame();
void openGame(const std::function<void()>& begin);  // `begin` changes the scene; returns when the game runs
void keepQuiet(bool quiet);                         // the games opened from now on have no random events

}  // namespace Tolvaran
