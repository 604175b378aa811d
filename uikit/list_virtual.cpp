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

// Entries for the items in view: those that stay are kept as they are, the others move to their new rows.
// A list that loops has rows for all items three times, and goes on both ways from the middle ones.
void ListView::fillView() {
  if (filling_ || !scroll_) return;
  std::optional<Raised> filling(std::in_place, filling_);
  const int items = get_numItems(), before = loops_ && items > 1 ? items : 0, rows = items + 2 * before;
  auto along = [this](auto& of) -> auto& { return sideways() ? of.x : of.y; };
  float begin = 0, round = 0;  // where the items begin, and how far on they begin again
  float width = room().x;
  Vec2 usual = itemSize_;
  if (!sizes_.empty() && (usual.x < 0 || usual.y < 0)) {
    Ref<Component> sample =
        children_.empty() ? take(itemProvider ? itemProvider(0) : Str()) : children_[0]->asComponent();
    if (sample) usual = entrySize(*sample, width);
    if (sample && !sample->parent_) keepSpare(Ref<Element>(sample));
  }
  usual = {std::max(usual.x, 1.f), std::max(usual.y, 1.f)};

  for (int turn = 0; turn < 3; ++turn) {
    // One long item says nothing of the others: each unseen one would leave as much empty room.
    if (flow_ == ListFlow::Column)
      for (Vec2 known : sizes_)
        if (known.y > 0) usual.y = std::min(usual.y, known.y);
    usual_ = usual;
    auto flow = flowing(width);
    if (flow.columns == 0 && flow_ == ListFlow::Grid)
      flow.columns = std::max(1, int((width + gap_.x + 0.5f) / (usual.x + gap_.x)));
    Rect view = scroll_->view();
    int first = -1, last = -1;
    std::vector<Rect> places;
    for (int i = 0; i < rows; ++i) {
      Vec2 known = sizes_[i % items];
      Rect r = flow.next(known.y < 0 ? usual : known);
      if (i == 0) begin = along(r);
      if (i == items) round = along(r) - begin;
      bool inView = sideways() ? r.x < view.right() && r.right() > view.x : r.y < view.bottom() && r.bottom() > view.y;
      if (!inView) continue;
      if (first < 0) first = i;
      last = i;
      places.push_back(r);
    }
    scroll_->setContent(flow.size + pads(), sideways());
    int count = first < 0 ? 0 : last - first + 1;

    std::vector<Ref<Element>> old(std::move(children_)), now(count);
    children_.clear();
    for (size_t i = 0; i < old.size(); ++i) {
      int item = before + firstItem_ + int(i);
      if (first >= 0 && item >= first && item <= last) now[item - first] = std::exchange(old[i], nullptr);
    }
    std::vector<char> fresh(count);
    for (int i = 0; i < count; ++i) {
      if (now[i]) continue;
      fresh[i] = 1;
      Str kind = itemProvider ? itemProvider((first + i) % items) : defaultItem_;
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
    firstItem_ = std::max(first, 0) - before;
    bool moved = false;
    for (int i = 0; i < count; ++i) {
      int item = (first + i) % items;
      if (now[i])
        children_.push_back(now[i]);
      else
        now[i] = addItemFromPool(itemProvider ? itemProvider(item) : Str());
      if (!now[i]) break;
      Element& entry = *now[i];  // it may have heard that it is shown, and be gone from the list again
      if (auto button = dynamic_cast<Button*>(&entry)) button->set_selected(selected_.count(item));
      if (fresh[i] && itemRenderer) itemRenderer(item, &entry);
      Vec2 size = entrySize(entry, width);
      moved |= size != (sizes_[item].y < 0 ? usual : sizes_[item]);
      sizes_[item] = size;
      if (flow_ == ListFlow::Column) size.x = width;
      entry.place({places[i].x, places[i].y, size.x, size.y});
    }
    if (!moved) break;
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
