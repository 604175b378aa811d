#pragma once

namespace Tolvaran {

// Hands what the simulation says has changed to the task book, the handbook and the notes of achievements.
void tellGuides(const Str& what, const Value& value);

}  // namespace Tolvaran
