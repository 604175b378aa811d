#pragma once
// Lies under the topmost window that can be closed: dims the map, holds the game, and has the buttons that lead back.
#include "ui/bindings/UI_GameMainBack.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class wnd_GameMainBack : public SingletonWindowEx<wnd_GameMainBack, UI::InGame::UI_GameMainBack> {
  GAME_CLASS(wnd_GameMainBack)
 public:
  int defselect = 0;  // the main screen's page

  void DoShow(OrNull<Window> window, bool pause);  // null: no window is open
  static bool CanClickBackInGameMain();

  void OnInit() override;
  void OnHide() override { hold(false); }

 private:
  void hold(bool pause);

  bool isPauseSys = false;
};

}  // namespace Tolvaran
