/*
 * Paints an element with its own canvas into a texture and reads that back as an image, which can
 * be saved as a PNG.
 */
#include "uikit/snapshot.h"

#include "engine/draw/device.h"
#include "uikit/component.h"
#include "uikit/look.h"

namespace Tolvaran::UI {

std::optional<Engine::Image> snapshot(Element& element, float pixelsPerUnit) {
  if (!Engine::Device::drawing()) return {};
  // Rounded up to keep the edge: 10.3 units at 2 pixels make 21.
  int width = int(std::ceil(element.get_width() * pixelsPerUnit));
  int height = int(std::ceil(element.get_height() * pixelsPerUnit));
  if (width <= 0 || height <= 0) return {};
  auto target = Engine::Texture::target(width, height);
  Engine::Canvas canvas;
  canvas.begin(width, height);
  Look look;
  // The inverse cancels the element's place in its parent, so it starts at the corner.
  look.place = Engine::Affine::scale(pixelsPerUnit, pixelsPerUnit) * element.toParent().inverse();
  element.paint(canvas, look);
  canvas.finish(target);
  return target->capture();
}

bool saveSnapshot(Element& element, const std::string& file, float pixelsPerUnit) {
  auto image = snapshot(element, pixelsPerUnit);
  return image && Engine::savePng(file, *image);
}

}  // namespace Tolvaran::UI
