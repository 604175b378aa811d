#pragma once
#include "core/object/list.h"

namespace Tolvaran {

// A panel that a window shows inside itself. The window calls these.
class Panel_Base : public Object {
  GAME_CLASS(Panel_Base)
 public:
  bool IsShowing = false;
  virtual void OnShow(const List<Value>&) { IsShowing = true; }
  virtual void OnHide() { IsShowing = false; }
  virtual void OnUpdate(float) {}
};

}  // namespace Tolvaran
