#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran {

// The small city that turns and grows over a god while he founds his own.
class GodCityBuildMiniHelper : public Engine::Drawable {
  GAME_CLASS(GodCityBuildMiniHelper)
 public:
  void SetCellCount(int count);  // it only grows
  HIDDEN void draw(Engine::DrawQueue& queue) override;

 protected:
  void onAnimate() override;

 private:
  std::vector<float> addedAt_;  // of each cell
  float clock_ = 0;
};

}  // namespace Tolvaran
