/*
 * Draws one side's goods under headings that fold, and beside them what is in the deal, and turns
 * clicks and typing into changes of each ware's chosen count. refresh derives both lists from the
 * wares; rows_ and chosen_ point into them, and the renderers and click handlers find their ware
 * there by index. A change therefore goes through choose, which sets the count, refreshes, and
 * only then calls the listeners. Init must come before Show, as refresh needs both list views.
 */
#include "ui/windows/trade/trade_list.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "ui/bindings/UI_InputTextFieldAutoSize.h"
#include "ui/bindings/UI_TradeItem.h"
#include "ui/bindings/UI_TradeSelectItem.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"
#include "ui/windows/trade/count_panel.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {
enum GoodsRow { Heading, Good, LastGood };
enum ChosenRow { Single, WithTerm, Counted };
// Three rates share a page, and the ends are clamped: 2 gives page 0, 7 gives 2, and 18 or more
// gives 6.
int ratePage(const Ware& ware) { return std::clamp(ware.rate / 3, 0, 6); }
// Only when the limit is what holds the player back: 20 of a stock of 50 is rationed, 50 of 50
// isn't.
bool isRationed(const Ware& ware) { return ware.isCounted() && ware.limit < ware.stock; }
Str rationOf(const Ware& ware) { return TFMgr::Get("一笔交易最多{0}件。", {ware.limit}); }
}  // namespace

void TradeList::tintIcon(UI::Loader& picture, const Ware& ware) {
  if (ware.tint)
    picture.set_color(*ware.tint);
  else
    picture.useOwnColor();  // not that of what was shown there before
}

void TradeList::Init(UI::ListView* goods, UI::ListView* chosen) {
  goodsList_ = goods;
  chosenList_ = chosen;
  goods->itemRenderer = [this](int index, Element* cell) { renderGood(index, cell); };
  chosen->itemRenderer = [this](int index, Element* cell) { renderChosen(index, cell); };
  for (auto type : {UI::EventType::ClickItem, UI::EventType::RightClickItem}) {
    goods->on(type).set([this](UI::Event* event) { clickGood(event); });
    chosen->on(type).set([this](UI::Event* event) { clickChosen(event); });
  }
}

void TradeList::Show(Wares* wares) {
  wares_ = wares;
  isSettled_ = false;
  folded_.clear();
  ClearSelection();
}

void TradeList::settle() {
  isSettled_ = true;
  ClearSelection();
}

// Both pointers are dropped before refresh: after Show they could still point into the wares shown
// before.
void TradeList::ClearSelection() {
  selected_ = typedInto_ = nullptr;
  refresh();
}

void TradeList::refresh() {
  rows_.clear();
  chosen_.clear();
  for (auto& ware : wares_ ? std::span(*wares_) : std::span<Ware>()) {
    if (ware.chosen > 0 || &ware == typedInto_) chosen_.push_back(&ware);
    // A ware that isn't counted moves over as a whole and leaves the goods; a counted one stays
    // there with what remains of it.
    if (ware.chosen > 0 && !ware.isCounted()) continue;
    const bool standsAlone = ware.kind == WareKind::OpenBorder;  // a heading would only say the same again
    // A heading is added where the kind differs from the row before, so wares of one kind must
    // stand together or their heading appears twice. A folded kind still gets its heading, by
    // which it can be unfolded.
    if (!standsAlone && (rows_.empty() || rows_.back().kind != ware.kind)) rows_.push_back({ware.kind, nullptr});
    if (!folded_.contains(ware.kind)) rows_.push_back({ware.kind, &ware});
  }
  goodsList_->set_numItems(int(rows_.size()));
  chosenList_->set_numItems(int(chosen_.size()));
}

// The ware may settle on another count than the one asked for, so the old and new counts are
// compared. Asking for 25 when 20 of 50 are allowed brings the tip. onAdded is called only on the
// way up from 0, onValueChange each time, told whether anything changed.
void TradeList::choose(Ware& ware, int count) {
  const int before = ware.chosen;
  ware.choose(count);
  if (count > ware.limit && isRationed(ware) && ware.unmet.empty()) Prompt::tip(rationOf(ware));
  refresh();
  if (before == 0 && ware.chosen > 0 && onAdded) onAdded(ware);
  if (onValueChange) onValueChange(ware.chosen != before);
}

// An unmet condition comes before all else. The other side's wares then get the ration, one's own
// the rate and whatever tipextra adds.
Str TradeList::GetTip(const Ware& ware) const {
  if (!ware.unmet.empty()) return formatText(TFMgr::Get("{0}\n[color=#FF0000]需要：{1}[/color]"), ware.tip, ware.unmet);
  if (!ware.own) return isRationed(ware) ? ware.tip + "\n" + rationOf(ware) : ware.tip;
  Str tip = formatText(TFMgr::Get("{0}({1}阶)\n{2}"), ware.title, ware.rate, ware.tip);
  return tipextra ? Str(formatText("{0}\n{1}", tip, tipextra(ware))) : tip;
}

