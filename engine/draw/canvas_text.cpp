/*
 * Draws a laid-out run of text as one textured quad per glyph. Each letter's picture comes from
 * the glyph cache at the size it will have on the screen, not at the style's size, so the scale of
 * the current place is worked into the cache key. Upright text is placed directly in pixels, all
 * other text goes through the place as usual.
 */
#include "engine/draw/canvas.h"
#include "engine/text/glyph_cache.h"
#include "engine/text/text_run.h"

namespace Tolvaran::Engine {

// Each size of a letter has a picture of its own, which is kept: large ones, which grow and shrink on the screen, share
// some.
static float drawnSize(float size) {
  constexpr float Large = 80;
  return size <= Large ? size : std::round(size);
}

void Canvas::text(const TextRun& run, Vec2 start, Color32 color, float rim) {
  static Shader* const shader = Shader::find("Sprite");
  float scale = place_.x.length();
  if (scale <= 0) return;
  // Upright letters stand on whole pixels, or they would be blurred.
  bool upright = place_.upright() && place_.x.x > 0 && place_.y.y > 0;
  constexpr float Largest = 160;
  // Pictures are made no larger than 160 and enlarged from there: a size of 400 gives a stretch of
  // 2.5 and a picture of 160.
  const float size = run.style().size * scale, stretch = std::max(size / Largest, 1.f);
  const GlyphCache::Look look{drawnSize(size / stretch), rim * scale / stretch, run.style().italic};
  // A generous margin around the clip, since only the origin of a letter is tested and its picture
  // may reach far from it.
  const float reach = 4 * size + rim * scale;
  const Rect seen{clip().x - reach, clip().y - reach, clip().width + 2 * reach, clip().height + 2 * reach};
  Affine outer = place_;
  // The quads below are then already in pixels. The old place must come back at the end, so
  // nothing may return from inside the loop.
  if (upright) place_ = {};

  for (const TextRun::Glyph& glyph : run.glyphs()) {
    Vec2 origin = start + Vec2{glyph.x, -glyph.y};
    if (!seen.contains(outer * origin)) continue;
    const GlyphCache::Picture& p = GlyphCache::get(*glyph.face, glyph.number, look);
    if (!p.page) continue;
    Rect r{float(p.left) * stretch, float(-p.top) * stretch, float(p.width) * stretch, float(p.height) * stretch};
    if (upright) {
      Vec2 pixel = outer * origin;
      r.x += std::round(pixel.x);
      r.y += std::round(pixel.y);
    } else {
      // Glyph pictures are measured in pixels, so they are divided by the scale that the place
      // will apply again.
      r = {origin.x + r.x / scale, origin.y + r.y / scale, r.width / scale, r.height / scale};
    }
    // The width serves for both axes, which needs square pages.
    auto side = float(p.page->width());
    float left = float(p.x) / side, right = float(p.x + p.width) / side;
    float low = float(p.y) / side, high = float(p.y + p.height) / side;
    const Corner corners[] = {{{r.x, r.y}, {left, high}},
                              {{r.right(), r.y}, {right, high}},
                              {{r.right(), r.bottom()}, {right, low}},
                              {{r.x, r.bottom()}, {left, low}}};
    shape({shader, p.page}, corners, color);
  }
  place_ = outer;
}

}  // namespace Tolvaran::Engine
