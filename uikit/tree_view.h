#pragma once
#include "uikit/list_view.h"

namespace Tolvaran::UI {

class TreeView : public ListView {
  GAME_CLASS(TreeView)
};

}  // namespace Tolvaran::UI
