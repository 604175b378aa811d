#pragma once
#include "engine/draw/canvas.h"

namespace Tolvaran::UI {

// What an element inherits from its parents while it is drawn.
struct Look {
  Engine::Affine place;
  float alpha = 1;
  bool grey = false;
  int button = 0;              // page of the button that holds it
  std::optional<Color32> ink;  // of icons, and of texts without a colour

  Color32 inkOr(const std::optional<Color32>& own) const;
};

}  // namespace Tolvaran::UI
