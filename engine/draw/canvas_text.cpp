#include "engine/draw/canvas.h"
#include "engine/text/glyph_cache.h"
#include "engine/text/text_run.h"

namespace Tolvaran::Engine {

void Canvas::text(const TextRun& run, Vec2 start, Color32 color, float rim) {
  static Shader* const shader = Shader::find("Sprite");
  float scale = place_.x.length();
  if (scale <= 0) return;
  // Upright letters stand on whole pixels, or they would be blurred.
  bool upright = place_.upright() && place_.x.x > 0 && place_.y.y > 0;
  GlyphCache::Look look{run.style().size * scale, rim * scale, run.style().italic};
  Affine outer = place_;
  if (upright) place_ = {};

  for (const TextRun::Glyph& glyph : run.glyphs()) {
    const GlyphCache::Picture& p = GlyphCache::get(*glyph.face, glyph.number, look);
    if (!p.page) continue;
    Vec2 origin = start + Vec2{glyph.x, -glyph.y};
    Rect r{float(p.left), float(-p.top), float(p.width), float(p.height)};
    if (upright) {
      Vec2 pixel = outer * origin;
      r.x += std::round(pixel.x);
      r.y += std::round(pixel.y);
    } else {
      r = {origin.x + r.x / scale, origin.y + r.y / scale, r.width / scale, r.height / scale};
    }
    auto size = float(p.page->width());
    float left = float(p.x) / size, right = float(p.x + p.width) / size;
    float low = float(p.y) / size, high = float(p.y + p.height) / size;
    const Corner corners[] = {{{r.x, r.y}, {left, high}},
                              {{r.right(), r.y}, {right, high}},
                              {{r.right(), r.bottom()}, {right, low}},
                              {{r.x, r.bottom()}, {left, low}}};
    shape({shader, p.page}, corners, color);
  }
  place_ = outer;
}

}  // namespace Tolvaran::Engine