void TradeList::renderGood(int index, Element* cell) {
  auto& row = *as<UI_TradeItem>(cell);
  auto [kind, ware] = rows_[index];
  // The last row of its kind is drawn differently; the check for the end comes first, so the next
  // row is only read if there is one.
  bool last = index + 1 == int(rows_.size()) || rows_[index + 1].kind != kind;
  row.m_type->set_selectedIndex(!ware ? Heading : last ? LastGood : Good);
  row.m_Status->set_selectedIndex(ware && ware == selected_);
  row.m_illegal->set_selectedIndex(ware && !ware->unmet.empty());
  row.set_name(ware ? ware->name : Str("ItemType"));
  row.set_tooltip(ware && !ware->unmet.empty() ? GetTip(*ware) : Str());
  if (!ware) {
    row.m_typename->set_text(headingOf(kind));
    row.foldMark()->set_text(folded_.contains(kind) ? "+" : "-");
    return;
  }
  row.m_Rate->set_selectedIndex(ratePage(*ware));
  row.m_icon->set_url(ware->icon);
  tintIcon(*row.m_icon, *ware);
  row.m_itemname->set_text(ware->title);
  // What is left to put in: 20 chosen of 50 shows 30.
  row.m_desc->set_text(ware->isCounted() ? Str(std::to_string(ware->stock - ware->chosen)) : ware->term);
}

void TradeList::renderChosen(int index, Element* cell) {
  auto& row = *as<UI_TradeSelectItem>(cell);
  Ware* ware = chosen_[index];
  row.set_name(ware->name);
  row.m_type->set_selectedIndex(ware->isCounted() ? Counted : ware->term.empty() ? Single : WithTerm);
  row.m_Status->set_selectedIndex(ware == selected_);
  row.m_Rate->set_selectedIndex(ratePage(*ware));
  row.m_icon->set_url(ware->icon);
  tintIcon(*row.m_icon, *ware);
  row.m_name->set_text(ware->title);
  row.m_desc->set_text(ware->term);
  UI::TextInput* field = row.countInput()->m_title;
  showCount(*field, ware->chosen);
  row.countInput()->set_touchable(!isSettled_);
  // Otherwise a click into the field would also reach the row, and count as a press that takes a
  // piece back.
  row.countInput()->onClick().set([](UI::Event* event) { event->stop(); });
  // Replaces the handler of the ware this cell showed before. typedInto_ is set ahead of choose,
  // whose refresh would otherwise drop the row once the count is 0.
  field->onChanged().set([this, ware, field] {
    typedInto_ = ware;
    choose(*ware, typedCount(*field));
  });
}

void TradeList::clickGood(UI::Event* event) {
  auto [kind, ware] = rows_[goodsList_->getChildIndex(clickedEntry<Element>(event))];
  if (ware) return click(*ware, 1);
  // Folds or unfolds: if there was nothing to erase, the kind was open and is now folded.
  if (!folded_.erase(kind)) folded_.insert(kind);
  refresh();
}

void TradeList::clickChosen(UI::Event* event) {
  click(*chosen_[chosenList_->getChildIndex(clickedEntry<Element>(event))], -1);
}

// Selects from outside without moving a piece, even after the deal is settled.
void TradeList::select(Ware& ware) {
  mark(ware);
  refresh();
  if (selected_) reveal(ware, goodsList_);
}

// A ware with an unmet condition clears the selection, yet onClick still hears of it. Selecting
// also unfolds the kind, so that the ware has a row to scroll to.
void TradeList::mark(Ware& ware) {
  selected_ = ware.unmet.empty() ? &ware : nullptr;
  typedInto_ = nullptr;
  if (onClick) onClick(ware);
  if (selected_) folded_.erase(ware.kind);
}

// The first click selects; each further one moves a piece to the other list.
void TradeList::click(Ware& ware, int direction) {
  if (isSettled_) return;
  // Asked before mark, which changes the selection. A ware whose condition isn't met is never
  // selected, so pressing it again moves nothing.
  const bool again = selected_ == &ware;
  mark(ware);
  again ? choose(ware, ware.chosen + direction) : refresh();
  if (!selected_) return;
  // Only after the lists are rebuilt, since reveal looks for the ware's new row.
  reveal(ware, goodsList_);
  if (direction > 0) reveal(ware, chosenList_);
}

// The same ware in the other list
void TradeList::reveal(const Ware& ware, UI::ListView* list) {
  int index = -1;
  if (list == chosenList_)
    index = int(std::ranges::find(chosen_, &ware) - chosen_.begin());
  else
    index = int(std::ranges::find(rows_, &ware, &Row::ware) - rows_.begin());
  // A ware that isn't in the list gives an index equal to the number of rows, and nothing is
  // scrolled.
  if (index < list->get_numItems()) list->scrollToView(index, true);
}

}  // namespace Tolvaran
