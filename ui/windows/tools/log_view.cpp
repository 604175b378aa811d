/*
 * Collects messages from any thread and shows them in a virtual list. Writers change only logs and
 * changed_, under the lock; update() then copies what is to be seen into shown_, from which the
 * list draws its lines without locking. showIn must come before the first update, which needs
 * list_.
 */
#include "ui/windows/tools/log_view.h"

#include "core/text/string_util.h"
#include "uikit/scroll_pane.h"
#include "uikit/text_field.h"

namespace Tolvaran {

static const char* colorOf(ConsoleKind type) {
  return type == ConsoleKind::Error ? "#FF0000" : type == ConsoleKind::Warning ? "#FFFF00" : "#FFFFFF";
}

// One line without the "12-26 22:15:37.758 [ERROR]: " that the log writes in front: no two messages would be equal.
static std::string lineOf(std::string_view message) {
  // The sample stamp is 28 characters long, with "]: " at 25 to 27. The size is tested first, so
  // that the other tests stay within the message.
  constexpr size_t Stamp = 28;
  if (message.size() >= Stamp && message[2] == '-' && message.substr(Stamp - 3, 3) == "]: ")
    message.remove_prefix(Stamp);
  std::string line(message);
  std::ranges::replace(line, '\n', ' ');
  return line;
}

void LogView::showIn(UI::ListView* list) {
  list_ = list;
  // Makes the next update fill the new list even if no message has come since.
  changed_ = true;
  lasttxt.clear();
  list->setVirtual();
  list->itemRenderer = [this](int index, UI::Element* line) {
    auto text = as<UI::Component>(line)->getChild<UI::TextField>();
    auto& [message, type, isAdded] = shown_[size_t(index)];
    text->set_color({1, 1, 1});  // the ground is dark, and the colours stay bright
    text->set_text("[color=" + std::string(colorOf(type)) + "]" + replaceAll(message, "&", "&amp;") + "[/color]");
  };
}

void LogView::start() {
  if (!listener_)
    listener_ = Console::listen([this](ConsoleKind type, std::string_view message) { add(type, message); });
}

void LogView::stop() {
  // The number is set to 0 as it is used, so a second stop, such as the destructor's, does
  // nothing.
  if (listener_) Console::unlisten(std::exchange(listener_, 0));
}

void LogView::add(ConsoleKind type, std::string_view message, bool isAdded) {
  std::lock_guard guard(lock_);
  logs.push_back({lineOf(message), type, isAdded});
  // Drops the oldest: with maxLogs 600, the 601st message pushes out the first.
  if (restrictLogCount && int(logs.size()) > maxLogs) logs.erase(logs.begin(), logs.end() - maxLogs);
  changed_ = true;
}

void LogView::addNew(ConsoleKind type, std::string_view message) {
  {
    // The inner block releases the lock before add takes it again; std::mutex can't be locked
    // twice by one thread.
    std::lock_guard guard(lock_);
    const auto says = [](const std::string& whole, const std::string& part) { return whole.find(part) != whole.npos; };
    // A message is left out if a logged one contains it, or if it contains a logged error. A
    // logged error "x.lua:3: bad" thus covers "Mod/x.lua:3: bad".
    if (std::ranges::any_of(logs, [&, line = lineOf(message)](auto& log) {
          return says(log.message, line) || (log.type == ConsoleKind::Error && says(line, log.message));
        }))
      return;
  }
  add(type, message, /*isAdded=*/true);
}

void LogView::forgetAdded() {
  std::lock_guard guard(lock_);
  std::erase_if(logs, [](auto& log) { return log.isAdded; });
  changed_ = true;
}

void LogView::clear() {
  std::lock_guard guard(lock_);
  logs.clear();
  changed_ = true;
}

std::string LogView::text() const {
  std::string lines;
  for (auto& log : shown_) lines += log.message + "\n";
  return lines;
}

void LogView::update() {
  {
    std::lock_guard guard(lock_);
    // The flag is reset before collapse is compared, and a switched collapse alone is enough to
    // rebuild.
    if (!std::exchange(changed_, false) && collapsed_ == collapse) return;
    shown_.clear();
    // Only neighbours are compared: A, A, B, A collapses to A, B, A.
    for (size_t i = 0; i < logs.size(); ++i)
      if (!collapse || i == 0 || logs[i].message != logs[i - 1].message) shown_.push_back(logs[i]);
  }
  collapsed_ = collapse;
  list_->set_numItems(int(shown_.size()));
  list_->refreshVirtualList();
  // Without followsAll, a newest line with the same text as the last one scrolled to leaves the
  // scroll position alone.
  if (shown_.empty() || (!followsAll && shown_.back().message == lasttxt)) return;
  lasttxt = shown_.back().message;
  list_->get_scrollPane()->scrollBottom();
}

}  // namespace Tolvaran
