#pragma once
// A small box beside the map that tells one chronicle while the game goes on.
#include "story/messages/message_data.h"
#include "ui/bindings/UI_ChainEventBox.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_ChainEventBox_Msg : public SingletonWindowEx<Wnd_ChainEventBox_Msg, UI::InGame::UI_ChainEventBox> {
  GAME_CLASS(Wnd_ChainEventBox_Msg)
 public:
  void SetContext(const List<Str>& strlist);
  void ShowChainTxt(MessageData* message);
  static void refresh();  // when what it tells has gone on

  void OnInit() override;

 private:
  static void countUnread();

  Ref<MessageData> told_;
};

}  // namespace Tolvaran
