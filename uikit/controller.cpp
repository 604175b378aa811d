/*
 * Turns pages on behalf of a component, which stores the page number itself in pages_ under this
 * controller's index. Without a parent a controller stays on page 0 and ignores changes.
 */
#include "uikit/controller.h"

#include "uikit/component.h"
#include "uikit/contract.h"

namespace Tolvaran::UI {

int Controller::get_selectedIndex() const { return parent_ ? parent_->pages_[index_] : 0; }

void Controller::set_selectedIndex(int page) {
  // Setting the current page again does nothing, so a handler that does so can't start an endless
  // round.
  if (!parent_ || page < 0 || page > 63 || page == parent_->pages_[index_]) return;
  Ref<Controller> held = this;
  // Comes before the event, so handlers find the parts with their new look.
  parent_->turnPage(index_, page);
  if (changed_.empty()) return;
  auto event = make<Event>();
  event->type = EventType::Changed;
  event->sender = event->initiator = parent_;
  changed_.call(*event);
}

Str Controller::get_selectedPage() const {
  if (!parent_) return {};
  auto names = parent_->info_->controllers[index_].pageNames;
  size_t page = get_selectedIndex();
  return page < names.size() ? Str(names[page]) : Str();
}

void Controller::set_selectedPage(const Str& name) {
  if (!parent_) return;
  auto names = parent_->info_->controllers[index_].pageNames;
  for (size_t i = 0; i < names.size(); ++i)
    if (names[i] && name == names[i]) return set_selectedIndex(int(i));
}

int Controller::get_pageCount() const { return parent_ ? parent_->info_->controllers[index_].pages : 0; }

}  // namespace Tolvaran::UI

#include "uikit/controller.inc"
