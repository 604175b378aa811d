#pragma once
#include "uikit/element.h"

namespace Tolvaran::UI {

// A rectangle, often only a hit area, a size to go by or an anchor.
class Graph : public Element {
  GAME_CLASS(Graph)
 public:
  void drawRect(float border, const Color& line, const Color& fill);
  void clear();
  bool get_empty() const { return !fill_ && border_ <= 0; }
  Color get_color() const { return fill_.value_or(Color32(0, 0, 0, 0)); }
  void set_color(const Color& v);
  // Anything else that code wants to show here, drawn in the graph's own units.
  HIDDEN std::function<void(Engine::Canvas&, Vec2 size)> painter;

 protected:
  void style(const Spec& spec, WordSet words) override;
  void draw(Engine::Canvas& canvas, const Look& look) override;
  bool takesPointer() const override { return true; }

 private:
  std::optional<Color32> fill_;
  Color32 line_;
  float border_ = 0;
};

}  // namespace Tolvaran::UI
