#pragma once
#include "core/math/rect.h"
#include "engine/draw/texture.h"

namespace Tolvaran::Engine {

struct Border {
  float left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const Border&) const = default;
  bool any() const { return left > 0 || top > 0 || right > 0 || bottom > 0; }
};

// A part of a texture. Rectangle and pivot count in pixels from the lowest left corner.
class Sprite : public Object {
 public:
  Sprite(Ref<Texture> texture, Rect rect, Vec2 pivot, float pixelsPerUnit = 100, Border border = {});
  // The whole texture, with the pivot in its centre.
  explicit Sprite(Ref<Texture> texture);

  int id() const { return id_; }
  Texture* texture() const { return texture_; }
  const Rect& rect() const { return rect_; }
  Vec2 pivot() const { return pivot_; }
  float pixelsPerUnit() const { return pixelsPerUnit_; }
  const Border& border() const { return border_; }  // the parts that a nine-part picture does not stretch
  Vec2 size() const { return Vec2{rect_.width, rect_.height} / pixelsPerUnit_; }

  std::string name;

 private:
  int id_;
  Ref<Texture> texture_;
  Rect rect_;
  Vec2 pivot_;
  float pixelsPerUnit_;
  Border border_;
};

}  // namespace Tolvaran::Engine
