#pragma once
// What the lists of messages have in common: how messages are grouped, what a row shows, and where a click leads.
#include "story/messages/message_mgr.h"
#include "ui/bindings/UI_MessageItem.h"

namespace Tolvaran {

// Messages of one type and importance, the newest first.
struct MessageGroup {
  Str key;  // "-1": those that are over
  std::vector<Ref<MessageData>> messages;
  bool mustFold = false;  // however few they are
};

// One message, or the head of a group.
struct MessageRow {
  std::vector<Ref<MessageData>> messages;
  Str key = {};  // of its group
  bool head = false, child = false, open = false;

  MessageData* first() const { return messages[0]; }
  void show(UI::InGame::UI_MessageItem& item, bool cut = false) const;  // cut: the text of a head
};

// Groups of many messages fold under a head.
class MessageFolds {
 public:
  explicit MessageFolds(size_t foldFrom, bool forgets = false) : foldFrom_(foldFrom), forgets_(forgets) {}
  std::vector<MessageRow> rowsOf(const std::vector<MessageGroup>& groups);
  void toggle(const MessageRow& head);
  void setAll(const std::vector<MessageGroup>& groups, bool open);
  bool anyOpen() const { return !open_.empty(); }

 private:
  size_t foldFrom_;
  bool forgets_;  // what is listed no more begins folded the next time
  std::set<std::string> open_;
};

// Of the messages that are not over; the most important first.
std::vector<MessageGroup> groupMessages(const std::function<bool(MessageData*)>& listed);
bool isChronicle(MessageData* message);
bool canDismiss(MessageData* message);
// A region's people wait for the player's word, for some hours only, and do without it afterwards.
bool isUrgentQuestion(MessageData* message);
void showImportance(UI::InGame::UI_MessageItem& item, MessageData* message);
void tellAgain(MessageData* message);  // whoever clicks it has hidden its tip
Str chronicleEntry(const ChainEventData& event);
// Shows the player what it is about; of several things the one with this number, counted round.
// Gliding there takes its time, and also selects what stands at the message's own place.
void jumpToMessage(MessageData* message, int index = 0, bool glides = true);

}  // namespace Tolvaran
