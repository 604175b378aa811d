#include "engine/visual/photograph.h"

#include "engine/draw/device.h"
#include "engine/visual/camera.h"

namespace Tolvaran::Engine {

std::optional<Image> photograph(Camera& camera, int width, int height) {
  if (!Device::drawing() || std::min(width, height) < 1 || std::max(width, height) > largestPhotograph) return {};
  Ref<Texture> film = Texture::target(width, height);
  Ref<Texture> usual = std::exchange(camera.target, film);
  Camera::drawAll();
  camera.target = usual;
  return film->capture();
}

}  // namespace Tolvaran::Engine
