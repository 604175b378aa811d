#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran::Engine {

// Small pictures that fly apart and fade: dust, sparks, leaves, smoke.
class Particles : public Drawable {
  GAME_CLASS(Particles)
 public:
  HIDDEN Ref<Sprite> sprite;
  float perSecond = 0;  // made all the time; a burst is made by emit()
  float life = 1;       // game seconds
  float spread = 0.2f;  // from the object's place, in cells
  Vec2 speed{0, 1};     // cells in a second
  float scatter = 1;    // added in any direction
  float gravity = 0;
  float turning = 0;  // degrees in a second, either way
  float startSize = 1, endSize = 1;
  Color startColor{1, 1, 1, 1}, endColor{1, 1, 1, 0};
  bool glowing = false;  // adds light instead of covering
  bool paused = false;

  void emit(int count);
  bool empty() const { return all_.empty(); }
  HIDDEN void draw(DrawQueue& queue) override;

 protected:
  void onAnimate() override;

 private:
  struct One {
    Vec2 at, speed;
    float age = 0, angle = 0, turning = 0;
  };
  std::vector<One> all_;
  float due_ = 0;
};

}  // namespace Tolvaran::Engine
