#pragma once
#include "core/object/fn.h"

namespace Tolvaran {

// One entry of the main screen's system menu.
class SystemPanelItemData : public Object {
  GAME_CLASS(SystemPanelItemData)
 public:
  SystemPanelItemData(const Str& display, const Str& icon, const Action<>& action, const Str& name)
      : Display(display), Action_(action), Icon(icon.empty() ? Str("ui://0xrxw6g79x18ljryro") : icon), Name(name) {}
  Str Display;
  NAME("Action") Action<> Action_;
  Str Icon;  // URL of a picture
  Str Name;
};

}  // namespace Tolvaran
