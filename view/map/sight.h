#pragma once
// What all pictures ask in each frame: what the player sees, and how time passes.

namespace Tolvaran {

struct Sight {
  static void update();  // once a frame

  // Some of it is on the screen, and its middle not in the fog.
  static bool sees(Vec2 picture, float reach = 0);
  static bool showsEffects() { return effects_; }
  static bool showsFigures() { return figures_; }  // otherwise signs stand for people
  static float gameDelta();                        // seconds of this frame; none while the game is paused
  static float gameTime() { return time_; }        // their sum, which starts again now and then
  static float daylight(bool indoors);             // from 1 on lamps are not seen

 private:
  static inline bool effects_ = true, figures_ = true;
  static inline float time_ = 0;
};

}  // namespace Tolvaran
