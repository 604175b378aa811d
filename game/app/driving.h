#pragma once
// What the driver's operations share. They throw where a script can't go on.

namespace Tolvaran {

class GameMain;

void runUntil(const char* what, const std::function<bool()>& done);
GameMain& runningGame();
void openGame();  // the one that GameWatch describes; returns when it runs

}  // namespace Tolvaran
