/*
 * Turns pictures, rectangles, lines and polygons into triangles for the painter. They all end in
 * shape(), which places the corners, applies alpha, grey and light, cuts the shape to the
 * innermost clip and passes it on. begin() has to come first in a picture, as it sets the clip
 * that the others lie in. Working buffers are static and used again by each shape, so drawing must
 * stay on one thread.
 */
#include "engine/draw/canvas.h"

namespace Tolvaran::Engine {
namespace {

// Rectangles that don't meet give a size of 0, not a negative one.
Rect common(const Rect& a, const Rect& b) {
  float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.f, std::min(a.right(), b.right()) - x), std::max(0.f, std::min(a.bottom(), b.bottom()) - y)};
}

// Colors are taken from one end without mixing, since shape() gives all corners the same.
Vertex between(const Vertex& a, const Vertex& b, float t) {
  return {lerp(a.at, b.at, t), lerp(a.uv, b.uv, t), a.color, a.extra};
}

// Cuts off what lies beyond one side. `depth` tells how far inside a point is.
template <class Depth>
void cut(std::vector<Vertex>& shape, std::vector<Vertex>& result, Depth depth) {
  result.clear();
  for (size_t i = 0; i < shape.size(); i++) {
    const Vertex &a = shape[i], &b = shape[(i + 1) % shape.size()];
    float da = depth(a.at), db = depth(b.at);
    if (da >= 0) result.push_back(a);
    // The edge crosses the side here. With depths 2 and -6 the new point lies at 2 / 8, a quarter
    // of the way. The signs differ, so the divisor can't be 0.
    if ((da < 0) != (db < 0)) result.push_back(between(a, b, da / (da - db)));
  }
  // The result becomes the shape for the next cut, and the old one lends its memory to it.
  shape.swap(result);
}

void cutTo(const Rect& clip, std::vector<Vertex>& shape) {
  static std::vector<Vertex> spare;
  cut(shape, spare, [&](Vec2 p) { return p.x - clip.x; });
  cut(shape, spare, [&](Vec2 p) { return clip.right() - p.x; });
  cut(shape, spare, [&](Vec2 p) { return p.y - clip.y; });
  cut(shape, spare, [&](Vec2 p) { return clip.bottom() - p.y; });
}

Paint plain(Texture* texture) {
  // Looked up once, at the first use.
  static Shader* const shader = Shader::find("Sprite");
  return {shader, texture};
}

}  // namespace

void Canvas::begin(int width, int height) {
  painter_.begin(width, height);
  clips_.assign(1, {0, 0, float(width), float(height)});
  place_ = {};
  alpha_ = 1;
  grey_ = light_ = false;
}

// A clip can only narrow the one around it, never reach beyond it.
void Canvas::pushClip(const Rect& pixels) { clips_.push_back(common(clips_.back(), pixels)); }

void Canvas::pushClip(const Rect& box, const Affine& toPixels) {
  // Only a corner and a size are carried over, so the placement must not turn or mirror the box.
  const Vec2 corner = toPixels * Vec2{box.x, box.y}, size = toPixels.direction({box.width, box.height});
  pushClip({corner.x, corner.y, size.x, size.y});
}

void Canvas::popClip() {
  // The clip of the whole picture stays, because shape() relies on there being one.
  if (clips_.size() > 1) clips_.pop_back();
}

