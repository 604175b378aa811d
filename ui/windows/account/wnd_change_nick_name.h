#pragma once
#include "ui/bindings/UI_WindowPlayerNickName.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Asks for the nickname of the player's account. Whoever opens it waits for the answer and does with it what is to be
// done.
class Wnd_ChangeNickName : public SingletonWindowEx<Wnd_ChangeNickName, UI::InGame::UI_WindowPlayerNickName> {
  GAME_CLASS(Wnd_ChangeNickName)
 public:
  HIDDEN static void opensWith(bool canCancel);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

  Str WaitRs;  // null while the player is choosing; then the account's whole new name, or "Cancel"

 private:
  void confirm();
  void warn(const Str& text);
  void stopWarning();
};

}  // namespace Tolvaran
