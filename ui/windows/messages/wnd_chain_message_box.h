#pragma once
// The chronicles, and the entries of the chosen one.
#include "story/messages/message_data.h"
#include "ui/bindings/UI_ChainMessageBox.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_ChainMessageBox : public SingletonWindowEx<Wnd_ChainMessageBox, UI::InGame::UI_ChainMessageBox> {
  GAME_CLASS(Wnd_ChainMessageBox)
 public:
  void ShowChainBox();  // or tells that there is none
  HIDDEN static bool hasAny();
  void ShowChainTxt(MessageData* data);

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
};

}  // namespace Tolvaran
