#include "core/state/raised.h"
#include "uikit/button.h"
#include "uikit/list_view.h"
#include "uikit/package.h"
#include "uikit/scroll_pane.h"

// Virtual lists: entries exist for the items in view only.
namespace Tolvaran::UI {

void ListView::setVirtual(bool loop) {
  removeChildrenToPool();
  virtual_ = true;
  loops_ = loop;
  if (!scroll_) scroll_ = make<ScrollPane>(this);
}

void ListView::refreshVirtualList() {
  if (!virtual_) return;
  for (auto& child : children_) child->contentChanged();
  firstItem_ = 0;
  for (int i = get_childCount(); i-- > 0;) removeChildToPoolAt(i);
  settle();
  contentChanged();
  layoutPending_ = true;
  settle();
}

int ListView::getFirstItemInView() const {
  settle();
  if (!scroll_) return 0;
  for (int i = 0; i < get_childCount(); ++i) {
    Vec2 end = children_[i]->at_ + children_[i]->size_;
    if (sideways() ? end.x > scroll_->at_.x : end.y > scroll_->at_.y) return childIndexToItemIndex(i) % get_numItems();
  }
  return 0;
}

// What each item takes by the layout; where that leaves it to the entries, as much as one of them.
Vec2 ListView::sampleSize(float width) {
  Vec2 size = itemSize_;
  if (!sizes_.empty() && (size.x < 0 || size.y < 0)) {
    Ref<Component> sample =
        children_.empty() ? take(itemProvider ? itemProvider(0) : Str()) : children_[0]->asComponent();
    if (sample) size = entrySize(*sample, width);
    if (sample && !sample->parent_) keepSpare(Ref<Element>(sample));
  }
  return {std::max(size.x, 1.f), std::max(size.y, 1.f)};
}

// Fills the places with the items from `first` on. Entries that stay in view are kept as they are, the others move to
// new items. Tells whether an item proves to be of another size.
bool ListView::showItems(int first, const std::vector<Rect>& places, float width) {
  const int items = get_numItems(), count = int(places.size());
  const auto itemAt = [&](int i) { return (first + items + i) % items; };
  std::vector<Ref<Element>> old(std::move(children_)), now(count);
  children_.clear();
  for (size_t i = 0; i < old.size(); ++i)
    if (const int place = firstItem_ + int(i) - first; place >= 0 && place < count)
      now[place] = std::exchange(old[i], nullptr);
  std::vector<char> fresh(count);
  for (int i = 0; i < count; ++i) {
    if (now[i]) continue;
    fresh[i] = 1;
    Str kind = itemProvider ? itemProvider(itemAt(i)) : defaultItem_;
    auto info = Package::find(kind);
    for (auto& spare : old)
      if (spare && spare->asComponent() && spare->asComponent()->info_ == info) {
        now[i] = std::exchange(spare, nullptr);
        break;
      }
  }
  for (auto& spare : old)
    if (spare) {
      spare->parent_ = nullptr;
      if (spare->onStage_) spare->stageChanged(false);
      keepSpare(spare);
    }
  firstItem_ = first;
  bool isOther = false;
  for (int i = 0; i < count; ++i) {
    const int item = itemAt(i);
    if (now[i])
      children_.push_back(now[i]);
    else
      now[i] = addItemFromPool(itemProvider ? itemProvider(item) : Str());
    if (!now[i]) break;
    Element& entry = *now[i];  // it may have heard that it is shown, and be gone from the list again
    if (auto button = dynamic_cast<Button*>(&entry)) button->set_selected(selected_.count(item));
    if (fresh[i] && itemRenderer) itemRenderer(item, &entry);
    Vec2 size = entrySize(entry, width);
    isOther |= size != (sizes_[item].y < 0 ? usual_ : sizes_[item]);
    sizes_[item] = size;
    if (flow_ == ListFlow::Column) size.x = width;
    entry.place({places[i].x, places[i].y, size.x, size.y});
  }
  return isOther;
}

// A list that loops has rows for all items three times, and goes on both ways from the middle ones.
void ListView::fillView() {
  if (filling_ || !scroll_) return;
  std::optional<Raised> filling(std::in_place, filling_);
  const int items = get_numItems(), before = loops_ && items > 1 ? items : 0, rows = items + 2 * before;
  auto along = [this](auto& of) -> auto& { return sideways() ? of.x : of.y; };
  float begin = 0, round = 0;  // where the items begin, and how far on they begin again
  const float width = room().x;
  usual_ = sampleSize(width);
  for (int turn = 0; turn < 3; ++turn) {
    // One long item says nothing of the others: each unseen one would leave as much empty room.
    if (flow_ == ListFlow::Column)
      for (Vec2 known : sizes_)
        if (known.y > 0) usual_.y = std::min(usual_.y, known.y);
    auto flow = flowing(width);
    if (flow.columns == 0 && flow_ == ListFlow::Grid)
      flow.columns = std::max(1, int((width + gap_.x + 0.5f) / (usual_.x + gap_.x)));
    Rect view = scroll_->view();
    int first = -1;
    size_t seen = 0;
    std::vector<Rect> places;  // from the first item in view to the last
    for (int i = 0; i < rows; ++i) {
      Vec2 known = sizes_[i % items];
      Rect r = flow.next(known.y < 0 ? usual_ : known);
      if (i == 0) begin = along(r);
      if (i == items) round = along(r) - begin;
      bool inView = sideways() ? r.x < view.right() && r.right() > view.x : r.y < view.bottom() && r.bottom() > view.y;
      if (first < 0 && !inView) continue;
      if (first < 0) first = i;
      places.push_back(r);
      if (inView) seen = places.size();
    }
    places.resize(seen);
    scroll_->setContent(flow.size + pads(), sideways());
    if (!showItems(std::max(first, 0) - before, places, width)) break;
  }
  filling.reset();
  float& at = along(scroll_->at_);
  if (round <= 0 || (at >= round && at < 2 * round)) return;
  int rounds = 1 - int(std::floor(at / round));  // all look alike, so nobody sees the jump
  at += float(rounds) * round;
  firstItem_ += rounds * items;
  fillView();
}

void ListView::scrolled() {
  if (virtual_) fillView();
}

}  // namespace Tolvaran::UI
