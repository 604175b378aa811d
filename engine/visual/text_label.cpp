#include "engine/visual/text_label.h"

#include "engine/visual/camera.h"

namespace Tolvaran::Engine {

void TextLabel::drawAll(Canvas& canvas, const Camera& camera) {
  for (auto label : all_)
    if (camera.layerMask & (1 << label->object()->layer)) label->draw(canvas, camera);
}

void TextLabel::draw(Canvas& canvas, const Camera& camera) {
  Vec3 at = camera.worldToScreen(object()->position());
  if (text.empty() || at.x < -300 || at.y < -50 || at.x > camera.pixelWidth() + 300 || at.y > camera.pixelHeight() + 50)
    return;
  TextStyle style{.size = size, .bold = bold};
  if (!(text == shaped_) || !(style == run_.style())) {
    run_ = TextRun(text, style);
    shaped_ = text;
  }
  Vec2 start{at.x - run_.width() / 2, camera.pixelHeight() - at.y};
  if (rim.a > 0) canvas.text(run_, start, rim, 1.5f);
  canvas.text(run_, start, color);
}

}  // namespace Tolvaran::Engine
#include "engine/visual/text_label.inc"
