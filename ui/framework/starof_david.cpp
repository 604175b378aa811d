/*
 * Draws a radar chart through the painter of a graph. UpdateData turns values into corner offsets
 * and colours, and draw scales these to whatever size the graph has when painted, so a new size
 * needs no new data. Both take their directions from spoke, which keeps each corner on its line of
 * the web.
 */
#include "ui/framework/starof_david.h"

#include <numbers>

#include "engine/draw/canvas.h"

namespace Tolvaran {

Ref<StarofDavid> StarofDavid::NewView(UI::Graph* holder, Color c, float f) {
  auto chart = make<StarofDavid>();
  chart->color = c;
  chart->fullStrength = f;
  if (holder) holder->painter = [chart](Engine::Canvas& canvas, Vec2 size) { chart->draw(canvas, size); };
  return chart;
}

Vec2 StarofDavid::spoke(int index, int count) {
  // Six values put the first spokes at -30, 30 and 90 degrees; the minus before the cosine makes
  // up negative.
  float angle = (360.f / float(count) * float(index) - 30) * std::numbers::pi_v<float> / 180;
  return {std::sin(angle), -std::cos(angle)};
}

void StarofDavid::UpdateData(const List<float>& vs, const List<Color>& colors) {
  corners_.clear();
  colors_.clear();
  for (int i = 0; i < vs.Count(); ++i) {
    corners_.push_back(spoke(i, vs.Count()) * (std::max(vs[i], Mx) / fullStrength));
    // Entry 0 belongs to the middle, so corner 0 takes entry 1; corners beyond the list get the
    // chart's colour.
    colors_.push_back(i + 1 < colors.Count() ? colors[i + 1] : color);
  }
}

void StarofDavid::draw(Engine::Canvas& canvas, Vec2 size) const {
  int count = int(corners_.size());
  Vec2 middle = size / 2;
  float radius = std::min(middle.x, middle.y);
  Color web = color.withAlpha(0.25f);
  for (int i = 0; i < count; ++i) {
    int next = (i + 1) % count;
    Vec2 from = spoke(i, count) * radius, to = spoke(next, count) * radius;
    canvas.line(std::array{middle, middle + from}, 1, web);
    for (float ring : {0.5f, 1.f}) canvas.line(std::array{middle + from * ring, middle + to * ring}, 1, web);
    Vec2 a = middle + corners_[i] * radius, b = middle + corners_[next] * radius;
    Color fill = lerp(colors_[i], colors_[next], 0.5f);
    canvas.polygon(std::array{middle, a, b}, fill.withAlpha(std::min(fill.a, 0.6f)));
    canvas.line(std::array{a, b}, 1.5f, fill.withAlpha(1));
  }
}

}  // namespace Tolvaran

#include "ui/framework/starof_david.inc"
