/*
 * Queues the sprite with its object's place and the shared material, or nothing without a sprite.
 */
#include "engine/visual/sprite_renderer.h"

namespace Tolvaran::Engine {

void SpriteRenderer::draw(DrawQueue& queue) {
  if (sprite) queue.add({sprite, place(), drawOrder(), color, extra, flipX, flipY, sharedMaterial()});
}

}  // namespace Tolvaran::Engine
#include "engine/visual/sprite_renderer.inc"
