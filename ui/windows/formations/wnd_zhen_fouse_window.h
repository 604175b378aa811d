#pragma once
#include "practice/formations/zhen.h"
#include "ui/bindings/UI_ZhenFouseWindow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Keeps one formation in view, whatever is selected: its stability and its members. It ends with the formation.
class Wnd_ZhenFouseWindow : public WindowEx<UI::InGame::UI_ZhenFouseWindow> {
  GAME_CLASS(Wnd_ZhenFouseWindow)
 public:
  static Wnd_ZhenFouseWindow* Get(OrNull<Zhen> zhen);   // a new one if it has none; null for one without a core
  static Wnd_ZhenFouseWindow* Find(OrNull<Zhen> zhen);  // null if it has none

  void OnInit() override;
  void OnUpdate() override;

 private:
  void refresh();

  Ref<Zhen> _zhen;
  float timer = 0;  // until the next refresh
};

}  // namespace Tolvaran
