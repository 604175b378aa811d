/*
 * Stores a fill, a border and a list of shapes, and paints them in that order, with the painter
 * last and so on top. Shapes pile up until clear(), while drawRect() replaces the border and fill.
 */
#include "uikit/graph.h"

#include "uikit/look.h"
#include "uikit/skin.h"

namespace Tolvaran::UI {

void Graph::drawRect(float border, const Color& line, const Color& fill) {
  border_ = border;
  line_ = line;
  set_color(fill);
}

void Graph::drawPolygon(const std::vector<Vec2>& points, const Color& fill) { shapes_.push_back({points, 0, fill}); }

void Graph::drawLine(const std::vector<Vec2>& points, float width, const Color& color) {
  shapes_.push_back({points, width, color});
}

// The painter stays, so the graph may still not count as empty.
void Graph::clear() {
  shapes_.clear();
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
  for (auto& shape : shapes_) {
    if (shape.width > 0) {
      canvas.line(shape.points, shape.width, shape.color);
      continue;
    }
    // A fan of triangles around the average of the points. The modulo closes it: with 4 points the
    // last triangle runs from point 3 to point 0.
    Vec2 middle;
    for (Vec2 p : shape.points) middle += p / float(shape.points.size());
    for (size_t i = 0; i < shape.points.size(); ++i) {
      const Vec2 corners[] = {middle, shape.points[i], shape.points[(i + 1) % shape.points.size()]};
      canvas.polygon(corners, shape.color);
    }
  }
  if (painter) painter(canvas, size_);
}

}  // namespace Tolvaran::UI

#include "uikit/graph.inc"
