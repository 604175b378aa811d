#pragma once
#include "engine/visual/figure_renderer.h"

namespace Tolvaran {

// A crane that crosses the whole map in a straight line. It hangs in the air while the game is paused.
class CraneFlight : public Engine::Component {
  GAME_CLASS(CraneFlight)
 public:
  HIDDEN static void begin(Engine::SceneObject* parent, Vec2 over, float mapSide);  // past this place

 protected:
  void onAnimate() override;

 private:
  Engine::Handle<Engine::FigureRenderer> bird_;
  Vec2 speed_;
  float left_ = 0;  // seconds
};

}  // namespace Tolvaran
