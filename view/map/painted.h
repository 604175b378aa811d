#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran {

// Lets a function draw on the map, as long as the object is there.
class Painted : public Engine::Drawable {
  GAME_CLASS(Painted)
 public:
  HIDDEN std::function<void(Engine::DrawQueue&)> paint;

  HIDDEN static Engine::SceneObject* by(Engine::SceneObject* parent, std::function<void(Engine::DrawQueue&)> paint) {
    auto object = Engine::SceneObject::create("painted", parent);
    object->add<Painted>()->paint = std::move(paint);
    return object;
  }
  HIDDEN void draw(Engine::DrawQueue& queue) override {
    if (paint) paint(queue);
  }
};

}  // namespace Tolvaran
