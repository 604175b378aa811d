#pragma once
// The measures of game time, in seconds of the game.

namespace Tolvaran {

constexpr float DaySeconds = 600;
constexpr float HourSeconds = DaySeconds / 24;
constexpr float StepSeconds = 1 / 15.f;  // of the simulation at the usual speed

}  // namespace Tolvaran
