#pragma once
// Arrows around what is laid out on the map move it by a cell, and it follows the handle beside the lower one.
#include "ui/bindings/UI_WindowGameMain.h"

namespace Tolvaran {

struct MapArrows;

class ArrowButtons {
 public:
  void bind(UI::InGame::UI_WindowGameMain& screen);
  void step(UI::InGame::UI_WindowGameMain& screen, const std::optional<MapArrows>& around);
  static void moveBy(Vec3 cells);  // what is laid out on the map

 private:
  Vec2 begin_;                   // of what they move
  std::optional<Vec2> grabbed_;  // where the handle is held, seen from there
};

}  // namespace Tolvaran
