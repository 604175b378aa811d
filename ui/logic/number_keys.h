#pragma once

namespace Tolvaran {

// Control and a number keep what is selected; the number alone returns to it.
class NumberKeys {
 public:
  static constexpr int First = 10, Keeping = 10;  // in replays, among the buttons of the map
  static void use(int number);                    // 10 more: with Control
};

}  // namespace Tolvaran
