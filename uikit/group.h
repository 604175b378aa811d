#pragma once
#include "uikit/element.h"

namespace Tolvaran::UI {

// A child without a picture. Hiding or moving it hides or moves its members, whatever their own flags say.
class Group : public Element {
  GAME_CLASS(Group)
 protected:
  bool takesPointer() const override { return false; }
};

}  // namespace Tolvaran::UI
