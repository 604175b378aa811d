#pragma once

namespace Tolvaran {

// An entry of a rule that is drawn the more often the heavier it is.
class Weighted : public Object {
  GAME_CLASS(Weighted)
 public:
  XML("@Weight") int Weight = 0;
};

}  // namespace Tolvaran
