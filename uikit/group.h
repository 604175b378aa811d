#pragma once
#include "uikit/element.h"

namespace Tolvaran::UI {

// A child without a picture. Hiding or moving it hides or moves its members.
class Group : public Element {
  GAME_CLASS(Group)
};

}  // namespace Tolvaran::UI
