/*
 * Shows the selected ware and turns buttons and typing into a wanted count. Each of them goes
 * through the list's choose, which redraws the lists and tells its listeners; the panel itself
 * never changes the ware. Init must come before follow.
 */
#include "ui/windows/trade/count_panel.h"

namespace Tolvaran {

static constexpr int Everything = 9'999'999;
static constexpr int DescriptionSize = 16;

int typedCount(const UI::TextInput& field) {
  int count = 0;
  // Other characters are skipped, so "1a2" gives 12, "-5" gives 5 and no digits give 0. The cap
  // after each digit keeps the next step at 99,999,999 at most, within an int.
  for (Str text = field.get_text(); char c : text.sv())
    if (c >= '0' && c <= '9') count = std::min(count * 10 + (c - '0'), Everything);
  return count;
}

void showCount(UI::TextInput& field, int count) {
  Str text = std::to_string(count);
  if (field.get_text() != text) field.set_text(text);  // else the cursor would jump
}

void CountPanel::Init(const Controls& controls) {
  controls_ = controls;
  controls.slot->getChild("loading")->set_visible(false);
  auto text = as<UI::TextField>(controls.description->getChild("title"));
  text->set_fontSize(DescriptionSize);
  text->set_height(controls.description->get_height());
  text->set_autoSize(UI::AutoSize::Shrink);
  controls.none->onClick().set([this] { AddSelect(-Everything); });
  controls.less->onClick().set([this] { AddSelect(-1); });
  controls.more->onClick().set([this] { AddSelect(1); });
  controls.all->onClick().set([this] { AddSelect(Everything); });
  controls.field->onChanged().set([this] {
    if (ware_) list_->choose(*ware_, typedCount(*controls_.field));
  });
}

void CountPanel::AddSelect(int count) {
  if (ware_) list_->choose(*ware_, ware_->chosen + count);
}

// Keeps a bare pointer to the ware, so it must be called again when the selection changes or other
// wares are shown.
void CountPanel::follow(TradeList* list) {
  list_ = list;
  ware_ = list ? list->selected() : nullptr;
  controls_.shown->set_selectedIndex(ware_ != nullptr);
  if (!ware_) return;
  controls_.slot->set_icon(ware_->icon);
  if (auto picture = as<UI::Loader>(controls_.slot->getChild("icon"))) TradeList::tintIcon(*picture, *ware_);
  controls_.description->set_text(list->GetTip(*ware_));
  UpdateNum();
}

void CountPanel::UpdateNum() {
  if (ware_) showCount(*controls_.field, ware_->chosen);
}

}  // namespace Tolvaran
