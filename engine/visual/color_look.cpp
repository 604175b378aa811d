/*
 * Colours the seen part of the map with up to two rectangles, tint first and haze over it.
 */
#include "engine/visual/color_look.h"

namespace Tolvaran::Engine {

void ColorLook::draw(DrawQueue& queue) {
  static Shader* const doubledProduct = Shader::find("Light");
  static Shader* const plain = Shader::find("Sprite");
  const Rect seen = queue.view().seen();
  if (tint != Color(1, 1, 1, 1)) {
    // Halved as the shader doubles the product: 1.5 is kept as 0.75, and 2 still fits as 1.
    Color32 half = Color(tint * 0.5f).withAlpha(1);
    if (!factor_ || factor_->pixel(0, 0) != half) factor_ = make<Texture>(1, 1, half);
    queue.add({doubledProduct, factor_}, seen, {SortingLayer::Light, 1});
  }
  if (haze.a > 0) queue.add({plain, Texture::white()}, seen, {SortingLayer::Light, 2}, haze);
}

}  // namespace Tolvaran::Engine
#include "engine/visual/color_look.inc"
