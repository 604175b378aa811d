#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran {

// A branched stroke of lightning that flickers and dies within half a second.
class LightningBolt : public Engine::Drawable {
  GAME_CLASS(LightningBolt)
 public:
  HIDDEN static void strike(Engine::SceneObject* parent, Vec2 from, Vec2 to, float complexity);
  HIDDEN void draw(Engine::DrawQueue& queue) override;

 protected:
  void onAnimate() override;

 private:
  struct Branch {
    std::vector<Vec2> way;
    float width;
  };
  std::vector<Branch> branches_;
  float age_ = 0;
};

}  // namespace Tolvaran
