#pragma once
#include "ui/bindings/UI_WindowSetBeginName.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Asks for the name of a new game, which its first save gets.
class Wnd_NewGameName : public SingletonWindowEx<Wnd_NewGameName, UI::InGame::UI_WindowSetBeginName> {
  GAME_CLASS(Wnd_NewGameName)
 public:
  HIDDEN static void opensWith(const Action<Str>& named, const Str& proposal);
  Action<Str> Cb;
  Str defaultGameName;  // for those who type nothing

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  void OnClickOk();
  void PlayerWarning(const Str& text);
  void StopWarning();
};

}  // namespace Tolvaran
