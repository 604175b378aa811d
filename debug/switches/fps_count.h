#pragma once
#include <chrono>

#include "engine/scene/component.h"

namespace Tolvaran {

// Measures the frames of 15 seconds for the inspector's tool.
class FpsCount : public Engine::Component {
  GAME_CLASS(FpsCount)
 public:
  HIDDEN static void Start(Engine::SceneObject* go);  // anew, if it was measuring

 protected:
  void onFrame() override;

 private:
  using Clock = std::chrono::steady_clock;
  void restart();
  void GetFrameTime();
  void Stop();

  Clock::time_point t_Last, t_Begin;
  double d_TotalFps = 0;  // of all whole seconds
  int i_FrameCount = 0, i_TotalFrameCount = 0, i_SecondCount = 0;
};

}  // namespace Tolvaran
