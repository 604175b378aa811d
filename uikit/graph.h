#pragma once
#include "uikit/element.h"

namespace Tolvaran::UI {

// A rectangle, often only a hit area or an anchor.
class Graph : public Element {
  GAME_CLASS(Graph)
 public:
  void drawRect(float border, const Color& line, const Color& fill);
  void clear();
  bool get_empty() const;
  Color get_color() const;
  void set_color(const Color& v);
};

}  // namespace Tolvaran::UI
