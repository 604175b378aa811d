/*
 * Draws a square plate with round corners, a dark rim and a character in the middle. The ground is
 * drawn first and the letter from the glyph cache is laid over it; without a glyph or its page,
 * the bare plate is returned.
 */
#include "engine/draw/plate.h"

#include "engine/text/glyph_cache.h"
#include "engine/text/text_run.h"

namespace Tolvaran::Engine {
namespace {

constexpr int side = 64;
constexpr Color32 colors[] = {{122, 58, 48}, {61, 95, 114},  {71, 102, 74}, {138, 106, 52},
                              {92, 72, 118}, {48, 104, 104}, {120, 82, 60}, {84, 88, 96}};

Color32 over(Color32 below, Color32 above, int alpha) {
  auto mix = [&](int a, int b) { return uint8_t((a * (255 - alpha) + b * alpha) / 255); };
  return {mix(below.r, above.r), mix(below.g, above.g), mix(below.b, above.b), below.a};
}

}  // namespace

Image drawPlate(std::string_view character) {
  Image image(side, side);
  // The bytes alone choose the colour, so a character always gets the same one: "A" is 65, and 65
  // % 8 = 1 takes the second.
  uint32_t mixed = 0;
  for (char c : character) mixed = mixed * 31 + uint8_t(c);
  Color32 ground = colors[mixed % std::size(colors)];

  constexpr float round = 12, half = side / 2.f;
  for (int y = 0; y < side; y++)
    for (int x = 0; x < side; x++) {
      // How far the pixel reaches into the corner zone, 0 in the middle. Halfway up, x = 0 gives
      // 12.5 and inside = -0.5, which stays clear; x = 1 and 2 become the rim, and from x = 3 the
      // ground begins.
      Vec2 corner{std::max(std::fabs(float(x) + 0.5f - half) - half + round + 1, 0.f),
                  std::max(std::fabs(float(y) + 0.5f - half) - half + round + 1, 0.f)};
      float inside = round - corner.length();
      if (inside <= -0.5f) continue;
      // Row 0 is the lowest, so the ground gets lighter towards the top.
      Color32 color = inside < 2.5f ? over(ground, {0, 0, 0}, 110) : over(ground, {255, 255, 255}, y * 40 / side);
      color.a = uint8_t(255 * std::min(inside + 0.5f, 1.f));
      image.at(x, y) = color;
    }

  TextRun run(character, {.size = 38, .bold = true});
  if (run.glyphs().empty()) return image;
  const TextRun::Glyph& glyph = run.glyphs()[0];
  const GlyphCache::Picture& letter = GlyphCache::get(*glyph.face, glyph.number, {38});
  if (!letter.page) return image;
  int left = (side - letter.width) / 2, low = (side - letter.height) / 2;
  // Cuts off what is larger than the plate: a letter 70 high has low = -3 and is drawn from its
  // row 3.
  for (int y = std::max(0, -low); y < letter.height && low + y < side; y++)
    for (int x = std::max(0, -left); x < letter.width && left + x < side; x++) {
      Color32& p = image.at(left + x, low + y);
      p = over(p, {248, 238, 214}, letter.page->pixel(letter.x + x, letter.y + y).a);
    }
  return image;
}

}  // namespace Tolvaran::Engine
