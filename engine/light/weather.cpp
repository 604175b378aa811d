/*
 * Draws falling or blown weather without storing its pieces: the place of each follows anew from
 * its number, the time and the wind. set() picks a row of looks and the share of pieces shown,
 * advance() moves the time on, and draw() works out and paints them. boltFrom() shapes a lightning
 * bolt.
 */
#include "engine/light/weather.h"

namespace Tolvaran::Engine {
namespace {

struct Look {
  int count;  // on the whole screen at full strength
  float speed, length, width, sway;
  Color32 color;
};

// Picked by the number of the Kind, so the rows must keep the order of that enum. The first, for
// None, has count 0 and draws nothing.
constexpr Look looks[] = {
    {},
    {700, 900, 17, 1.2f, 0, {196, 214, 235, 110}},
    {600, 70, 0, 3.2f, 14, {250, 252, 255, 215}},
    {350, 620, 0, 3, 0, {225, 236, 248, 220}},
    {900, 260, 9, 1.6f, 22, {216, 178, 112, 90}},
};

// From 0 to 1, always the same for the same numbers.
float scattered(uint32_t i, uint32_t salt) {
  uint32_t h = (i + 1) * 2654435761u ^ salt * 2246822519u;
  h = (h ^ (h >> 15)) * 2246822519u;
  return float((h ^ (h >> 13)) & 0xffffff) / float(0x1000000);
}

// Also works below zero: -5 with size 100 gives 95.
float wrapped(float v, float size) { return v - std::floor(v / size) * size; }

}  // namespace

void Weather::set(Kind kind, float strength) {
  kind_ = kind;
  strength_ = std::clamp(strength, 0.f, 1.f);
}

void Weather::draw(Canvas& canvas, int width, int height) const {
  const Look& look = looks[size_t(kind_)];
  constexpr float margin = 30;
  float w = float(width) + 2 * margin, h = float(height) + 2 * margin;
  // Sand is blown along, everything else falls.
  Vec2 way = kind_ == Kind::Sand ? Vec2{1, 0.12f} : Vec2{wind, 1};
  for (uint32_t i = 0; i < uint32_t(float(look.count) * strength_); i++) {
    float near = 0.6f + 0.4f * scattered(i, 3);  // what is near is larger and faster
    Vec2 gone = way * (look.speed * near * time_);
    float sway = look.sway * std::sin(time_ * 1.3f + float(i));
    // Pieces wrap in a field 30 pixels larger on each side than the screen, so that they jump back
    // out of sight.
    Vec2 at{wrapped(scattered(i, 1) * w + gone.x + sway, w) - margin,
            wrapped(scattered(i, 2) * h + gone.y, h) - margin};
    float size = look.width * near;
    if (look.length > 0) {
      const Vec2 ends[] = {at, at + way * (look.length * near)};
      canvas.line(ends, size, look.color);
    } else {
      canvas.fill({at.x, at.y, size, size}, look.color);
    }
  }
}

std::vector<Vec2> boltFrom(Vec2 start, Vec2 end, float chaos, uint32_t seed) {
  std::vector<Vec2> points{start, end};
  // The sideways push shrinks along with the pieces, so later rounds add finer bends.
  for (float stray = distance(start, end) * chaos; points.size() < 33; stray /= 2) {
    std::vector<Vec2> finer;
    for (size_t i = 0; i + 1 < points.size(); i++) {
      Vec2 along = (points[i + 1] - points[i]).normalized();
      float aside = (scattered(uint32_t(points.size() * 64 + i), seed) - 0.5f) * stray;
      finer.push_back(points[i]);
      finer.push_back(lerp(points[i], points[i + 1], 0.5f) + Vec2{-along.y, along.x} * aside);
    }
    finer.push_back(end);
    points = std::move(finer);
  }
  return points;
}

}  // namespace Tolvaran::Engine
