/*
 * Advances the figure, moves the objects fixed to its points along with it, and draws it.
 */
#include "engine/visual/figure_renderer.h"

#include "engine/app/time.h"
#include "engine/scene/copied_objects.h"

namespace Tolvaran::Engine {

SceneObject* FigureRenderer::point(const Str& name) {
  // Handles whose object is gone are passed over, so a lost point is made anew.
  for (auto& point : points_)
    if (point && point->name == name) return point;
  return points_.emplace_back(SceneObject::create(name, object()));
}

void FigureRenderer::onAnimate() {
  figure.advance(Time::delta());
  if (points_.empty()) return;
  Vec3 place = object()->position();
  // The points read below become world positions, so the figure is put in its place first.
  figure.stand(place.xy(), lift);
  for (auto& point : points_) {
    if (!point) continue;
    Vec2 at = figure.point(point->name);
    point->setPosition({at.x, at.y, place.z});
  }
}

void FigureRenderer::onCopy(const CopiedObjects& copies) {
  // Without this the copy would go on moving the original's objects.
  for (auto& point : points_) point = copies(point.get());
}

void FigureRenderer::draw(DrawQueue& queue) { figure.draw(queue, object()->position().xy(), drawOrder(), lift); }

}  // namespace Tolvaran::Engine
#include "engine/visual/figure_renderer.inc"
