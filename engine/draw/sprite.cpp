/*
 * Constructs sprites, each with an id from nextIdentity().
 */
#include "engine/draw/sprite.h"

#include "engine/draw/identity.h"

namespace Tolvaran::Engine {

Sprite::Sprite(Ref<Texture> texture, Rect rect, Vec2 pivot, float pixelsPerUnit, Border border)
    : id_(nextIdentity()),
      texture_(std::move(texture)),
      rect_(rect),
      pivot_(pivot),
      pixelsPerUnit_(pixelsPerUnit),
      border_(border) {}

// The texture must not be null. It is copied, not moved, because the other arguments still read
// its size.
Sprite::Sprite(Ref<Texture> texture)
    : Sprite(texture, Rect{0, 0, float(texture->width()), float(texture->height())},
             Vec2{texture->width() / 2.f, texture->height() / 2.f}) {}

}  // namespace Tolvaran::Engine
