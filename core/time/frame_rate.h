#pragma once

namespace Tolvaran {

// Frames per second, measured anew every half second.
class KPerformanceMessage {
 public:
  bool UpdateData(float frameSeconds) {  // true when there is a new figure
    ++frames_;
    left_ -= frameSeconds;
    if (left_ > 0) return false;
    fps_ = frames_ / (Window - left_);
    frames_ = 0;
    left_ = Window;
    return true;
  }
  float GetFPS() const { return fps_; }

 private:
  static constexpr float Window = 0.5f;
  int frames_ = 0;
  float left_ = Window, fps_ = 0;
};

}  // namespace Tolvaran