void Canvas::shape(const Paint& paint, std::span<const Corner> convex, Color32 color, Color32 extra) {
  static std::vector<Vertex> vertices;
  static std::vector<uint32_t> triangles;
  // Alpha 200 at a canvas alpha of 0.5 becomes 100. What ends at 0 can't be seen and is left out
  // before any work.
  color.a = uint8_t(std::lround(float(color.a) * std::clamp(alpha_, 0.f, 1.f)));
  if (color.a == 0) return;

  // Grey and light have no place in the color, so they reach the shader through channels of
  // `extra`.
  if (grey_) extra.r = 255;
  if (light_) extra.g = 255;
  const Rect& clip = clips_.back();
  vertices.clear();
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (const Corner& c : convex) {
    Vec2 p = place_ * c.at;
    low = {std::min(low.x, p.x), std::min(low.y, p.y)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    vertices.push_back({p, c.uv, color, extra});
  }
  // A shape that only touches the clip from outside has nothing to show.
  if (high.x <= clip.x || high.y <= clip.y || low.x >= clip.right() || low.y >= clip.bottom()) return;
  // Cutting is the slower part, so shapes that lie wholly inside skip it.
  if (low.x < clip.x || low.y < clip.y || high.x > clip.right() || high.y > clip.bottom()) cutTo(clip, vertices);

  triangles.clear();
  // A fan around the first corner: five corners give 0 1 2, 0 2 3 and 0 3 4. This holds only for
  // convex shapes, and cutting to a rectangle keeps them convex.
  for (uint32_t i = 2; i < vertices.size(); i++) triangles.insert(triangles.end(), {0, i - 1, i});
  painter_.add(paint, vertices, triangles);
}

void Canvas::fill(const Rect& r, Color32 color) {
  Vec2 uv{0.5f, 0.5f};
  const Corner corners[] = {
      {{r.x, r.y}, uv}, {{r.right(), r.y}, uv}, {{r.right(), r.bottom()}, uv}, {{r.x, r.bottom()}, uv}};
  shape(plain(Texture::white()), corners, color);
}

void Canvas::outline(const Rect& r, float width, Color32 color) {
  // The sides fill only the height between top and bottom, so no corner is painted twice, which
  // would show with a half transparent color. A height of 10 and a width of 2 leave 6.
  float inner = std::max(0.f, r.height - 2 * width);
  fill({r.x, r.y, r.width, width}, color);
  fill({r.x, r.bottom() - width, r.width, width}, color);
  fill({r.x, r.y + width, width, inner}, color);
  fill({r.right() - width, r.y + width, width, inner}, color);
}

void Canvas::polygon(std::span<const Vec2> convex, Color32 color) {
  std::vector<Corner> corners;
  for (Vec2 p : convex) corners.push_back({p, {0.5f, 0.5f}});
  if (corners.size() > 2) shape(plain(Texture::white()), corners, color);
}

void Canvas::line(std::span<const Vec2> points, float width, Color32 color) {
  for (size_t i = 1; i < points.size(); i++) {
    // `side` is half the width at a right angle to the line: from (0, 0) to (10, 0) with width 4
    // it is (0, 2).
    Vec2 along = (points[i] - points[i - 1]).normalized() * (width / 2), side{-along.y, along.x};
    const Vec2 corners[] = {points[i - 1] + side, points[i] + side, points[i] - side, points[i - 1] - side};
    polygon(corners, color);
  }
}

// `source` counts in pixels of the texture from its lower left corner.
std::array<Canvas::Corner, 4> Canvas::corners(const Texture& texture, const Rect& r, const Rect& source) {
  float w = float(texture.width()), h = float(texture.height());
  // Rows of a texture count upwards but y on the canvas runs down, so the upper corners take
  // `high`.
  float left = source.x / w, right = source.right() / w, low = source.y / h, high = source.bottom() / h;
  return {Corner{{r.x, r.y}, {left, high}},
          {{r.right(), r.y}, {right, high}},
          {{r.right(), r.bottom()}, {right, low}},
          {{r.x, r.bottom()}, {left, low}}};
}

void Canvas::dyed(const Sprite& sprite, Texture* mask, Color32 color, const Rect& rect) {
  // Both grey and the dye need `extra`, so a grey picture is drawn without its dye.
  if (!mask || grey_) return picture(sprite, rect);
  // Never destroyed, so that no material is released while the program's static objects are taken
  // down.
  static auto& materials = *new std::unordered_map<int, Ref<Material>>;  // by mask
  Ref<Material>& material = materials[mask->id()];
  if (!material) {
    material = make<Material>("Dyed");
    material->setTexture(propertyId("_Mask"), mask);
  }
  Texture* texture = sprite.texture();
  // The tint is white to leave the picture's own colors alone; the dye travels in `extra`.
  shape({material->shader(), texture, material}, corners(*texture, rect, sprite.rect()), {255, 255, 255, 255}, color);
}

void Canvas::picture(const Sprite& sprite, const Rect& rect, Color32 tint, Flip flip, Reveal reveal, float amount) {
  Rect r = rect, source = sprite.rect();
  amount = std::clamp(amount, 0.f, 1.f);
  // Reveal::All doesn't depend on the amount.
  if (amount == 0 && reveal != Reveal::All) return;
  if (reveal == Reveal::FromLeft) {
    r.width *= amount;
    source.width *= amount;
  } else if (reveal == Reveal::FromBottom) {
    // A quarter of a height of 100 moves the top down by 75 and leaves 25. The source needs no
    // move, as it counts from below.
    r.y += r.height * (1 - amount);
    r.height *= amount;
    source.height *= amount;
  }
  // With a negative width, right() gives the old left edge, and corners() swaps the two sides by
  // itself.
  if (flip.x) source = {source.right(), source.y, -source.width, source.height};
  if (flip.y) source = {source.x, source.bottom(), source.width, -source.height};
  if (reveal != Reveal::Clockwise || amount == 1)
    return shape(plain(sprite.texture()), corners(*sprite.texture(), r, source), tint);

  // A clockwise reveal: one triangle for each piece of the edge that the clock hand has passed, starting at the top.
  static constexpr float turns[] = {0, 0.125f, 0.375f, 0.625f, 0.875f, 1};
  // The points where the edge bends, one for each entry of `turns`, with y down. The top middle is
  // there twice, as start and end.
  static constexpr Vec2 edge[] = {{0.5f, 0}, {1, 0}, {1, 1}, {0, 1}, {0, 0}, {0.5f, 0}};
  Texture* texture = sprite.texture();
  auto corner = [&](Vec2 p) {
    Vec2 uv{(source.x + p.x * source.width) / float(texture->width()),
            (source.y + (1 - p.y) * source.height) / float(texture->height())};
    return Corner{{r.x + p.x * r.width, r.y + p.y * r.height}, uv};
  };
  for (int i = 0; i < 5 && turns[i] < amount; i++) {
    Vec2 end = edge[i + 1];
    if (amount < turns[i + 1]) {
      float angle = amount * 6.2831853f;
      Vec2 hand{std::sin(angle), -std::cos(angle)};
      // Stretches the hand until it meets the edge of the unit square: at a quarter turn it is (1,
      // 0) and ends at (1, 0.5).
      end = Vec2{0.5f, 0.5f} + hand * (0.5f / std::max(std::fabs(hand.x), std::fabs(hand.y)));
    }
    const Corner triangle[] = {corner({0.5f, 0.5f}), corner(edge[i]), corner(end)};
    shape(plain(texture), triangle, tint);
  }
}

// The corners keep their shape while the edges and the middle stretch. Borders of 20 and 20 in a
// width of 30 bring the scale down to 0.75 at most, so they just meet.
void Canvas::ninePart(const Sprite& sprite, const Rect& rect, Color32 tint, float scale) {
  const Border& b = sprite.border();
  if (!b.any()) return picture(sprite, rect, tint);
  // A small rectangle gets smaller borders.
  scale =
      std::min({scale, rect.width / std::max(b.left + b.right, 1.f), rect.height / std::max(b.top + b.bottom, 1.f)});
  Texture* texture = sprite.texture();
  const Rect& s = sprite.rect();
  const float x[] = {rect.x, rect.x + b.left * scale, rect.right() - b.right * scale, rect.right()};
  const float y[] = {rect.y, rect.y + b.top * scale, rect.bottom() - b.bottom * scale, rect.bottom()};
  const float u[] = {s.x, s.x + b.left, s.right() - b.right, s.right()};
  // Runs from the top of the source down to match y, which is why `from` below starts at the next
  // entry.
  const float v[] = {s.bottom(), s.bottom() - b.top, s.y + b.bottom, s.y};
  // All parts come from the same reduced texture, or their lines would not meet.
  Paint paint = plain(texture);
  // The product is the number of screen pixels for one of the texture; at 0.5 the level is chosen
  // for 2 texture pixels on each screen pixel.
  if (texture->filter() == Filter::Reduced) paint.level = texture->levelFor(1 / (scale * place_.x.length()));
  for (int row = 0; row < 3; row++)
    for (int column = 0; column < 3; column++) {
      Rect to{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      Rect from{u[column], v[row + 1], u[column + 1] - u[column], v[row] - v[row + 1]};
      // Parts without a border, or a middle that the borders have used up, have no size.
      if (to.width > 0 && to.height > 0) shape(paint, corners(*texture, to, from), tint);
    }
}

}  // namespace Tolvaran::Engine
