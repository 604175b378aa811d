#pragma once

namespace Tolvaran {

class GodPractice;

// A god's state of mind, as the panels show it.
struct GodMind {
  explicit GodMind(GodPractice& god);
  Str condition() const;  // of the next level
  Str tip(const Str& format, const Str& warning = "") const;

  float value, limit;
  int level, reached;
  Str levels;      // all of them in a row, with the present one marked
  float progress;  // towards the next, 0 to 1
  float daysHeld, daysNeeded;
  float changePerDay;
};

}  // namespace Tolvaran
