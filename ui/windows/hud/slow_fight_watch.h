#pragma once

namespace Tolvaran {

// Offers to draw less, once on each fight map, when its fight runs slowly for some seconds.
class SlowFightWatch {
 public:
  void step(float realSeconds);  // in each frame

 private:
  static constexpr float AvgFpsDuration = 3, FpsThreshold = 10;
  static inline bool dontRemindAgainAllTime = false;

  bool dnotRemindAgain = false;
  int frames_ = 0;
  float seconds_ = 0;
};

}  // namespace Tolvaran
