/*
 * Writes the enabled labels over a camera's picture, with a height that follows the zoom. Rows are
 * shaped again only when text, direction or style has changed.
 */
#include "engine/visual/text_label.h"

#include "core/text/unicode.h"
#include "engine/visual/camera.h"

namespace Tolvaran::Engine {

void TextLabel::drawAll(Canvas& canvas, const Camera& camera) {
  for (auto label : all_)
    if (camera.layerMask & (1 << label->object()->layer)) label->draw(canvas, camera);
}

void TextLabel::draw(Canvas& canvas, const Camera& camera) {
  Vec3 at = camera.worldToScreen(object()->position());
  // Empty text must stop here, as rows_[0] below needs a row. The margins keep labels that may
  // still reach into view.
  if (text.empty() || at.x < -300 || at.y < -50 || at.x > camera.pixelWidth() + 300 || at.y > camera.pixelHeight() + 50)
    return;
  constexpr float Largest = 300;  // a script may have set any size
  const float height = std::min(std::round(size * camera.view().pixelsPerUnit()), Largest);
  // Put this way round, it also turns away a size that is not a number.
  if (!(height >= 1)) return;
  TextStyle style{.size = height, .bold = bold};
  if (text != shaped_ || vertical != shapedVertical_ || !(style == rows_[0].style())) shape(style);
  // The canvas counts from the top: 900 high, y 300 and three rows of 20 give 560, 580 and 600.
  float base = camera.pixelHeight() - at.y - height * float(rows_.size() - 1);  // the last row stands on the place
  for (const TextRun& row : rows_) {
    Vec2 start{at.x - row.width() / 2, base};
    if (rim.a > 0) canvas.text(row, start, rim, std::min(height / 10, 1.5f));
    canvas.text(row, start, color);
    base += height;
  }
}

void TextLabel::shape(const TextStyle& style) {
  shaped_ = text;
  shapedVertical_ = vertical;
  rows_.clear();
  for (size_t from = 0, to = 0; from < text.size(); from = to) {
    if (vertical)
      nextChar(text.sv(), to);
    else
      to = text.size();
    rows_.emplace_back(text.sv().substr(from, to - from), style);
  }
}

}  // namespace Tolvaran::Engine
#include "engine/visual/text_label.inc"
