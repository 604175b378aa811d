#pragma once
#include "uikit/component.h"

namespace Tolvaran::UI {

class ScrollBar : public Component {
  GAME_CLASS(ScrollBar)
};

}  // namespace Tolvaran::UI
