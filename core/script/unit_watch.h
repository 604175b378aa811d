#pragma once

namespace Tolvaran {

// A fault that is contained can also be one that never ends, such as a way through definitions of a mod that lead in a
// circle. After half a minute of computing without a break, this part of the game's work ends with an error.
struct UnitWatch {
  static void tick(void* context);  // from a signal, for each twentieth of a second that the game itself computes
};

}  // namespace Tolvaran
