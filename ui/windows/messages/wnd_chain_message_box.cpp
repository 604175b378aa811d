/*
 * Lists the chronicles as radio rows and shows the entries of the one clicked. ShowChainBox clears
 * the notice counters and opens the window only if there is something to list; OnShowUpdate then
 * rebuilds the rows, each carrying its message as data. A click hands that message to
 * ShowChainTxt, which clears its new marks, fills the panel of entries and has the main screen
 * update its count.
 */
#include "ui/windows/messages/wnd_chain_message_box.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "save/miscellaneous_save_mgr.h"
#include "story/enums/message_remove_type.h"
#include "ui/bindings/UI_ChainEnvenItem.h"
#include "ui/bindings/UI_ChainEventBox.h"
#include "ui/bindings/UI_TreeTriangle.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/messages/message_rows.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "uikit/root.h"

namespace Tolvaran {

using namespace UI::InGame;

// Takes the first message of each group and skips empty groups, so hasAny() and the rows always
// agree on what there is.
static std::vector<Ref<MessageData>> chronicles() {
  std::vector<Ref<MessageData>> found;
  for (auto& [key, messages] : MessageMgr::Instance->GetRemoveTypeDatas(Message_RemoveType::Chain))
    if (!messages.empty()) found.push_back(messages[0]);
  return found;
}

bool Wnd_ChainMessageBox::hasAny() { return !chronicles().empty(); }

void Wnd_ChainMessageBox::ShowChainBox() {
  MiscellaneousSaveMgr::Instance->DataFactory->SetInt("M_MessageNotice", 0);
  MessageMgr::Instance->set_NewChainNum(0);
  if (hasAny())
    ShowOrUpdate();
  else
    Wnd_PublicTips::PopupToCheterSimple(TFMgr::Get("当前没有消息。"));
}

void Wnd_ChainMessageBox::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->events()->m_closeButton->set_visible(false);
  UIInfo->stories()->onClickItem().add(
      [this](UI::Event* event) { ShowChainTxt(as<Element>(event->data.toObject())->get_data().to<MessageData*>()); });
  CenterOn(Root::instance(), true);
}

void Wnd_ChainMessageBox::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  UIInfo->stories()->removeChildrenToPool();
  for (auto& message : chronicles()) {
    auto& item = *as<UI_MessageItem>(UIInfo->stories()->addItemFromPool());
    MessageRow{.messages = {message}}.show(item);
    // Set after show(), so that this text and the count below stand whatever it wrote.
    item.message()->set_text(message->GetDesc({}, /*cut=*/true));
    item.set_data(Value(message));
    item.set_mode(UI::ButtonMode::Radio);
    item.countText()->set_text(formatText("({0})", message->_ChainEvents.Count()));
  }
  // Page 1 stays up until a chronicle is chosen; ShowChainTxt turns to page 0.
  UIInfo->events()->m_Null->set_selectedIndex(1);
}

void Wnd_ChainMessageBox::ShowChainTxt(MessageData* data) {
  data->_IsNew = data->_IsNewChain = false;
  for (int i = 0; i < UIInfo->stories()->get_childCount(); ++i) {
    auto item = as<UI_MessageItem>(UIInfo->stories()->getChildAt(i));
    // The row is found by the identity of its message; if none matches, the entries are shown all
    // the same and no row is selected.
    if (item->get_data().toObject() != data) continue;
    item->m_error->set_visible(false);
    UIInfo->stories()->set_selectedIndex(i);
  }
  auto& entries = *UIInfo->events()->entries();
  UIInfo->events()->m_Null->set_selectedIndex(0);
  UIInfo->events()->set_text(data->GetDesc());
  entries.removeChildrenToPool();
  for (auto& event : data->_ChainEvents) {
    if (!event) continue;
    auto& entry = *as<UI_ChainEnvenItem>(entries.addItemFromPool());
    entry.story()->set_text(chronicleEntry(*event));
    // exchange hands over the old mark and clears it: an entry is on page 1 the first time it is
    // shown here and on page 0 afterwards.
    entry.m_New->set_selectedIndex(std::exchange(event->_IsNew, false));
  }
  // Counts the rows, not the events, as empty events got none: four events with one empty make
  // three rows, and the last is 2.
  if (entries.get_childCount() > 0) entries.scrollToView(entries.get_childCount() - 1);
  Wnd_GameMain::get_Instance()->UpdateMessageCount();
}

}  // namespace Tolvaran

#include "ui/windows/messages/wnd_chain_message_box.inc"
