#pragma once
#include "uikit/graph.h"

namespace Tolvaran {

// A radar chart: one spoke for each value, clockwise from 30 degrees left of the top.
class StarofDavid : public Object {
  GAME_CLASS(StarofDavid)
 public:
  static constexpr float Mx = 0.03f;  // the smallest value drawn
  Color color;
  float fullStrength = 1;  // the value at the end of a spoke

  // The chart fills the graph, over a web of its spokes, and lives as long as that.
  static Ref<StarofDavid> NewView(OrNull<UI::Graph> holder, Color c, float f = 1);
  // colors: of the middle, and then of each corner
  void UpdateData(const List<float>& vs, const List<Color>& colors = {});
  // From the middle, y down; a spoke is 1 long. Captions go a little beyond their spokes.
  static Vec2 spoke(int index, int count);
  HIDDEN const std::vector<Vec2>& corners() const { return corners_; }

 private:
  void draw(Engine::Canvas& canvas, Vec2 size) const;

  std::vector<Vec2> corners_;
  std::vector<Color> colors_;
};

}  // namespace Tolvaran
