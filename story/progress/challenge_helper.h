#pragma once
#include "core/tasks/task.h"

namespace Tolvaran {

// Explains the goal of a challenge map, and watches whether it is met. The goals are about feng shui: a bed that brings
// good dreams, and four rooms of good luck.
class ChallengeHelper : public Object {
  GAME_CLASS(ChallengeHelper)
 public:
  explicit ChallengeHelper(int flag = 0) : Flag(flag) {}

  int Flag = 0;  // which challenge
  bool IsFinished = false;

  void Enter();
  Task<> ShowMsg();
  HIDDEN Str goal() const;  // in one line
  void Step(float dt);
  void Finished();

 private:
  float settles_ = 3;  // seconds until places and rooms are judged anew after loading
};

}  // namespace Tolvaran
