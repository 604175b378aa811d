#pragma once
#include "uikit/element.h"

namespace Tolvaran::UI {

// A rectangle, often only a hit area, a size to go by or an anchor.
class Graph : public Element {
  GAME_CLASS(Graph)
 public:
  void drawRect(float border, const Color& line, const Color& fill);
  void drawPolygon(const std::vector<Vec2>& points, const Color& fill);  // convex, or star-shaped about their middle
  void drawLine(const std::vector<Vec2>& points, float width, const Color& color);
  void clear();
  bool get_empty() const { return !fill_ && border_ <= 0 && shapes_.empty() && !painter; }
  Color get_color() const { return fill_.value_or(Color32(0, 0, 0, 0)); }
  void set_color(const Color& v);
  // Anything else that code wants to show here, drawn in the graph's own units.
  HIDDEN std::function<void(Engine::Canvas&, Vec2 size)> painter;

 protected:
  void style(const Spec& spec, WordSet words) override;
  void draw(Engine::Canvas& canvas, const Look& look) override;
  bool takesPointer() const override { return true; }

 private:
  struct Shape {
    std::vector<Vec2> points;
    float width;  // of a line; 0: filled
    Color32 color;
  };
  std::vector<Shape> shapes_;
  std::optional<Color32> fill_;
  Color32 line_;
  float border_ = 0;
};

}  // namespace Tolvaran::UI
