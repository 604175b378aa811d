#pragma once
// The player chooses which events, and whose, open a window; the others only leave a message.
#include "ui/bindings/UI_WindowMsgShowMgr.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_MsgShowConfig : public SingletonWindowEx<Wnd_MsgShowConfig, UI::InGame::UI_WindowMsgShowMgr> {
  GAME_CLASS(Wnd_MsgShowConfig)
 public:
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
  HIDDEN void takeChoices();
};

}  // namespace Tolvaran
