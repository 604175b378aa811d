#pragma once
#include "uikit/component.h"

namespace Tolvaran::UI {

// Stands in packages; scroll panes draw their own bar.
class ScrollBar : public Component {
  GAME_CLASS(ScrollBar)
};

}  // namespace Tolvaran::UI
