/*
 * Keeps the selection in one of two places: a virtual list remembers item numbers in selected_,
 * since an item may have no entry at the moment, while in a plain list the Button entries
 * themselves know whether they are selected. isSelected() and select() hide that difference from
 * their callers. A click on an entry comes in through entryEvent(), changes the selection as
 * selectionMode_ says, passes the item to the parent's controller and then tells the listeners.
 */
#include "uikit/button.h"
#include "uikit/list_view.h"
#include "uikit/pointer.h"
#include "uikit/scroll_pane.h"

// Which entries of a list are chosen, and what a click on one does.
namespace Tolvaran::UI {

bool ListView::isSelected(int item) const {
  if (virtual_) return selected_.count(item);
  auto button = item >= 0 && item < get_childCount() ? dynamic_cast<Button*>(children_[item].get()) : nullptr;
  return button && button->get_selected();
}

void ListView::select(int item, bool v) {
  if (item < 0 || item >= get_numItems()) return;
  if (virtual_) v ? void(selected_.insert(item)) : void(selected_.erase(item));
  int child = itemIndexToChildIndex(item);
  if (child < 0 || child >= get_childCount()) return;
  if (auto button = dynamic_cast<Button*>(children_[child].get())) button->set_selected(v);
}

int ListView::get_selectedIndex() const {
  if (virtual_) return selected_.empty() ? -1 : *selected_.begin();
  for (int i = 0; i < get_childCount(); ++i)
    if (isSelected(i)) return i;
  return -1;
}

// A negative index only clears the selection and leaves the controller as it is.
void ListView::set_selectedIndex(int v) {
  clearSelection();
  select(v, true);
  if (setsController_ >= 0 && parent_ && v >= 0) parent_->getControllerAt(setsController_)->set_selectedIndex(v);
}

List<int> ListView::getSelection() const {
  auto all = List<int>::make();
  for (int i = 0; i < get_numItems(); ++i)
    if (isSelected(i)) all.Add(i);
  return all;
}

void ListView::addSelection(int index, bool scrollThere) {
  if (selectionMode_ == SelectionMode::Single) clearSelection();
  select(index, true);
  if (scrollThere) scrollToView(index);
}

void ListView::removeSelection(int index) { select(index, false); }

void ListView::clearSelection() {
  selected_.clear();
  for (size_t i = 0; i < children_.size(); ++i)
    if (auto button = dynamic_cast<Button*>(children_[i].get())) button->set_selected(false);
}

void ListView::selectAll() {
  for (int i = 0; i < get_numItems(); ++i) select(i, true);
}

// Scrolling comes first: an item of a virtual list may get its entry only by coming into view.
void ListView::clickItem(int index) {
  scrollToView(index);
  int child = itemIndexToChildIndex(index);
  if (child >= 0 && child < get_childCount()) Pointer::instance().click(children_[child]);
}

// Comes before the entry's own handlers.
void ListView::entryEvent(Element* entry, Event& event) {
  if (event.type != EventType::Click && event.type != EventType::RightClick) return;
  if (informationOnly_) return event.stop();
  // Keeps the list alive to the end of the method, even if something called from here lets go of
  // it.
  Ref<ListView> held = this;
  int item = childIndexToItemIndex(getChildIndex(entry)) % std::max(get_numItems(), 1);
  if (event.type == EventType::Click) {
    if (selectionMode_ == SelectionMode::Single) set_selectedIndex(item);
    if (selectionMode_ == SelectionMode::Multiple) select(item, !isSelected(item));
    // What is higher than the list can't be brought into view, only away from under the mouse.
    if (scrollsToClicked_ && entry->size_.y <= size_.y) scrollToView(item, true);
    if (setsController_ >= 0 && parent_) parent_->getControllerAt(setsController_)->set_selectedIndex(item);
  }
  auto type = event.type == EventType::Click ? EventType::ClickItem : EventType::RightClickItem;
  if (!listens(type)) return;
  // The listeners get a copy, so the entry's event keeps its own type and data.
  auto notice = make<Event>(event);
  notice->type = type;
  notice->data = entry;
  handle(*notice, false);
}

void ListView::scrollToView(int index, bool animated, bool toTop) {
  if (!scroll_ || index < 0 || index >= get_numItems()) return;
  settle();
  if (!virtual_) return scroll_->scrollToView(children_[index], animated, toTop);
  auto flow = flowing(room().x);
  Rect r;
  // An item whose size is still unknown, marked by a negative height, counts with the usual size.
  auto next = [&](int row) { return flow.next(sizes_[row].y < 0 ? usual_ : sizes_[row]); };
  for (int i = 0; i <= index; ++i) r = next(i);
  if (loops_ && get_numItems() > 1) {  // the shorter way
    float &start = sideways() ? r.x : r.y, at = sideways() ? scroll_->at_.x : scroll_->at_.y;
    Rect again;
    // Goes on until the same item comes again; the distance is the length of one round. With a
    // round of 1000, a start of 100 and the view at 2900, 2.8 rounds to 3 and the target becomes
    // 3100. start refers into r, so r moves with it.
    for (int i = index + 1; i <= index + get_numItems(); ++i) again = next(i % get_numItems());
    float round = (sideways() ? again.x : again.y) - start;
    start += std::round((at - start) / round) * round;
  }
  scroll_->scrollToRect(r, animated, toTop);
}

}  // namespace Tolvaran::UI
