#pragma once
#include "ui/bindings/UI_GameSafeArea.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Black bars where a cut-out of the screen would hide something. A desktop needs none.
class Wnd_GameSafeArea : public SingletonWindowEx<Wnd_GameSafeArea, UI::InGame::UI_GameSafeArea> {
  GAME_CLASS(Wnd_GameSafeArea)
 public:
  static void Show();
  static void showIfNeeded();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
};

}  // namespace Tolvaran
