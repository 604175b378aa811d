/*
 * Places the nodes of a blueprint in two recursive passes. Measuring goes from measureItem()
 * through measureBox() into the kids and answers sizes; arranging goes from arrangeItem() through
 * arrangeBox() downwards and hands elements their rectangles. Arranging measures the kids again
 * for the room they really get, as no sizes are kept between the passes. Anchored kids hang on the
 * edges of their box and take no part in its flow. Both passes skip hidden nodes and read the
 * words for the component's current pages.
 */
#include "uikit/layout/layout.h"

namespace Tolvaran::UI {
namespace {

bool anchored(const Spec& s) {
  return s.has(Word::L) || s.has(Word::T) || s.has(Word::R) || s.has(Word::B) || s.has(Word::CX) || s.has(Word::CY) ||
         s.has(Word::Fill);
}

// The least is applied last and wins over a smaller most: 100 with most 50 and least 80 gives 80.
float within(const Spec& s, float v, Word least, Word most) {
  if (s.has(most)) v = std::min(v, s.number(most));
  return std::max(v, s.number(least));
}

}  // namespace

Layout::Item Layout::item(const LayoutNode& node) const {
  Element* element = node.child < 0 ? nullptr : component_.parts_[node.child].get();
  // An element's own spec goes before the node's, except for boxes, whose contents measureBox()
  // and arrangeBox() lay out by the node's spec.
  const Spec* spec = element && !node.box && element->spec_ ? element->spec_ : &node.spec(component_.pages_.data());
  return {&node, spec, element, {}};
}

bool Layout::shown(const LayoutNode& node) const {
  if (node.child >= 0) {
    auto& part = *component_.parts_[node.child];
    if (part.parent_ != &component_ || !part.shownHere()) return false;
  }
  if (!node.box) return true;
  if (!holds(node.on, component_.pages_.data())) return false;
  // A box vanishes with its last visible kid, so that no gap is left for it, unless its base words
  // fix both sizes.
  if (node.base.has(Word::W) && node.base.has(Word::H)) return true;
  return std::any_of(node.kids.begin(), node.kids.end(), [&](int kid) { return shown(plan_.nodes[kid]); });
}

std::vector<Layout::Item> Layout::flowing(const LayoutNode& box, const Spec& spec) const {
  std::vector<Item> items;
  if (spec.choice<FlowKind>(Word::Flow) == FlowKind::Box) return items;
  items.reserve(box.kids.size());
  for (int kid : box.kids) {
    auto& node = plan_.nodes[kid];
    if (!shown(node)) continue;
    auto it = item(node);
    if (!anchored(*it.spec)) items.push_back(it);
  }
  return items;
}

// --- Sizes

Vec2 Layout::measureItem(const Item& item, float width) {
  auto& s = *item.spec;
  auto* e = item.element;
  // NAN marks a side that is still open. Code comes first, then a length from the layout, then the
  // natural size, and only the natural size is kept within the limits. With a width of 200 and no
  // height, the content is measured in 200 to find its height.
  float w = NAN, h = NAN;
  if (e && e->byCode_ & bit(Word::W))
    w = e->size_.x;
  else if (s.hasLength(Word::W))
    w = s.number(Word::W);
  if (e && e->byCode_ & bit(Word::H))
    h = e->size_.y;
  else if (s.hasLength(Word::H))
    h = s.number(Word::H);
  if (!std::isnan(w) && !std::isnan(h)) return {w, h};
  float room = std::isnan(w) ? std::min(width, s.number(Word::MaxW, width)) : w;
  Vec2 natural = item.node->box ? measureBox(*item.node, room) : e->measure(room);
  return {std::isnan(w) ? within(s, natural.x, Word::MinW, Word::MaxW) : w,
          std::isnan(h) ? within(s, natural.y, Word::MinH, Word::MaxH) : h};
}

Vec2 Layout::measureBox(const LayoutNode& box, float width) {
  auto& s = box.spec(component_.pages_.data());
  Pads pads(s);
  float room = std::max(0.f, width - pads.left - pads.right);
  Vec2 size;
  auto items = flowing(box, s);
  float gaps = s.number(Word::Gap) * std::max<int>(0, int(items.size()) - 1);
  switch (s.choice<FlowKind>(Word::Flow)) {
    case FlowKind::Row:
      dealRow(items, s.number(Word::Gap), room);
      // A share counts with no more than its content needs, or it would claim all the room: a
      // share dealt 200 but needing 80, beside a fixed 100, makes 180 and the gaps.
      for (auto& i : items) size = {size.x + std::min(i.size.x, i.needs), std::max(size.y, i.size.y)};
      size.x += gaps;
      break;
    case FlowKind::Column:
      // The height is not known yet: NAN keeps shares at their natural height, and the gap is 0
      // because the gaps are added below.
      dealColumn(items, 0, room, NAN);
      for (auto& i : items) size = {std::max(size.x, i.size.x), size.y + i.size.y};
      size.y += gaps;
      break;
    case FlowKind::Wrap:
    case FlowKind::Grid: size = dealLines(items, s, room, nullptr); break;
    case FlowKind::Box:
      for (int kid : box.kids) {
        auto& node = plan_.nodes[kid];
        if (!shown(node)) continue;
        auto i = item(node);
        auto& k = *i.spec;
        if (k.has(Word::Fill) || (k.has(Word::L) && k.has(Word::R))) continue;
        Vec2 m = measureItem(i, room);
        if (k.share(Word::W)) m.x = 0;
        // A shift from the centre counts twice, since the box has to grow on both sides to stay
        // centred: a width of 50 moved by 10 needs 70.
        float x = k.has(Word::CX) ? 2 * std::abs(k.number(Word::CX)) : k.number(Word::L) + k.number(Word::R);
        float y = k.has(Word::CY) ? 2 * std::abs(k.number(Word::CY)) : k.number(Word::T) + k.number(Word::B);
        size = {std::max(size.x, m.x + x), std::max(size.y, m.y + y)};
      }
  }
  return size + Vec2{pads.left + pads.right, pads.top + pads.bottom};
}

// Deals out the width of a row: items with a size of their own take it, the others share what is left.
void Layout::dealRow(std::vector<Item>& items, float gap, float width) {
  // For 300 with a gap of 10, one item of 80 and two shares: 300 - 20 - 80 leaves 200, so 100
  // each. Items with their own size are measured in order, each in what those before it left.
  float left = width - gap * std::max<int>(0, int(items.size()) - 1);
  int shares = 0;
  for (auto& i : items) {
    if (i.spec->share(Word::W) && !(i.element && i.element->byCode_ & bit(Word::W))) {
      ++shares;
      continue;
    }
    i.size = measureItem(i, std::max(0.f, left));
    i.needs = i.size.x;
    left -= i.size.x;
  }
  if (!shares) return;
  float share = std::max(0.f, left) / float(shares);
  for (auto& i : items) {
    // Has to be the same test as in the first loop, or an item would get no size or get two.
    if (!i.spec->share(Word::W) || (i.element && i.element->byCode_ & bit(Word::W))) continue;
    const float width = within(*i.spec, share, Word::MinW, Word::MaxW);
    const Vec2 natural = measureItem(i, width);
    i.size = {width, natural.y};
    i.needs = natural.x;
  }
}

void Layout::dealColumn(std::vector<Item>& items, float gap, float width, float height) {
  // A height of NAN means it is open; then no item counts as a share and all keep their measured
  // heights.
  float left = height - gap * std::max<int>(0, int(items.size()) - 1);
  int shares = 0;
  for (auto& i : items) {
    i.size = measureItem(i, width);
    if (i.spec->share(Word::H) && !std::isnan(height))
      ++shares;
    else
      left -= i.size.y;
  }
  for (auto& i : items)
    if (shares && i.spec->share(Word::H))
      i.size.y = within(*i.spec, std::max(0.f, left) / float(shares), Word::MinH, Word::MaxH);
}

// Lines from left to right, as many as it takes; a grid has columns of equal width.
Vec2 Layout::dealLines(std::vector<Item>& items, const Spec& box, float width, std::vector<Vec2>* places) {
  float gap = box.number(Word::Gap);
  bool grid = box.choice<FlowKind>(Word::Flow) == FlowKind::Grid;
  float column = 0;
  int columns = int(box.number(Word::Cols));
  for (auto& i : items) {
    const bool shares = i.spec->share(Word::W);
    if (grid && shares) continue;  // measured below, for its column
    i.size = measureItem(i, width);
    // In a wrap, a share is as wide as the area and so gets a line to itself.
    i.size.x = shares ? width : std::min(i.size.x, width);
    if (!shares) column = std::max(column, i.size.x);
  }
  if (grid) {
    // Adding one gap evens out that n columns have n - 1 gaps: width 320, gap 10 and column 100
    // give 330.5 / 110, so 3. The half allows for rounding, and the inner max prevents a division
    // by 0.
    if (columns <= 0) columns = std::max(1, int((width + gap + 0.5f) / std::max(1.f, column + gap)));
    for (auto& i : items)
      if (i.spec->share(Word::W)) {
        column = (width - gap * float(columns - 1)) / float(columns);
        i.size = {column, measureItem(i, column).y};
      }
  }
  Vec2 at, size;
  float line = 0;
  int count = 0;
  for (auto& i : items) {
    bool full = grid ? count == columns : count > 0 && at.x + i.size.x > width + 0.5f;
    if (full) {
      at = {0, at.y + line + gap};
      line = 0;
      count = 0;
    }
    if (places) places->push_back(at);
    size.x = std::max(size.x, at.x + i.size.x);
    at.x += (grid ? column : i.size.x) + gap;
    line = std::max(line, i.size.y);
    ++count;
  }
  return {size.x, at.y + line};
}

// --- Places

void Layout::arrangeItem(const Item& item, const Rect& rect) {
  Rect r = rect;
  if (item.element) {
    item.element->place(r);
    // Read back, so that the contents follow where the element really is, whatever place() made of
    // the rectangle.
    r = {item.element->at_.x, item.element->at_.y, item.element->size_.x, item.element->size_.y};
  }
  if (item.node->box) arrangeBox(*item.node, r);
}

void Layout::arrangeBox(const LayoutNode& box, const Rect& rect) {
  auto& s = box.spec(component_.pages_.data());
  Pads pads(s);
  auto flow = s.choice<FlowKind>(Word::Flow);
  for (int kid : box.kids) {
    auto& node = plan_.nodes[kid];
    if (!shown(node)) continue;
    auto i = item(node);
    if (flow == FlowKind::Box || anchored(*i.spec)) arrangeAnchored(i, rect, pads);
  }
  if (flow == FlowKind::Box) return;
  Rect area{rect.x + pads.left, rect.y + pads.top, std::max(0.f, rect.width - pads.left - pads.right),
            std::max(0.f, rect.height - pads.top - pads.bottom)};
  if (flow == FlowKind::Row || flow == FlowKind::Column) return arrangeLine(box, s, area, flow == FlowKind::Row);
  auto items = flowing(box, s);
  std::vector<Vec2> places;
  dealLines(items, s, area.width, &places);
  for (size_t i = 0; i < items.size(); ++i)
    arrangeItem(items[i], {area.x + places[i].x, area.y + places[i].y, items[i].size.x, items[i].size.y});
}

void Layout::arrangeAnchored(const Item& item, const Rect& holder, const Pads& pads) {
  auto& s = *item.spec;
  // Counts from the outer edges, without the pads, and goes before all other anchors.
  if (s.has(Word::Fill)) {
    float d = s.number(Word::Fill);
    return arrangeItem(item, {holder.x + d, holder.y + d, holder.width - 2 * d, holder.height - 2 * d});
  }
  float innerWidth = holder.width - pads.left - pads.right, innerHeight = holder.height - pads.top - pads.bottom;
  bool wide = s.has(Word::L) && s.has(Word::R), high = s.has(Word::T) && s.has(Word::B);
  float room = wide ? holder.width - s.number(Word::L) - s.number(Word::R) : innerWidth;
  Vec2 size = measureItem(item, room);
  if (wide || s.share(Word::W)) size.x = room;
  if (s.share(Word::H)) size.y = innerHeight;
  if (high) size.y = holder.height - s.number(Word::T) - s.number(Word::B);
  // Near goes before far and far before centre; the pad counts only when none is given. From 0,
  // with length 200 and own size 50, far 10 gives 140 and centre 5 gives 80.
  auto along = [&](Word near, Word far, Word centre, float start, float length, float own, float pad) {
    if (s.has(near)) return start + s.number(near);
    if (s.has(far)) return start + length - s.number(far) - own;
    if (s.has(centre)) return start + (length - own) / 2 + s.number(centre);
    return start + pad;
  };
  float x = along(Word::L, Word::R, Word::CX, holder.x, holder.width, size.x, pads.left);
  float y = along(Word::T, Word::B, Word::CY, holder.y, holder.height, size.y, pads.top);
  arrangeItem(item, {x, y, size.x, size.y});
}

// However long a text is, what stands beside or below it keeps its place: the largest items give way, down to a common
// size. Answers how much that made.
float Layout::makeRoom(std::vector<Item>& items, bool row, float lack) {
  const Word along = row ? Word::W : Word::H;
  std::vector<float*> sizes;
  for (auto& i : items)
    if (!i.spec->has(along) && !(i.element && i.element->byCode_ & bit(along)))
      sizes.push_back(row ? &i.size.x : &i.size.y);
  std::ranges::sort(sizes, std::greater(), [](float* size) { return *size; });
  float sum = 0, most = 0;
  // Sizes 200, 120 and 50 with a lack of 90: the first alone would sink to 110, below 120, so the
  // second joins and both go to (320 - 90) / 2 = 115, while 50 stays.
  for (size_t i = 0; i < sizes.size() && *sizes[i] > most; ++i) {
    sum += *sizes[i];
    most = std::max(0.f, (sum - lack) / float(i + 1));
  }
  float made = 0;
  for (float* size : sizes)
    if (*size > most) made += std::exchange(*size, most) - most;
  return made;
}

void Layout::arrangeLine(const LayoutNode& box, const Spec& spec, const Rect& area, bool row) {
  auto items = flowing(box, spec);
  if (items.empty()) return;
  float gap = spec.number(Word::Gap);
  if (row)
    dealRow(items, gap, area.width);
  else
    dealColumn(items, gap, area.width, area.height);

  float used = gap * float(items.size() - 1);
  for (auto& i : items) used += row ? i.size.x : i.size.y;
  // Negative when the items do not fit; packed to the centre, they then stick out evenly at both
  // ends.
  float left = (row ? area.width : area.height) - used, at = 0;
  const bool cuts = spec.has(Word::Shrink);
  if (cuts && left < 0) left += makeRoom(items, row, -left);
  auto pack = spec.choice<PackTo>(Word::Pack);
  if (pack == PackTo::Center) at = left / 2;
  if (pack == PackTo::End) at = left;
  // A surplus of 60 among 4 items widens the 3 gaps by 20 each; too little room never narrows
  // them.
  if (pack == PackTo::Between && items.size() > 1) gap += std::max(0.f, left) / float(items.size() - 1);

  auto boxAlign = spec.choice<AlignTo>(Word::Align);
  Word across = row ? Word::H : Word::W;
  for (auto& i : items) {
    float full = row ? area.height : area.width, own = row ? i.size.y : i.size.x;
    if (!row || cuts) own = std::min(own, full);
    auto align = i.spec->choice<AlignTo>(Word::Self, boxAlign);
    bool wholeBox = !row && i.node->box && !i.spec->has(Word::Fit);  // rows in a column are as wide as it
    bool sized = i.spec->hasLength(across) || (i.element && i.element->byCode_ & bit(across));
    if (i.spec->share(across) || (!sized && (align == AlignTo::Stretch || wholeBox))) own = full;
    float offset = align == AlignTo::Center ? (full - own) / 2 : align == AlignTo::End ? full - own : 0;
    Rect r =
        row ? Rect{area.x + at, area.y + offset, i.size.x, own} : Rect{area.x + offset, area.y + at, own, i.size.y};
    arrangeItem(i, r);
    at += (row ? i.size.x : i.size.y) + gap;
  }
}

void Layout::placeHidden(Element& element) {
  auto& parts = component_.parts_;
  size_t index = std::find(parts.begin(), parts.end(), &element) - parts.begin();
  if (index == parts.size() || plan_.nodeOf[index] < 0) {
    Vec2 size = element.measure(component_.size_.x);
    return element.place({0, 0, size.x, size.y});
  }
  // Placed against the whole component even if its node sits in a row: without anchors it lands at
  // the padded corner.
  arrangeAnchored(item(plan_.nodes[plan_.nodeOf[index]]), {0, 0, component_.size_.x, component_.size_.y},
                  Pads(plan_.nodes[0].spec(component_.pages_.data())));
}

}  // namespace Tolvaran::UI
