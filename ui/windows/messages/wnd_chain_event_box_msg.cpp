/*
 * Shows the entries of one chronicle at the right edge of the screen and keeps the unread count in
 * step with what was read. ShowChainTxt remembers its message, clears the marks of the new, fills
 * the list through SetContext and recounts. refresh runs the same path again once the remembered
 * message is marked new while the box is showing.
 */
#include "ui/windows/messages/wnd_chain_event_box_msg.h"

#include "ui/bindings/UI_ChainEnvenItem.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/windows/messages/message_rows.h"
#include "uikit/root.h"

namespace Tolvaran {

void Wnd_ChainEventBox_Msg::OnInit() {
  SingletonWindowEx::OnInit();
  clickback = true;
  UIInfo->set_skin("paper");
  setSize(316, 244);
  set_closeButton(UIInfo->m_closeButton);
  set_draggable(true);
  setPosition(Root::instance()->get_width() - get_width(), 0);
}

void Wnd_ChainEventBox_Msg::SetContext(const List<Str>& strlist) {
  auto& entries = *UIInfo->entries();
  entries.removeChildrenToPool();
  for (const Str& text : strlist) as<UI::InGame::UI_ChainEnvenItem>(entries.addItemFromPool())->story()->set_text(text);
  // With no entries the index would be -1.
  if (!strlist.empty()) entries.scrollToView(strlist.Count() - 1);
}

void Wnd_ChainEventBox_Msg::ShowChainTxt(MessageData* message) {
  told_ = message;
  message->_IsNewChain = false;
  ShowOrUpdate();
  UIInfo->set_text(message->GetDesc());
  auto texts = List<Str>::make();
  for (auto& event : message->_ChainEvents)
    if (event) {
      texts.Add(chronicleEntry(*event));
      event->_IsNew = false;
    }
  SetContext(texts);
  countUnread();
}

// What was read here no longer counts on the badge of the chronicles.
void Wnd_ChainEventBox_Msg::countUnread() {
  auto& manager = *MessageMgr::Instance;
  int unread = 0;
  // A message whose _IsNewChain is already cleared adds nothing, so ShowChainTxt clears it before
  // counting.
  for (auto& [group, messages] : manager.GetRemoveTypeDatas(Message_RemoveType::Chain))
    if (!messages.empty() && messages[0]->_IsNewChain)
      for (auto& event : messages[0]->_ChainEvents) unread += event && event->_IsNew;
  // The badge can only sink here: 5 with 2 unread becomes 2, but 0 with 2 unread stays 0.
  manager.set_NewChainNum(std::min(manager.get_NewChainNum(), unread));
}

void Wnd_ChainEventBox_Msg::refresh() {
  auto box = get_HasInstance() ? get_Instance() : nullptr;
  if (box && box->get_isShowing() && box->told_ && box->told_->_IsNewChain) box->ShowChainTxt(box->told_);
}

}  // namespace Tolvaran

#include "ui/windows/messages/wnd_chain_event_box_msg.inc"
