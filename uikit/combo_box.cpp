/*
 * Keeps one selection over parallel lists and shows it in a popup that is made on the first
 * opening and refilled on each one. A click on the box leads to open, and a pick in the list comes
 * back to choose, which closes the popup, moves the selection and sends Changed. Code that sets
 * the index or value goes straight to the selection.
 */
#include "uikit/combo_box.h"

#include "uikit/list_view.h"
#include "uikit/package.h"
#include "uikit/root.h"

namespace Tolvaran::UI {

void ComboBox::set_items(const List<Str>& v) {
  items_ = v;
  // A list that got shorter moves the selection to its last entry: index 5 with three items
  // becomes 2. An empty list gives -1.
  if (index_ >= items_.Count()) index_ = items_.Count() - 1;
  if (index_ < 0 && !items_.empty()) index_ = 0;
  set_text(index_ < 0 ? Str() : items_[index_]);
}

void ComboBox::set_selectedIndex(int v) {
  // Whatever lies outside the items ends as -1: with three items both 3 and -7 select nothing.
  index_ = v < items_.Count() ? std::max(v, -1) : -1;
  set_text(index_ < 0 ? Str() : items_[index_]);
  if (index_ >= 0 && index_ < icons_.Count()) set_icon(icons_[index_]);
}

Str ComboBox::get_value() const { return index_ >= 0 && index_ < values_.Count() ? values_[index_] : Str(); }

void ComboBox::set_value(const Str& v) {
  for (int i = 0; i < values_.Count(); ++i)
    if (values_[i] == v) return set_selectedIndex(i);
  set_selectedIndex(-1);
}

void ComboBox::open() {
  if (!dropdown_) {
    Str own = get_resourceName() + "_popup";
    dropdown_ = Package::create(Package::find(own) ? own : dropdownName_);
  }
  auto list = dropdown_ ? dynamic_cast<ListView*>(dropdown_->getChild("list")) : nullptr;
  if (!list) return;
  fill(*list);
  list->onClickItem().set(this, &ComboBox::choose);
  list->resizeToFit(std::min(visibleItems_, items_.Count()));
  dropdown_->set_width(get_width());
  Root::instance()->showPopup(dropdown_, this);
}

void ComboBox::fill(ListView& list) {
  list.removeChildrenToPool();
  for (int i = 0; i < items_.Count(); ++i) {
    auto entry = list.addItemFromPool();
    if (!entry) return;
    entry->set_text(items_[i]);
    entry->set_icon(i < icons_.Count() ? icons_[i] : Str());
    entry->set_tooltip(i < tips_.Count() ? tips_[i] : Str());
    entry->set_name(i < values_.Count() ? values_[i] : Str());
  }
  list.set_selectedIndex(index_);
}

void ComboBox::choose(Event* event) {
  auto list = as<ListView>(event->sender);
  int index = list->getChildIndex(event->data.to<Element*>());
  Root::instance()->hidePopup(dropdown_);
  // Picking the selected entry again only closes the popup.
  if (index < 0 || index == index_) return;
  set_selectedIndex(index);
  send(EventType::Changed);
}

void ComboBox::react(Event& event) {
  Button::react(event);
  if (event.type == EventType::Click) open();
}

void ComboBox::onDispose() {
  if (dropdown_) dropdown_->Dispose();
  dropdown_ = nullptr;
  Button::onDispose();
}

}  // namespace Tolvaran::UI

#include "uikit/combo_box.inc"
