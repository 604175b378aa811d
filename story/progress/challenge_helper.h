#pragma once

namespace Tolvaran {

// Watches whether the goal of the running challenge is met.
class ChallengeHelper : public Object {
  GAME_CLASS(ChallengeHelper)
 public:
  int Flag = 0;  // which challenge
  bool IsFinished = false;
};

}  // namespace Tolvaran
