/*
 * Keeps a small picture of the light over the map, made of the day's colour, cloud shadows, lamps
 * and fog, and lays it over the view. The setters store their values and raise changed_ when
 * something visible differs. draw() paints the picture anew if a setter asked for it or the camera
 * moved, and otherwise queues the kept one. Fog takes a longer way: setFog() smooths it into a
 * texture of cells, drawVeil() turns that into the camera's view of it, and drawLamps() lays this
 * on top.
 */
#include "engine/light/light_map.h"

namespace Tolvaran::Engine {
namespace {

constexpr int reduction = 4;  // pixels of the screen for each one of the light

// A soft round spot.
Texture* glow() {
  // Made at the first call and shared by lamps and clouds. The reference is allocated with new and
  // never deleted, so no destructor runs for it when the program ends.
  static Ref<Texture>& texture = *new Ref<Texture>;
  if (texture) return texture;
  constexpr int side = 64;
  Image image(side, side);
  for (int y = 0; y < side; y++)
    for (int x = 0; x < side; x++) {
      Vec2 p{(float(x) + 0.5f) / (side / 2.f) - 1, (float(y) + 0.5f) / (side / 2.f) - 1};
      // Falls from 1 in the middle to 0 at the rim, and the corners stay clear. The curve below is
      // flat at both ends: halfway out near is 0.5 and alpha 0.25 * 2 = 0.5.
      float near = std::max(0.f, 1 - p.length());
      image.at(x, y) = Color(1, 1, 1, near * near * (3 - 2 * near));
    }
  texture = make<Texture>(std::move(image));
  return texture;
}

bool same(const CameraView& a, const CameraView& b) {
  return a.center == b.center && a.size == b.size && a.width == b.width && a.height == b.height;
}

}  // namespace

void LightMap::setAmbient(Color color) {
  // The old value is kept in, since several setters may run before draw() clears the flag.
  changed_ = changed_ || !(color == ambient_);
  ambient_ = color;
}

void LightMap::setLampShares(float outside, float inside) {
  changed_ = changed_ || outside != outside_ || inside != inside_;
  outside_ = outside;
  inside_ = inside;
}

void LightMap::setLamps(std::vector<Lamp> lamps) {
  // Lamps dropped here don't return when setLampShares() raises a share later, but with the next
  // setLamps(). So set the shares first.
  if (outside_ == 0 && inside_ == 0) lamps.clear();  // none is seen, so nothing is drawn anew when one moves
  changed_ = changed_ || lamps != lamps_;
  lamps_ = std::move(lamps);
}

void LightMap::setClouds(float shade, Vec2 drift) {
  // Without shade the drift isn't seen, so wind alone doesn't cause a new picture.
  changed_ = changed_ || shade != shade_ || (shade > 0 && drift != drift_);
  shade_ = shade;
  drift_ = drift;
}

// Beyond the border the ground goes on for some cells and sinks into the dark.
void LightMap::setFog(std::span<const uint8_t> cells, int size) {
  const int side = size + 2 * apron;
  std::vector<float> raw(size_t(side) * side), once(raw.size());
  for (int y = 0; y < side; y++)
    for (int x = 0; x < side; x++) {
      int cellX = x - apron, cellY = y - apron;
      // Cells outside take the value of the nearest one at the border, so size must be at least 1.
      int inX = std::clamp(cellX, 0, size - 1), inY = std::clamp(cellY, 0, size - 1);
      float away = Vec2{float(cellX - inX), float(cellY - inY)}.length();
      // One cell beyond the border gives 255 * 2 / 6 = 85, and from five cells on it is 255. The
      // three outer rings are thus fully dark, and smoothing, which reaches two cells, leaves the
      // outermost one so.
      float dark = away > 0 ? 255 * std::min((away + 1) / (apron - 1), 1.f) : 0;
      raw[size_t(y) * side + x] = std::max(float(cells[size_t(inY) * size + inX]), dark);
    }
  // Blurs along one axis with weights 1, 4, 6, 4, 1; step is 1 along rows and side along columns.
  // The weights are divided by their sum, so values stay within a byte. A single 255 among zeros
  // ends at 255 * 36 / 256, about 36, after both passes.
  auto smooth = [side](const std::vector<float>& from, std::vector<float>& to, int step) {
    for (int i = 0; i < int(from.size()); i++) {
      int place = step == 1 ? i % side : i / side;
      auto at = [&](int by) { return from[size_t(i + (std::clamp(place + by, 0, side - 1) - place) * step)]; };
      to[size_t(i)] = (6 * at(0) + 4 * (at(-1) + at(1)) + at(-2) + at(2)) / 16;
    }
  };
  smooth(raw, once, 1);
  smooth(once, raw, side);
  if (!fog_ || fog_->width() != side) fog_ = make<Texture>(side, side);
  for (size_t i = 0; i < raw.size(); i++) fog_->image().pixels[i] = {0, 0, 0, uint8_t(std::lround(raw[i]))};
  fog_->apply();
  changed_ = fogChanged_ = true;
}

// One in each square of a grid that drifts
void LightMap::drawClouds(const CameraView& view) {
  static Shader* const plain = Shader::find("Sprite");
  constexpr float apart = 22;
  Rect seen = view.seen();
  auto square = [](float v) { return int(std::floor(v / apart)); };
  Color32 color = Color(0, 0, 0, shade_);
  // The drift is taken off before squares are counted, so a cloud keeps its numbers, and with them
  // its form, while it moves. There is one more square on each side because a cloud strays up to 8
  // units and reaches up to 16 from its centre.
  for (int y = square(seen.y - drift_.y) - 1; y <= square(seen.bottom() - drift_.y) + 1; y++)
    for (int x = square(seen.x - drift_.x) - 1; x <= square(seen.right() - drift_.x) + 1; x++) {
      Vec2 aside{std::sin(float(x * 7 + y * 13)), std::sin(float(x * 11 + y * 5))};
      Vec2 center = view.toPixels() * (Vec2{float(x), float(y)} * apart + aside * 8 + drift_);
      Vec2 r = Vec2{13 + 3 * aside.y, 8 + 2 * aside.x} * view.pixelsPerUnit();
      painter_.quad({plain, glow()}, {{center + Vec2{-r.x, r.y}, {0, 0}, color},
                                      {center + r, {1, 0}, color},
                                      {center + Vec2{r.x, -r.y}, {1, 1}, color},
                                      {center - r, {0, 1}, color}});
    }
}

// The fog as the camera sees it: it stays while lamps flicker and clouds pass.
void LightMap::drawVeil(const CameraView& view) {
  static Shader* const dark = Shader::find("Fog");
  if (!veil_ || veil_->width() != view.width || veil_->height() != view.height)
    veil_ = Texture::target(view.width, view.height);
  Affine toPixels = view.toPixels();
  Rect seen = view.seen();
  auto side = float(fog_->width());
  auto corner = [&](float x, float y) {
    // A texel is one cell, and the map begins after the apron: with 50 cells the side is 64, so
    // place 0 falls on 7 / 64 and place 50 on 57 / 64.
    return Vertex{toPixels * Vec2{x, y}, {(x + apron) / side, (y + apron) / side}};
  };
  painter_.begin(view.width, view.height);
  painter_.quad({dark, fog_}, {corner(seen.x, seen.y), corner(seen.right(), seen.y),
                               corner(seen.right(), seen.bottom()), corner(seen.x, seen.bottom())});
  painter_.finish({veil_, Color{0, 0, 0, 0}});
  fogChanged_ = false;
}

void LightMap::drawLamps(const CameraView& view) {
  static Shader* const plain = Shader::find("Sprite");
  // Adding 1 keeps the size above zero for tiny views; 1920 by 1080 gives 481 by 271.
  int width = view.width / reduction + 1, height = view.height / reduction + 1;
  if (!light_ || light_->width() != width || light_->height() != height) light_ = Texture::target(width, height);
  CameraView small = view;
  small.width = width;
  small.height = height;
  Affine toPixels = small.toPixels();
  // Must come before begin() below, as both pictures use the same painter_. drawnFor_ still holds
  // the view of the last picture here; draw() replaces it afterwards.
  if (fog_ && (fogChanged_ || !same(view, drawnFor_) || !veil_)) drawVeil(small);
  painter_.begin(width, height);
  if (shade_ > 0) drawClouds(small);
  // By day lamps are not seen.
  float dark = std::clamp(1.2f - (ambient_.r + ambient_.g + ambient_.b) / 3 * 1.2f, 0.f, 1.f);
  const float outside = outside_ < 0 ? dark : outside_, inside = inside_ < 0 ? dark : inside_;
  for (const Lamp& lamp : lamps_) {
    Vec2 center = toPixels * lamp.at;
    float radius = lamp.radius * small.pixelsPerUnit();
    if (center.x + radius < 0 || center.y + radius < 0 || center.x - radius > float(width) ||
        center.y - radius > float(height))
      continue;
    // Half of the range, so that lamps can make things brighter than by day.
    float share = lamp.strength * (lamp.indoors ? inside : outside);
    if (share <= 0) continue;
    // Up to 1 the share fades the lamp by alpha; beyond that alpha stays full and the colour
    // grows. Share 0.5 gives 0.43 of the colour with alpha 0.5, share 2 gives 0.86 with alpha 1.
    Color32 color = Color(lamp.color * (0.43f * std::max(share, 1.f))).withAlpha(std::min(share, 1.f));
    constexpr Color32 MostlyAdds{0, 140, 0, 0};  // many lamps together don't outshine the day
    const Color32 blend = lamp.adds ? MostlyAdds : Color32{0, 0, 0, 0};
    painter_.quad({plain, glow()}, {{center + Vec2{-radius, radius}, {0, 0}, color, blend},
                                    {center + Vec2{radius, radius}, {1, 0}, color, blend},
                                    {center + Vec2{radius, -radius}, {1, 1}, color, blend},
                                    {center + Vec2{-radius, -radius}, {0, 1}, color, blend}});
  }
  if (fog_) {
    auto w = float(width), h = float(height);
    painter_.quad({plain, veil_}, {{{0, 0}, {0, 1}}, {{w, 0}, {1, 1}}, {{w, h}, {1, 0}}, {{0, h}, {0, 0}}});
  }
  constexpr float Layers = 128 * reduction * reduction;  // a street of lanterns has hundreds, and the fog lies on top
  painter_.finish({.target = light_, .background = (ambient_ * 0.5f).withAlpha(1), .layers = Layers});
}

void LightMap::draw(DrawQueue& queue) {
  static Shader* const shader = Shader::find("Light");
  const CameraView& view = queue.view();
  if (changed_ || !light_ || !same(view, drawnFor_)) drawLamps(view);
  changed_ = false;
  drawnFor_ = view;
  queue.add({shader, light_}, view.seen(), {SortingLayer::Light});
}

}  // namespace Tolvaran::Engine
