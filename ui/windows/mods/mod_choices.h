#pragma once
#include "mods/mod_data.h"

namespace Tolvaran {

// Which mods the player wants, and in what order. The game learns of it only by store().
class ModChoices {
 public:
  struct Choice {
    Ref<ModData> mod;
    bool on;
    bool operator==(const Choice&) const = default;
  };
  // A mod that another one needs
  struct Parent : ModEntry {
    int row = -1;  // -1: it isn't installed
    bool on = false;
  };

  // One that the player has just switched on, and that stays off for want of another
  struct Refusal {
    int row;
    Parent lacks;
  };

  std::vector<Choice> rows;  // the first loads first

  void read();
  bool differ() const;  // from what the game knows
  // Whether one was switched, so that the game has to read its settings anew. A new order alone waits for that.
  bool store();
  std::vector<Refusal> refusals() const;  // what store() will switch off again
  std::vector<Parent> parentsOf(int row) const;
  bool parentsAreFine(int row) const;  // all are on and load before it
  // Names, each after a line break
  Str parentsBelow(int row) const;
  Str childrenOf(int row) const;
};

}  // namespace Tolvaran
