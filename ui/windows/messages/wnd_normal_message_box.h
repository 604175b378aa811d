#pragma once
// All messages, and the last of those that are over. The game goes on behind it.
#include "ui/bindings/UI_NormalMessageBox.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/messages/message_rows.h"

namespace Tolvaran {

class Wnd_NormalMessageBox : public SingletonWindowEx<Wnd_NormalMessageBox, UI::InGame::UI_NormalMessageBox> {
  GAME_CLASS(Wnd_NormalMessageBox)
 public:
  void ShowChainBox();
  void UpShow();
  void Jump(MessageData* data, int index = 0);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  void UpList();
  void OnRenderItem(int index, UI::InGame::UI_MessageItem& item);
  void OnOpenItem(int index);

  MessageFolds folds_{4, /*forgets=*/true};
  std::vector<MessageGroup> groups_;
  std::vector<MessageRow> rows_;
};

}  // namespace Tolvaran
