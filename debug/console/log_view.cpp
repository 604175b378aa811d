/*
 * Keeps the console's messages and shows them in a virtual list. After start, the console hands
 * each message to add, which stores it in logs under the lock; update later copies what is to be
 * seen into shown_ and refreshes the list. The renderer and text read only shown_, so they need no
 * lock. showIn has to come before the first update, which uses the list.
 */
#include "debug/console/log_view.h"

#include "uikit/scroll_pane.h"
#include "uikit/text_field.h"

namespace Tolvaran {

static Color colorOf(ConsoleKind type) {
  switch (type) {
    case ConsoleKind::Error: return {1, 0, 0};
    case ConsoleKind::Warning: return {1, 0.92156863f, 0.015686275f};
    default: return {1, 1, 1};
  }
}

// The log writes "12-26 22:15:37.758 [ERROR]: " in front, and no two messages would be equal.
static std::string_view withoutStamp(std::string_view line) {
  // In the example "]: " begins at 25, which is Stamp - 3. A level of four letters would move it
  // to 24, and the stamp would stay. The size is tested first because the other two tests read
  // into the line.
  constexpr size_t Stamp = 28;
  if (line.ends_with('\n')) line.remove_suffix(1);
  bool stamped = line.size() >= Stamp && line[2] == '-' && line.substr(Stamp - 3, 3) == "]: ";
  return stamped ? line.substr(Stamp) : line;
}

void LogView::showIn(UI::ListView* list) {
  list_ = list;
  list->setVirtual();
  list->itemRenderer = [this](int index, UI::Element* line) {
    auto text = static_cast<UI::Component*>(line)->getChild<UI::TextField>();
    text->set_text(shown_[size_t(index)].message);
    text->set_color(colorOf(shown_[size_t(index)].type));
  };
}

void LogView::start() {
  if (!listener_)
    listener_ = Console::listen([this](ConsoleKind type, std::string_view message) { add(type, message); });
}

void LogView::stop() {
  // The exchange sets listener_ to 0, so a second stop does nothing and start can listen again.
  if (listener_) Console::unlisten(std::exchange(listener_, 0));
}

void LogView::add(ConsoleKind type, std::string_view message) {
  std::lock_guard guard(lock_);
  logs.push_back({std::string(withoutStamp(message)), type});
  // Drops the oldest: with maxLogs 100 and 103 entries the first three go.
  if (restrictLogCount && int(logs.size()) > maxLogs) logs.erase(logs.begin(), logs.end() - maxLogs);
  changed_ = true;
}

void LogView::clear() {
  std::lock_guard guard(lock_);
  logs.clear();
  changed_ = true;
}

std::string LogView::text() const {
  std::string lines;
  for (auto& log : shown_) {
    std::string message = log.message;
    // Line breaks inside a message are removed, so each entry makes exactly one line.
    std::erase(message, '\n');
    lines += message + "\n";
  }
  return lines;
}

void LogView::update() {
  {
    std::lock_guard guard(lock_);
    if (!std::exchange(changed_, false) && collapsed_ == collapse) return;
    shown_.clear();
    // Only neighbours are compared: a, a, b, a is shown as a, b, a.
    for (size_t i = 0; i < logs.size(); ++i)
      if (!collapse || i == 0 || logs[i].message != logs[i - 1].message) shown_.push_back(logs[i]);
  }
  // The lock is free again from here, so messages can come in while the list is redrawn.
  collapsed_ = collapse;
  list_->set_numItems(int(shown_.size()));
  list_->refreshVirtualList();
  // Scrolls down only when the last message differs from the one before, so otherwise the reader
  // keeps their place.
  if (shown_.empty() || shown_.back().message == lasttxt) return;
  lasttxt = shown_.back().message;
  list_->get_scrollPane()->scrollBottom();
}

}  // namespace Tolvaran
