#pragma once
// The messages of the main screen: in a list at its side, or in a box that slides in from its left edge and also holds
// those that are over. A click leads to what a message is about; the right button takes it off the list at the side.
#include "story/messages/msg_mgr.h"
#include "ui/bindings/UI_MessageWindowBox.h"
#include "ui/windows/messages/message_rows.h"

namespace Tolvaran {

class Wnd_MessageBox : public Object {
  GAME_CLASS(Wnd_MessageBox)
 public:
  Wnd_MessageBox() = default;
  Wnd_MessageBox(UI::ListView* side, UI::InGame::UI_MessageWindowBox* box);

  static Wnd_MessageBox* get_Instance();  // null while there is no main screen

  void UpdateMessage();
  void showNews();  // also while the player reaches for a row
  void beClosed();
  bool isAimedAt();
  void remind(MsgMgr::MsgData* data);  // it has come again while it is still listed
  // Lets a new message float over the map.
  static void Announce(const Str& text, Message_ImportanceLevel level, MessageData* message);

 private:
  void setUp(UI::ListView* list, bool inBox);
  bool isPointedAt() const;
  void OpenMessageBox();
  void fillBox();
  void fillSide();
  void OnRenderItem(int index, UI::InGame::UI_MessageItem& item, bool inBox);
  void showOld(MsgMgr::MsgData* data, UI::InGame::UI_MessageItem& item);
  int meantRow(int index, bool inBox);  // -1: it is gone
  void click(int index, bool inBox);
  void clickOld(int index, int button);
  void dismiss(int index, bool inBox);

  Ref<UI::ListView> side_;
  Ref<UI::InGame::UI_MessageWindowBox> box_;
  float closedAt_ = 0;
  static inline bool _IsOpen = false;  // then the list at the side rests; it stays so in the next game
  MessageFolds folds_{3};
  std::vector<MessageRow> rows_[2];  // at the side, in the box
  struct FormerRows {
    std::vector<MessageRow> rows;
    double until;
  };
  std::vector<FormerRows> former_;  // at the side, before each of the last news
  List<Ref<MsgMgr::MsgData>> old_;  // those that follow them at the side
  Ref<MsgMgr::MsgData> newestOld_;
  Vec2 pointer_;
  double movedAt_ = 0;
  Ref<MessageData> visited_;
  int visits_ = 0;
};

}  // namespace Tolvaran
