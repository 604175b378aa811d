#include "uikit/graph.h"

#include "uikit/look.h"
#include "uikit/skin.h"

namespace Tolvaran::UI {

void Graph::drawRect(float border, const Color& line, const Color& fill) {
  border_ = border;
  line_ = line;
  set_color(fill);
}

void Graph::clear() {
  fill_.reset();
  border_ = 0;
}

void Graph::set_color(const Color& v) {
  byCode(Word::Color);
  fill_ = Color32(v);
}

void Graph::style(const Spec& spec, WordSet words) {
  if (words & bit(Word::Color)) fill_ = Palette::color(spec.text(Word::Color));
  Element::style(spec, words);
}

void Graph::draw(Engine::Canvas& canvas, const Look&) {
  if (fill_) canvas.fill({0, 0, size_.x, size_.y}, *fill_);
  if (border_ > 0) canvas.outline({0, 0, size_.x, size_.y}, border_, line_);
  if (painter) painter(canvas, size_);
}

}  // namespace Tolvaran::UI

#include "uikit/graph.inc"
