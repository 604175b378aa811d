/*
 * Holds a row, column, grid or pages of entries, made from components and kept for reuse in pools.
 * Entries come from layout lines through addEntries(), or by number through set_numItems(), which
 * lets itemRenderer fill each one. Measuring and arranging share deal(): it asks entrySize() for
 * an entry's size and Flowing::next() for its place, so both see the same line breaks, and only
 * the arranging pass moves anything. A virtual list skips this and leaves its entries to
 * refreshVirtualList() and fillView().
 */
#include "uikit/list_view.h"

#include "uikit/button.h"
#include "uikit/contract.h"
#include "uikit/layout/blueprint.h"
#include "uikit/package.h"
#include "uikit/pointer.h"
#include "uikit/scroll_pane.h"
#include "uikit/skin.h"

namespace Tolvaran::UI {

ListView::ListView() { opaque_ = true; }

void ListView::set_flow(ListFlow v) {
  byCode(Word::Flow);
  flow_ = v;
  contentChanged();
}
void ListView::set_lineGap(float v) {
  byCode(Word::Gap);
  gap_.y = v;
  contentChanged();
}
void ListView::set_columnGap(float v) {
  byCode(Word::Gap);
  gap_.x = v;
  contentChanged();
}
// With 0 a grid puts as many into a line as fit; a plain column or row ignores the number.
void ListView::set_columns(int v) {
  byCode(Word::Cols);
  columns_ = v;
  contentChanged();
}
void ListView::set_foldInvisibleItems(bool v) {
  folds_ = v;
  contentChanged();
}

// --- Entries and their pool

Element* ListView::addChildAt(Element* child, int index) {
  Component::addChildAt(child, index);
  if (itemSkin_) child->skin_ = itemSkin_;
  return child;
}

Component* ListView::take(const Str& url) {
  Str kind = url.empty() ? defaultItem_ : url;
  auto info = Package::find(kind);
  if (!info) return nullptr;
  // Pools go by the component's own name, so different urls for one component share their spares.
  auto& pool = pools_[info->name];
  if (pool.empty()) return Package::create(kind);
  Ref<Element> entry = pool.back();
  pool.pop_back();
  // A spare still carries the state of its last use and would show up selected.
  if (auto button = dynamic_cast<Button*>(entry.get())) button->set_selected(false);
  return entry->asComponent();
}

void ListView::keepSpare(Ref<Element> entry) {
  auto component = entry->asComponent();
  // Leaving the list may have got the entry disposed, and a disposed one must not come back.
  if (entry->get_disposed()) return;
  if (component && component->info_)
    pools_[component->info_->name].push_back(entry);
  else
    entry->Dispose();
}

Component* ListView::addItemFromPool(const Str& url) {
  constexpr int Most = 50'000;  // a file from elsewhere can name a million, which takes minutes and all memory
  if (get_childCount() >= Most) throw std::length_error("a list has more entries than anybody can look through");
  Ref<Component> entry = take(url);
  if (entry) addChild(entry);
  return entry;
}

void ListView::removeChildToPoolAt(int index) {
  if (index < 0 || index >= get_childCount()) return;
  Ref<Element> entry = children_[index];
  removeChildAt(index);
  keepSpare(entry);
}

void ListView::removeChildrenToPool(int first, int last) {
  if (last < 0 || last >= get_childCount()) last = get_childCount() - 1;
  for (int i = last; i >= std::max(first, 0); --i) removeChildToPoolAt(i);
  if (virtual_) sizes_.clear();
}

void ListView::addEntries(const ComponentInfo& holder, const Str& name, const LayoutNode* line) {
  const ListInfo* info = nullptr;
  for (auto& list : holder.lists)
    if (name == list.name) info = &list;
  if (info && info->item && defaultItem_.empty()) defaultItem_ = info->item;
  std::vector<std::string> names;
  int count = info ? std::max(info->count, int(info->names.size())) : 0;
  if (info)
    for (auto n : info->names) names.emplace_back(n ? n : "");
  if (spec_ && spec_->has(Word::Names)) {
    names.clear();
    std::string_view rest = spec_->text(Word::Names);
    while (!rest.empty()) {
      auto piece = rest.substr(0, rest.find(','));
      names.emplace_back(piece);
      rest.remove_prefix(std::min(rest.size(), piece.size() + 1));
    }
    count = int(names.size());
  }
  // count wins over names: names=a,b with count=5 gives five entries, two of them named. Without
  // count, a,,b makes three, the middle one unnamed.
  if (spec_ && spec_->has(Word::Count)) count = int(spec_->number(Word::Count));
  for (int i = 0; i < count; ++i) {
    auto entry = addItemFromPool();
    if (!entry) return;
    if (i < int(names.size()) && !names[i].empty()) entry->set_name(names[i]);
  }
  if (!line) return;
  for (auto& [wanted, spec] : line->entries) {
    bool number = std::isdigit(uint8_t(wanted[0]));
    // A number means that entry, counted from 0, and entries are added until it exists: 3 in a
    // list of one adds three. A name not found adds one entry at the end, which takes the name.
    size_t index = number ? std::stoul(wanted) : get_childCount();
    Element* entry = number ? nullptr : getChild(wanted);
    while (!entry && get_childCount() <= int(index))
      if (!addItemFromPool()) return;
    if (!entry) entry = children_[index];
    if (!number) entry->set_name(wanted);
    entry->style(spec, spec.words());
    // Left marked in byCode_, W or H would make entrySize() take the entry's present size as
    // fixed.
    entry->byCode_ &= ~spec.words();
  }
}

void ListView::set_numItems(int v) {
  v = std::max(v, 0);
  if (virtual_) {
    Vec2 unknown{-1, -1};
    sizes_.resize(v, unknown);
    std::erase_if(selected_, [&](int item) { return item >= v; });
    return refreshVirtualList();
  }
  // Entries hear that they come and go, and may add others: each is made, returned and rendered once.
  for (int i = get_childCount(); i-- > v;) removeChildToPoolAt(i);
  for (int i = get_childCount(); i < v; ++i)
    if (!addItemFromPool(itemProvider ? itemProvider(i) : Str())) break;
  // Both conditions are looked at afresh each time, since a renderer may remove entries, or
  // dispose the list, which clears itemRenderer.
  for (int i = 0; i < std::min(v, get_childCount()) && itemRenderer; ++i) itemRenderer(i, children_[i]);
}

// --- Layout

Vec2 ListView::pads() const {
  Rect box = inner();
  return {size_.x - box.width, size_.y - box.height};
}
Vec2 ListView::room() const { return (scroll_ ? scroll_->room() : size_) - pads(); }

ListView::Flowing ListView::flowing(float width) const {
  // Sideways, the line is made so wide that entries don't break it; pages get the real width back,
  // and a height.
  Flowing flow{*this, sideways() ? 1e9f : width, columns_};
  flow.corner = {inner().x, inner().y};
  if (flow_ == ListFlow::Column) flow.columns = 1;
  if (flow_ == ListFlow::Row || flow_ == ListFlow::Wrap) flow.columns = 0;
  if (flow_ == ListFlow::Pages) {
    flow.width = width;
    flow.height = room().y;
  }
  return flow;
}

Rect ListView::Flowing::next(Vec2 entry) {
  // Columns count entries, otherwise the width decides: at 100 wide with a gap of 5, entries of 30
  // stand at 0, 35 and 70, and the fourth breaks. count > 0 lets an entry wider than the list stay
  // in a line of its own; the half pixel absorbs rounding.
  bool full = columns > 0 ? count == columns : count > 0 && at.x + entry.x > page + width + 0.5f;
  if (full) {
    at = {page, at.y + line + list.gap_.y};
    line = 0;
    count = 0;
  }
  // A new page begins one list width to the right. at.y > 0 keeps an entry higher than the page
  // from leaving an empty page behind.
  if (height > 0 && at.y > 0 && at.y + entry.y > height + 0.5f) at = {page += list.size_.x, 0};
  Rect r{corner.x + at.x, corner.y + at.y, entry.x, entry.y};
  size = {std::max(size.x, at.x + entry.x), std::max(size.y, at.y + entry.y)};
  at.x += entry.x + list.gap_.x;
  line = std::max(line, entry.y);
  ++count;
  return r;
}

// A size marked in byCode_ comes first, then the item size of the list, then what the entry asks
// for; a negative item size means not given.
Vec2 ListView::entrySize(Element& entry, float width) const {
  bool byWidth = entry.byCode_ & bit(Word::W), byHeight = entry.byCode_ & bit(Word::H);
  float room = byWidth ? entry.size_.x : itemSize_.x > 0 ? itemSize_.x : width;
  // One of the two: lists in lists would double the work each time.
  auto component = !byWidth && itemSize_.x > 0 && itemSize_.y < 0 ? entry.asComponent() : nullptr;
  Vec2 natural = component ? Vec2{0, component->heightAt(std::min(itemSize_.x, width))} : entry.measure(room);
  return {byWidth            ? entry.size_.x
          : itemSize_.x >= 0 ? std::min(itemSize_.x, width)
                             : natural.x,
          byHeight           ? entry.size_.y
          : itemSize_.y >= 0 ? itemSize_.y
                             : natural.y};
}

// Places of all entries; gives the size that they take together.
Vec2 ListView::deal(float width, bool place) {
  auto flow = flowing(width);
  // Kept for the loop below, since measuring the first entry twice would double the work at each
  // level of nested lists.
  const Vec2 first = children_.empty() ? Vec2() : entrySize(*children_[0], width);
  // A line has one gap less than entries, hence the gap added to the width: 320 wide, entries of
  // 100 and a gap of 10 give 330.5 / 110, so 3 columns.
  if (flow_ == ListFlow::Grid && columns_ == 0 && !children_.empty())
    flow.columns = std::max(1, int((width + gap_.x + 0.5f) / std::max(1.f, first.x + gap_.x)));
  // A grid that is packed to its end fills the last line, so that each place from the end has one owner.
  const bool toEnd =
      flow_ == ListFlow::Grid && !children_.empty() && spec_ && spec_->choice<PackTo>(Word::Pack) == PackTo::End;
  const auto isPlaced = [&](auto& child) { return !folds_ || child->visible_; };
  const int count = toEnd ? int(std::ranges::count_if(children_, isPlaced)) : 0;
  // Seven entries in 3 columns get 2 blanks ahead; six get none, thanks to the outer remainder.
  const int blanks = count ? (flow.columns - count % flow.columns) % flow.columns : 0;
  for (int i = 0; i < blanks; ++i) flow.next(first);
  std::vector<std::pair<Element*, Rect>> places;
  for (size_t i = 0; i < children_.size(); ++i) {
    Element* child = children_[i];
    if (!isPlaced(child)) continue;
    const Vec2 size = i == 0 ? first : entrySize(*child, width);
    places.emplace_back(child, flow.next(size));
  }
  if (!place) return flow.size;

  auto pack = spec_ ? spec_->choice<PackTo>(Word::Pack) : PackTo::Start;
  auto align = spec_ ? spec_->choice<AlignTo>(Word::Align) : AlignTo::Start;
  Vec2 left = room() - flow.size, shift;
  // Content larger than the room is not shifted, or its beginning would be pushed out of the list.
  // With 40 to spare, centre moves by 20 and end by 40.
  auto share = [](bool centre, bool end, float room) { return room <= 0 ? 0 : centre ? room / 2 : end ? room : 0; };
  (flow_ == ListFlow::Column ? shift.y : shift.x) =
      share(pack == PackTo::Center, pack == PackTo::End, flow_ == ListFlow::Column ? left.y : left.x);
  if (toEnd) shift.y = std::max(left.y, 0.f);
  for (auto& [child, rect] : places) {
    Rect r = rect;
    if (flow_ == ListFlow::Column) {
      // Start fills the width as well, unless a width is set by code or for the items. The height
      // still fits, being measured at this width.
      if (align == AlignTo::Start || align == AlignTo::Stretch)
        r.width = child->byCode_ & bit(Word::W) || itemSize_.x >= 0 ? r.width : width;
      else
        r.x += share(align == AlignTo::Center, align == AlignTo::End, width - r.width);
    }
    if (flow_ == ListFlow::Row) r.y += share(align == AlignTo::Center, align == AlignTo::End, room().y - r.height);
    child->place({r.x + shift.x, r.y + shift.y, r.width, r.height});
  }
  return flow.size;
}

Vec2 ListView::contentSize(float width) { return virtual_ ? Vec2{width, size_.y} : deal(width, false); }

Vec2 ListView::naturalSize(float width) { return contentSize(std::max(0.f, width - pads().x)) + pads(); }

void ListView::arrange() {
  if (virtual_) return fillView();
  Vec2 size = deal(room().x, true);
  if (scroll_) scroll_->setContent(size + pads(), sideways());
}

void ListView::resizeToFit(int items, float minSize) {
  auto flow = flowing(room().x);
  int count = 0;
  for (size_t i = 0; i < children_.size(); ++i) {
    Element& child = *children_[i];
    if (folds_ && !child.visible_) continue;
    // Folded entries do not count towards items; a negative number means all.
    if (items >= 0 && count++ == items) break;
    flow.next(entrySize(child, room().x));
  }
  if (flow_ == ListFlow::Row)
    set_width(std::max(flow.size.x + pads().x, minSize));
  else
    set_height(std::max(flow.size.y + pads().y, minSize));
}

// --- Looks

void ListView::style(const Spec& spec, WordSet words) {
  if (words & bit(Word::Flow)) {
    // Indexed by FlowKind; a list has no box flow, so box becomes a column.
    static constexpr ListFlow flows[] = {ListFlow::Column, ListFlow::Row, ListFlow::Column, ListFlow::Wrap,
                                         ListFlow::Grid};
    flow_ = flows[int(spec.choice<FlowKind>(Word::Flow, FlowKind::Column))];
  }
  if (words & bit(Word::Gap)) gap_ = {spec.number(Word::Gap), spec.number(Word::Gap)};
  if (words & bit(Word::Cols)) columns_ = int(spec.number(Word::Cols));
  if (words & bit(Word::Item)) defaultItem_ = spec.text(Word::Item);
  // iw=* becomes a huge width, which entrySize() cuts down to the width at hand.
  if (words & bit(Word::ItemW)) itemSize_.x = spec.share(Word::ItemW) ? 1e6f : spec.number(Word::ItemW, -1);
  if (words & bit(Word::ItemH)) itemSize_.y = spec.number(Word::ItemH, -1);
  if (words & bit(Word::ItemSkin)) itemSkin_ = Skin::find(spec.text(Word::ItemSkin));
  if (words & bit(Word::Select)) selectionMode_ = spec.choice(Word::Select, SelectionMode::Single);
  if (words & bit(Word::Sets) && parent_) setsController_ = parent_->getControllerIndex(spec.text(Word::Sets));
  Component::style(spec, words & ~bit(Word::Sets));
}

void ListView::onDispose() {
  itemRenderer = nullptr;  // it may hold whoever has this list
  itemProvider = nullptr;
  // The pools are taken away before anything is disposed, so an entry that reaches back to the
  // list can't change them under the loop. Spares are no longer children, so they are disposed
  // here.
  for (auto& [kind, pool] : std::exchange(pools_, {}))
    for (auto& entry : pool) entry->Dispose();
  Component::onDispose();
}

}  // namespace Tolvaran::UI

#include "uikit/list_view.inc"
