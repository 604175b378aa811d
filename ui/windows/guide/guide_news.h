#pragma once

namespace Tolvaran {

// Hands what the simulation says has changed to the task book, the handbook and the notes of achievements.
void tellGuides(const Str& what, const Value& value);

// While everybody sleeps there is nothing to do: the first time, the player hears how such hours go by faster.
void leadThroughNight();

}  // namespace Tolvaran
