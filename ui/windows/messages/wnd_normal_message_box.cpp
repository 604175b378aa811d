/*
 * Lists the messages that are not chronicles, in groups that fold, with those that are over at the
 * end. UpShow gathers the groups anew and passes on to UpList, which turns them into rows; folding
 * changes no group and so needs UpList alone. The list is virtual: rows are drawn on demand by
 * index from rows_, so rows_ must be replaced before the number of items is set.
 */
#include "ui/windows/messages/wnd_normal_message_box.h"

#include "assets/tf_mgr.h"
#include "story/enums/message_remove_type.h"
#include "ui/bindings/UI_BuildingMove.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/framework/show_window.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/messages/wnd_msg_show_config.h"
#include "uikit/root.h"

namespace Tolvaran {

using UI::InGame::UI_MessageItem;

void Wnd_NormalMessageBox::ShowChainBox() {
  Wnd_GameMain::get_Instance()->CancelSelect();
  ShowOrUpdate();
}

void Wnd_NormalMessageBox::OnInit() {
  SingletonWindowEx::OnInit();
  clickback = true;
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->messages()->setVirtual();
  UIInfo->messages()->itemRenderer = [this](int index, Element* item) {
    OnRenderItem(index, *as<UI_MessageItem>(item));
  };
  UIInfo->settingsButton()->onClick().add([] { showWindow<Wnd_MsgShowConfig>(); });
  UIInfo->clearButton()->onClick().add([] { MessageMgr::Instance->ClearMessage(); });
  UIInfo->foldButton()->onClick().add([this] {
    // If even one group is open, all are folded; only when none is open are all opened. UpList
    // picks the button's title by the same test.
    folds_.setAll(groups_, !folds_.anyOpen());
    UpList();
  });
}

void Wnd_NormalMessageBox::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // Cuts off the fraction to keep the window on whole pixels: 375 left over gives 187, not 187.5.
  setPosition(0, std::trunc((Root::instance()->get_height() - get_height()) / 2));
  UpShow();
}

void Wnd_NormalMessageBox::UpShow() {
  groups_ = groupMessages([](MessageData* message) { return !isChronicle(message); });
  MessageGroup over{"-1", {}};
  // Inserting at the front turns the order round: A, B, C becomes C, B, A, as groups hold the
  // newest first.
  for (auto& message : MessageMgr::Instance->GetRemoveTypeDatas(Message_RemoveType::Remove).get("-1"))
    over.messages.insert(over.messages.begin(), message);
  if (!over.messages.empty()) groups_.push_back(over);
  UpList();
}

void Wnd_NormalMessageBox::UpList() {
  rows_ = folds_.rowsOf(groups_);
  UIInfo->messages()->set_numItems(int(rows_.size()));
  UIInfo->foldButton()->set_title(folds_.anyOpen() ? TFMgr::Get("全部折叠") : TFMgr::Get("全部展开"));
}

void Wnd_NormalMessageBox::OnRenderItem(int index, UI_MessageItem& item) {
  auto& row = rows_[index];
  row.show(item);
  item.m_error->set_visible(row.head && row.first()->_IsNew && !row.first()->_IsRemove);
  // Uses set, not add: a virtual list draws its items again and again, and handlers for earlier
  // rows would pile up.
  item.onClick().set([this, index] { OnOpenItem(index); });
  item.removeButton()->onClick().set([this, message = Ref(row.first())](UI::Event* event) {
    // Keeps the click from also reaching the row's own handler, which would open the message being
    // removed.
    event->stop();
    MessageMgr::Instance->RemoveMessage(message);
    UpShow();
  });
}

void Wnd_NormalMessageBox::OnOpenItem(int index) {
  auto& row = rows_[index];
  row.first()->_IsNew = false;
  if (!row.head) {
    // Its own Ref keeps the message alive through both calls, even if rows_ is rebuilt meanwhile.
    Ref message = row.first();
    Jump(message);
    return tellAgain(message);
  }
  // row points into rows_, so it must be used before UpList replaces them.
  folds_.toggle(row);
  UpList();
}

void Wnd_NormalMessageBox::Jump(MessageData* data, int index) {
  if (data) jumpToMessage(data, index);
}

}  // namespace Tolvaran

#include "ui/windows/messages/wnd_normal_message_box.inc"
