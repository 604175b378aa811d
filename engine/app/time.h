#pragma once

namespace Tolvaran::Engine {

// The clocks of the running program. They all move at the start of a frame and stand still until the next one.
class Time {
 public:
  // Game seconds for each real second, 0 or more.
  static float scale() { return scale_; }
  static void setScale(float scale) { scale_ = std::max(scale, 0.f); }
  // Game seconds of a fixed step. A new length counts from the next step on.
  static float fixedStep() { return fixedStep_; }
  static void setFixedStep(float seconds) { fixedStep_ = std::max(seconds, 0.001f); }

  // Length of this frame in game seconds; inside a fixed step, that of the step.
  static float delta() { return inFixedStep_ ? fixedStep_ : delta_; }
  static float realDelta() { return realDelta_; }
  // The same for what has to be read: the frame that builds a window can take longer than it is to be seen.
  static float readingDelta() { return std::min(realDelta_, 0.07f); }
  static double real() { return real_; }  // seconds since the start
  static double game() { return game_; }  // the same with the time scale
  static double sinceSceneLoad() { return real_ - sceneLoad_; }
  static int64_t frame() { return frame_; }
  static bool inFixedStep() { return inFixedStep_; }

  // For the frame loop.
  static void beginFrame(double realSeconds);
  static bool beginFixedStep();  // false when no step is due in this frame
  static void endFixedStep() { inFixedStep_ = false; }
  static void sceneLoaded() { sceneLoad_ = real_; }
  static void reset();

  static constexpr double LongestFrame = 0.25;  // a longer stop is no time that has to be caught up

 private:
  static inline float scale_ = 1, fixedStep_ = 1 / 15.f, delta_ = 0, realDelta_ = 0;
  static inline double real_ = 0, game_ = 0, sceneLoad_ = 0;
  static inline double owed_ = 0;  // game seconds not yet covered by fixed steps
  static inline int64_t frame_ = 0;
  static inline bool inFixedStep_ = false;
};

}  // namespace Tolvaran::Engine
