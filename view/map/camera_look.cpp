/*
 * Sends what the map's camera sees into a texture and shows it through a second camera, with a
 * material that shifts the colours. watch() sets up that camera and fills the material from a row
 * of the table. onLateFrame() keeps the texture as large as the device and both cameras at one
 * size, and draw() queues the texture over the whole view. onDestroy() takes the texture away from
 * the map's camera again.
 */
#include "view/map/camera_look.h"

#include "engine/draw/device.h"

namespace Tolvaran {

using namespace Engine;

namespace {

struct Look {
  float saturation, contrast;
  Color dark, light;  // what becomes of black and of white
};

constexpr Look Looks[] = {
    {0.15f, 1.05f, {0.12f, 0.07f, 0.02f}, {1.1f, 0.96f, 0.74f}},  // an old picture
    {0.6f, 1.3f, {0.08f, 0.04f, 0.1f}, {1.08f, 1.04f, 0.9f}},     // remembered
    {0.35f, 1.2f, {0, 0.04f, 0.07f}, {0.66f, 0.92f, 0.92f}},      // the underworld
    {0, 1.5f, {0.06f, 0.06f, 0.07f}, {1.25f, 1.24f, 1.18f}},      // ink
    {1.1f, 1.05f, {0.14f, 0.06f, 0}, {1.25f, 1.02f, 0.68f}},      // the world of men
    {1.1f, 1.1f, {0.14f, 0.02f, 0.04f}, {1.2f, 0.92f, 0.88f}},    // red dust
    {0.7f, 0.8f, {0.2f, 0.22f, 0.28f}, {1.12f, 1.14f, 1.2f}},     // mist
    {0.4f, 0.9f, {0.2f, 0.14f, 0.07f}, {1.25f, 1.12f, 0.84f}},    // a scroll
    {0.95f, 1, {0.12f, 0.06f, 0.06f}, {1.22f, 1.1f, 0.94f}},      // sunrise
    {1.3f, 1.08f, {0, 0.04f, 0.02f}, {1.1f, 1.14f, 0.98f}},       // summer
    {1.55f, 1.1f, {0.08f, 0, 0.14f}, {1.1f, 1.04f, 1.14f}},       // wonder
};

}  // namespace

void CameraLook::watch(Camera* map, int index) {
  map_ = map;
  object()->layer = Layer;
  if (!screen_) screen_ = object()->add<Camera>();
  screen_->layerMask = 1 << Layer;
  // One later than the map's camera, so that the texture is filled before it is shown.
  screen_->order = map->order + 1;
  // Counts from 1 and is held within the table: 3 takes the third row, 0 the first, 99 the last.
  const Look& look = Looks[std::clamp(index, 1, int(std::size(Looks))) - 1];
  setMaterial(make<Material>("Look"));
  sharedMaterial()->setNumber(propertyId("_Saturation"), look.saturation);
  sharedMaterial()->setNumber(propertyId("_Contrast"), look.contrast);
  sharedMaterial()->setColor(propertyId("_Dark"), look.dark);
  sharedMaterial()->setColor(propertyId("_Light"), look.light);
  // Makes the texture at once, as draw() shows nothing without one.
  onLateFrame();
}

void CameraLook::onLateFrame() {
  if (!map_ || !Device::drawing()) return;
  screen_->size = map_->size;
  // A target of another size is replaced, so a resized window does not stretch the old picture.
  if (!map_->target || map_->target->width() != Device::width() || map_->target->height() != Device::height())
    map_->target = Texture::target(Device::width(), Device::height());
}

void CameraLook::onDestroy() {
  if (map_) map_->target = nullptr;
}

void CameraLook::draw(DrawQueue& queue) {
  if (map_ && map_->target)
    queue.add({sharedMaterial()->shader(), map_->target, sharedMaterial()}, queue.view().seen(), drawOrder());
}

}  // namespace Tolvaran

#include "view/map/camera_look.inc"
