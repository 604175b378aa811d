/*
 * Keeps the drawn ground in a buffer as large as the view, used as a ring: a map pixel lies at its
 * place modulo the buffer's size, so nothing is copied when the camera moves. update() hashes the
 * shapes, compares them with those of the last update and redraws the area that changed and the
 * strips that came into view. draw() then lays the buffer on the screen in four parts, and does
 * nothing before the first update that could draw.
 */
#include "engine/draw/still_ground.h"

#include "engine/draw/device.h"

namespace Tolvaran::Engine {
namespace {

// The remainder of a negative number is negative: -3 with size 10 gives -3, then 7.
int wrapped(int v, int size) { return (v % size + size) % size; }

struct Hash {
  uint64_t value = 0x9e3779b97f4a7c15ull;
  void add(uint64_t v) {
    value = (value ^ v) * 0xff51afd7ed558ccdull;
    value ^= value >> 32;
  }
};

template <class T>
uint64_t bits(const T& v) {
  // A value shorter than eight bytes leaves the others zero, so equal bytes give equal numbers.
  uint64_t result = 0;
  memcpy(&result, &v, std::min(sizeof v, sizeof result));
  return result;
}

}  // namespace

void StillGround::update(const CameraView& view, std::span<const DrawnShape> shapes) {
  // Returns before seen_ and content_ change, so the next update still compares with what the
  // buffer holds.
  if (!Device::drawing()) return;
  Vec2 corner = view.toPixels().origin;
  int left = int(std::lround(-corner.x)), top = int(std::lround(-corner.y));
  Area before = seen_;
  seen_ = {left, top, left + view.width, top + view.height};

  std::vector<Content> now;
  for (const DrawnShape& shape : shapes) {
    Hash hash;
    hash.add(bits(shape.paint.shader));
    hash.add(shape.paint.texture->revision());
    if (shape.paint.material) hash.add(shape.paint.material->revision());
    // Needs at least one vertex in each shape.
    Vec2 low = shape.vertices[0].at, high = low;
    for (const Vertex& v : shape.vertices) {
      low = {std::min(low.x, v.at.x), std::min(low.y, v.at.y)};
      high = {std::max(high.x, v.at.x), std::max(high.y, v.at.y)};
      // Places on the map, rounded so that they stay the same when the camera moves.
      hash.add(uint64_t(std::lround((v.at.x + float(left)) * 16 + 0.3f)) << 32 ^
               uint64_t(std::lround((v.at.y + float(top)) * 16 + 0.3f)));
      hash.add(bits(v.uv));
      hash.add(bits(v.color));
    }
    // Clamped first, because converting a float beyond the range of int is undefined. The far
    // sides are exclusive: with left at 0, x from 2.3 to 7.6 becomes 2 to 8.
    auto whole = [](float v) { return int(std::floor(std::clamp(v, -1e8f, 1e8f))); };
    now.push_back(
        {hash.value, {whole(low.x) + left, whole(low.y) + top, whole(high.x) + left + 1, whole(high.y) + top + 1}});
  }
  std::sort(now.begin(), now.end());

  // Must be decided before buffer, scale and background are replaced below. Without an overlap of
  // old and new area there is nothing to reuse.
  bool kept = buffer_ && buffer_->width() == view.width && buffer_->height() == view.height &&
              scale_ == view.pixelsPerUnit() && background_ == view.background && !before.common(seen_).empty();
  if (!buffer_ || buffer_->width() != view.width || buffer_->height() != view.height) {
    buffer_ = Texture::target(view.width, view.height);
    buffer_->setFilter(Filter::Nearest);
  }
  scale_ = view.pixelsPerUnit();
  background_ = view.background;
  if (kept) {
    // Needs the old content_, which is replaced at the end. The four strips are what `before` did
    // not cover: when the view moves from 0..100 to 10..110, the left strip, 10..0, is empty and
    // the right one is 100..110.
    redraw(changes(now).common(before), shapes);
    redraw({seen_.left, seen_.top, before.left, seen_.bottom}, shapes);
    redraw({before.right, seen_.top, seen_.right, seen_.bottom}, shapes);
    redraw({seen_.left, seen_.top, seen_.right, before.top}, shapes);
    redraw({seen_.left, before.bottom, seen_.right, seen_.bottom}, shapes);
  } else {
    redraw(seen_, shapes);
  }
  content_ = std::move(now);
}

// The area around everything that has come or gone.
StillGround::Area StillGround::changes(std::vector<Content>& now) {
  std::vector<Content> different;
  // Both lists must be sorted by hash. A shape that moved or changed counts twice, with its old
  // and its new area, so both places are redrawn.
  std::set_symmetric_difference(content_.begin(), content_.end(), now.begin(), now.end(),
                                std::back_inserter(different));
  Area area;
  for (const Content& content : different) area = area.around(content.area.common(seen_));
  return area;
}

void StillGround::redraw(const Area& wanted, std::span<const DrawnShape> shapes) {
  Area area = wanted.common(seen_);
  if (area.empty()) return;
  // An area that goes over the edge of the buffer is drawn in pieces.
  int width = buffer_->width(), height = buffer_->height();
  int x = wrapped(area.left, width), y = wrapped(area.top, height);
  // The map column and row where the buffer starts over: with width 100 and area.left 250, x is 50
  // and edge is 300. An area up to 320 is split there. No area is larger than the buffer, so each
  // direction is split at most once.
  int edge = area.left + width - x, brim = area.top + height - y;
  if (edge < area.right) {
    redraw({area.left, area.top, edge, area.bottom}, shapes);
    return redraw({edge, area.top, area.right, area.bottom}, shapes);
  }
  if (brim < area.bottom) {
    redraw({area.left, area.top, area.right, brim}, shapes);
    return redraw({area.left, brim, area.right, area.bottom}, shapes);
  }

  int pieceWidth = area.right - area.left, pieceHeight = area.bottom - area.top;
  Vec2 corner{float(area.left - seen_.left), float(area.top - seen_.top)};
  float unit = 1 / scale_;
  painter_.begin(pieceWidth, pieceHeight, {{unit, 0}, {0, -unit}, {float(area.left) * unit, -float(area.top) * unit}});
  std::vector<Vertex> moved;
  for (const DrawnShape& shape : shapes) {
    moved.assign(shape.vertices.begin(), shape.vertices.end());
    bool left = true, right = true, above = true, below = true;
    for (Vertex& v : moved) {
      v.at -= corner;
      left = left && v.at.x <= 0;
      above = above && v.at.y <= 0;
      right = right && v.at.x >= float(pieceWidth);
      below = below && v.at.y >= float(pieceHeight);
    }
    // Left out only when all vertices lie beyond the same side; a large shape around the whole
    // piece is still drawn.
    if (!left && !right && !above && !below) painter_.add(shape.paint, moved, shape.triangles);
  }
  // Rows of the buffer count from the bottom, y from the top: height 100, y 30 and a piece 20 high
  // give row 50.
  painter_.finish({buffer_, background_, x, height - y - pieceHeight});
}

void StillGround::draw(Painter& painter) const {
  static Shader* const still = Shader::find("Still");
  if (!buffer_) return;
  auto w = float(buffer_->width()), h = float(buffer_->height());
  // The edge of the buffer lies somewhere on the screen: what is beyond it comes from the other side.
  float right = w - float(wrapped(seen_.left, buffer_->width()));
  // With height 100 and seen_.top at 250, the buffer's first row appears at 50 on the screen. When
  // seen_.top is a multiple of the height, the lower parts have no height.
  float below = h - float(wrapped(seen_.top, buffer_->height()));
  auto part = [&](const Rect& r, float fromLeft, float fromTop) {
    float u0 = fromLeft / w, u1 = (fromLeft + r.width) / w, v0 = 1 - fromTop / h, v1 = 1 - (fromTop + r.height) / h;
    painter.quad({still, buffer_}, {{{r.x, r.y}, {u0, v0}},
                                    {{r.right(), r.y}, {u1, v0}},
                                    {{r.right(), r.bottom()}, {u1, v1}},
                                    {{r.x, r.bottom()}, {u0, v1}}});
  };
  part({0, 0, right, below}, w - right, h - below);
  part({right, 0, w - right, below}, 0, h - below);
  part({0, below, right, h - below}, w - right, 0);
  part({right, below, w - right, h - below}, 0, 0);
}

}  // namespace Tolvaran::Engine
