/*
 * Converts points between the world and a camera's picture, and draws the cameras in their order.
 * The conversions share one rule: size is half the height seen, and the width follows from the
 * picture's proportions. For each camera the world is drawn first and the canvas with labels after
 * it.
 */
#include "engine/visual/camera.h"

#include "engine/app/guarded.h"
#include "engine/draw/device.h"
#include "engine/visual/text_label.h"

namespace Tolvaran::Engine {

int Camera::pixelWidth() const { return target ? target->width() : Device::width(); }
int Camera::pixelHeight() const { return target ? target->height() : Device::height(); }

// A script may have set any size.
static float sizeSeenBy(const Camera& camera) {
  constexpr float Nearest = 0.01f, Furthest = 1000;
  // Written so that NaN fails the comparison as well and becomes Nearest.
  return camera.size > Nearest ? std::min(camera.size, Furthest) : Nearest;
}

CameraView Camera::view() const {
  return {object()->position().xy(), sizeSeenBy(*this), pixelWidth(), pixelHeight(), background, clears};
}

// A destroyed camera counts as standing at the origin.
static Vec3 placeOf(const Camera& camera) { return camera.object() ? camera.object()->position() : Vec3(); }

// The picture runs from 0 to 1 with the camera at 0.5: with size 5, a point 5 above the camera
// gives 5 / 5 / 2 + 0.5 = 1. z is the distance from the camera.
Vec3 Camera::worldToViewport(Vec3 point) const {
  Vec3 camera = placeOf(*this);
  const float seen = sizeSeenBy(*this), halfWidth = seen * pixelWidth() / pixelHeight();
  return {(point.x - camera.x) / halfWidth / 2 + 0.5f, (point.y - camera.y) / seen / 2 + 0.5f, point.z - camera.z};
}

Vec3 Camera::worldToScreen(Vec3 point) const {
  Vec3 part = worldToViewport(point);
  return {part.x * pixelWidth(), part.y * pixelHeight(), part.z};
}

// Undoes worldToViewport() for x and y; z is 0 whatever the camera's depth.
Vec3 Camera::viewportToWorld(Vec2 point) const {
  Vec3 camera = placeOf(*this);
  const float seen = sizeSeenBy(*this), halfWidth = seen * pixelWidth() / pixelHeight();
  return {camera.x + (point.x * 2 - 1) * halfWidth, camera.y + (point.y * 2 - 1) * seen, 0};
}

Vec3 Camera::screenToWorld(Vec2 point) const {
  return viewportToWorld({point.x / pixelWidth(), point.y / pixelHeight()});
}

// The lowest order among cameras without a target; of equals, the one listed first.
Camera* Camera::main() {
  Camera* first = nullptr;
  for (auto camera : all_)
    if (!camera->target && (!first || camera->order < first->order)) first = camera;
  return first;
}

static void clearScreen() {
  Painter nothing;
  nothing.begin(Device::width(), Device::height());
  nothing.finish({.background = Color(0, 0, 0)});
}

void Camera::drawAll() {
  if (!Device::drawing()) return;
  // Scripts can copy them, and each draws the whole map. The newest still stand at the end.
  constexpr size_t Most = 8;
  if (all_.size() > Most) {
    warnOnce("There are so many cameras that the newest don't draw");
    all_.resize(Most);
  }
  std::stable_sort(all_.begin(), all_.end(), [](auto a, auto b) { return a->order < b->order; });
  // Without a main camera none draws to the screen, so it is painted black here.
  if (!main()) clearScreen();
  // A copy, as what runs while drawing may change the list.
  for (auto camera : std::vector(all_)) guarded("camera", [&] { camera->draw(); });
}

void Camera::draw() {
  // Shared by the cameras and begun anew for each, so one draw must end before the next begins.
  static DrawQueue queue;
  queue.begin(view());
  for (auto drawable : Drawable::all())
    if (drawable->visible && layerMask & (1 << drawable->object()->layer)) drawable->draw(queue);
  queue.finish(target);

  static Canvas canvas;
  canvas.begin(pixelWidth(), pixelHeight());
  // Labels appear in the main camera alone, and afterDrawing can still paint over them.
  if (this == main()) TextLabel::drawAll(canvas, *this);
  if (afterDrawing) afterDrawing(canvas);
  canvas.finish(target);
}

}  // namespace Tolvaran::Engine
#include "engine/visual/camera.inc"
