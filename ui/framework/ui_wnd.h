#pragma once
#include "core/object/list.h"

namespace Tolvaran {

// A screen window: it lies under all others, as the layer that takes the input for the map.
class UIWnd : public Object {
  GAME_CLASS(UIWnd)
 public:
  Str eWndID;
  virtual bool CanOpen(const List<Value>&) { return true; }
  virtual void OnOpen(const List<Value>&) {}
  virtual void OnClose() {}
  virtual int SetDepth(int depth) { return depth + 1; }  // the next free one
};

}  // namespace Tolvaran
