#pragma once
#include "engine/app/time.h"
#include "engine/scene/component.h"

namespace Tolvaran::Engine {

// Films can't be shown yet: a dark picture stands for them a while, and then the end is told as usual.
class VideoPlayer : public Component {
  GAME_CLASS(VideoPlayer)
 public:
  Str url;
  bool loop = false;
  float speed = 1, volume = 1;
  Action<VideoPlayer*> onEnded;

  void play() { left_ = Seconds; }
  void stop() { left_ = 0; }
  bool playing() const { return left_ > 0; }

 protected:
  void onFrame() override {
    if (left_ <= 0 || (left_ -= Time::realDelta()) > 0) return;
    if (loop) play();
    if (onEnded) onEnded(this);
  }

 private:
  static constexpr float Seconds = 4;
  float left_ = 0;
};

}  // namespace Tolvaran::Engine
