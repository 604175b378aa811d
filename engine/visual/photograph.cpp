/*
 * Draws all cameras once with the given one turned to a texture, and reads the picture back.
 */
#include "engine/visual/photograph.h"

#include "core/state/puts_back.h"
#include "engine/draw/device.h"
#include "engine/visual/camera.h"

namespace Tolvaran::Engine {

std::optional<Image> photograph(Camera& camera, int width, int height) {
  if (!Device::drawing() || std::min(width, height) < 1 || std::max(width, height) > largestPhotograph) return {};
  Ref<Texture> film = Texture::target(width, height);
  // Puts the earlier target back at the end of the scope.
  const Meanwhile developing(camera.target, film);
  Camera::drawAll();
  return film->capture();
}

}  // namespace Tolvaran::Engine
