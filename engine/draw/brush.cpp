/*
 * Paints a thick line by visiting the pixels in the box around it and mixing in the paint by their
 * distance from the line.
 */
#include "engine/draw/brush.h"

namespace Tolvaran::Engine {

static float distanceToLine(Vec2 point, Vec2 from, Vec2 to) {
  Vec2 way = to - from, off = point - from;
  float length = way.x * way.x + way.y * way.y;
  // `length` is the squared length. Keeping the part within 0 to 1 makes the ends round, and a
  // line without length becomes a dot.
  float part = length > 0 ? std::clamp((off.x * way.x + off.y * way.y) / length, 0.f, 1.f) : 0;
  return std::hypot(off.x - way.x * part, off.y - way.y * part);
}

static Color32 over(Color paint, float cover, Color below) {
  // Half cover over half alpha gives 0.75, of which the paint has 0.5 / 0.75, two thirds. The
  // cover must be above 0, or this could divide by 0.
  float alpha = cover + below.a * (1 - cover);
  return lerp(below, paint, cover / alpha).withAlpha(alpha);
}

void Brush::stroke(Texture& texture, Vec2 from, Vec2 to) const {
  if (!texture.readable()) return;
  auto within = [](float place, int size) { return int(std::clamp(place, 0.f, float(size))); };
  int left = within(std::min(from.x, to.x) - radius - 1, texture.width());
  int right = within(std::max(from.x, to.x) + radius + 2, texture.width());
  int low = within(std::min(from.y, to.y) - radius - 1, texture.height());
  int high = within(std::max(from.y, to.y) + radius + 2, texture.height());
  const Color paint = color;
  for (int y = low; y < high; ++y)
    for (int x = left; x < right; ++x) {
      // Measured from the pixel's centre: with radius 4 the cover is full up to 3.5, half at 4 and
      // gone at 4.5.
      float inside = radius + 0.5f - distanceToLine({float(x) + 0.5f, float(y) + 0.5f}, from, to);
      float cover = std::clamp(inside, 0.f, 1.f) * paint.a;
      if (cover > 0) texture.setPixel(x, y, over(paint, cover, texture.pixel(x, y)));
    }
  if (left < right && low < high) texture.apply(left, low, right - left, high - low);
}

}  // namespace Tolvaran::Engine
