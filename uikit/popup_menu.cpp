/*
 * Fills a list inside a popup component with buttons, each of which carries its action as data. A
 * click on the list comes to choose(), which closes the popup and runs that action. Without a list
 * no entries can be made, and the methods for entries do nothing or return null.
 */
#include "uikit/popup_menu.h"

#include "uikit/package.h"
#include "uikit/root.h"

namespace Tolvaran::UI {

PopupMenu::PopupMenu(const Str& component) : pane_(Package::create(component)) {
  if (pane_) list_ = dynamic_cast<ListView*>(pane_->getChild("list"));
  if (!list_) return;
  list_->set_selectionMode(SelectionMode::None);
  list_->onClickItem().add(this, &PopupMenu::choose);
}

Button* PopupMenu::addItem(const Str& text, const Action<>& chosen) {
  auto item = list_ ? dynamic_cast<Button*>(list_->addItemFromPool()) : nullptr;
  if (!item) return nullptr;
  item->set_text(text);
  // The first text stays the name when setItemText() changes what is shown, so entries need
  // different texts to be found.
  item->set_name(text);
  item->set_data(chosen);
  // An entry from the pool may still be greyed, hidden or checked from its last use.
  item->set_greyed(false);
  item->set_visible(true);
  setItemChecked(text, false);
  return item;
}

void PopupMenu::clearItems() {
  if (list_) list_->removeChildrenToPool();
}

Button* PopupMenu::getItem(const Str& name) const {
  return list_ ? dynamic_cast<Button*>(list_->getChild(name)) : nullptr;
}
void PopupMenu::setItemText(const Str& name, const Str& text) {
  if (auto item = getItem(name)) item->set_text(text);
}
void PopupMenu::setItemGreyed(const Str& name, bool v) {
  if (auto item = getItem(name)) item->set_greyed(v);
}
void PopupMenu::setItemVisible(const Str& name, bool v) {
  if (auto item = getItem(name)) item->set_visible(v);
}
void PopupMenu::setItemChecked(const Str& name, bool v) {
  auto item = getItem(name);
  if (auto checked = item ? item->getController("checked") : nullptr) checked->set_selectedIndex(v ? 1 : 0);
}

void PopupMenu::show(Element* target) {
  if (!pane_) return;
  if (list_) list_->resizeToFit();
  Root::instance()->showPopup(pane_, target);
}
void PopupMenu::hide() {
  if (pane_) Root::instance()->hidePopup(pane_);
}

void PopupMenu::choose(Event* event) {
  auto item = event->data.to<Element*>();
  // A greyed entry leaves the menu open.
  if (item->get_greyed()) return;
  hide();
  // The action is a copy and runs after hiding, so it may refill or show the menu again.
  if (auto chosen = item->get_data().to<Action<>>()) chosen();
}

}  // namespace Tolvaran::UI

#include "uikit/popup_menu.inc"
