#pragma once
#include "ui/bindings/UI_WindowBang.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Whom the makers thank: two lists, the second with a flag before some names.
class Wnd_Bang : public SingletonWindowEx<Wnd_Bang, UI::InGame::UI_WindowBang> {
  GAME_CLASS(Wnd_Bang)
 public:
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

  List<Str> thank1, thank2;  // read at the first showing
};

}  // namespace Tolvaran
