#pragma once
#include "save/save_head.h"

namespace Tolvaran {

// What the head of a save means to the player.
struct SaveSummary {
  enum class Condition { Fine, TooOld, Newer, OtherMods, Broken, Ended, OtherPlayer };

  Condition condition = Condition::Fine;
  bool isMarked = false;  // in the list, as something to look at before it is loaded
  Str title;              // its name with marks
  Str notes;              // time, and what is amiss

  explicit SaveSummary(const SaveHead& head);
  // Captions, still to be translated, with their values
  static std::vector<std::pair<const char*, Str>> factsOf(const SaveHead& head);
  static Str dateOf(const SaveHead& head);  // in the game
};

}  // namespace Tolvaran
