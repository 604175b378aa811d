#pragma once
// The list of messages at the side of the main screen. A click leads to what one is about; the right button takes it
// off the list.
#include "story/messages/msg_mgr.h"
#include "ui/windows/messages/message_rows.h"

namespace Tolvaran {

class Wnd_MessageBox : public Object {
  GAME_CLASS(Wnd_MessageBox)
 public:
  Wnd_MessageBox() = default;
  explicit Wnd_MessageBox(UI::ListView* list);

  void UpdateMessage();
  void remind(MsgMgr::MsgData* data);  // it has come again while it is still listed
  // Lets a new message float over the map.
  static void Announce(const Str& text, Message_ImportanceLevel level, MessageData* message);

 private:
  void OnRenderItem(int index, UI::InGame::UI_MessageItem& item);
  void showOld(MsgMgr::MsgData* data, UI::InGame::UI_MessageItem& item);
  void click(int index);
  void dismiss(int index);

  Ref<UI::ListView> list_;
  MessageFolds folds_{3};
  std::vector<MessageRow> rows_;                                 // those of MsgMgr follow them
  Set<Ref<MessageData>> shown_ = Set<Ref<MessageData>>::make();  // the others draw the eye
  Ref<MessageData> visited_;
  int visits_ = 0;
};

}  // namespace Tolvaran
