#pragma once
#include "engine/figures/figure.h"
#include "engine/visual/drawable.h"

namespace Tolvaran::Engine {

// Shows a person or an animal with its feet at the object's place.
class FigureRenderer : public Drawable {
  GAME_CLASS(FigureRenderer)
 public:
  HIDDEN Figure figure = Figure::person({});
  float lift = 0;  // above the ground, where the shadow stays

  // An object that stays at a named point of the figure, "Bip001 Head" or "Bip001 Prop1". Others hang below it.
  SceneObject* point(const Str& name);

  HIDDEN void draw(DrawQueue& queue) override;

 protected:
  void onAnimate() override;
  void onCopy(const CopiedObjects& copies) override;

 private:
  std::vector<Handle<SceneObject>> points_;
};

}  // namespace Tolvaran::Engine
