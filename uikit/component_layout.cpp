/*
 * Applies a layout to a component and works out sizes and places from it. takeLayout styles the
 * parts and marks the component; childChanged carries such marks up to the holders. Later
 * layoutNow gives the component its own place and, if it is marked, arranges what it holds. Parts
 * of the package are placed by Layout, children added by code by placeFree.
 */
#include "uikit/component.h"
#include "uikit/group.h"
#include "uikit/layout/layout.h"
#include "uikit/scroll_pane.h"
#include "uikit/settings.h"
#include "uikit/showing.h"

namespace Tolvaran::UI {

void Component::takeLayout(const Blueprint* blueprint) {
  auto old = std::exchange(blueprint_, blueprint);
  auto take = [&](Element& element, int node, int oldNode) {
    if (node < 0) return;
    auto& spec = blueprint->nodes[node].spec(pages_.data());
    WordSet words = spec.words();
    // Words that only the old layout had are styled too, so that they return to their defaults
    // instead of keeping old values.
    words |= old && oldNode >= 0 ? old->nodes[oldNode].base.words() : bit(Word::Font);  // texts always have one
    words &= ~element.byCode_;
    // The component's own spec_ comes from its holder's layout and must not be replaced here.
    if (&element != this) element.spec_ = &spec;
    element.style(spec, words);
    element.byCode_ &= ~words;
  };
  take(*this, 0, old ? 0 : -1);
  for (size_t i = 0; i < parts_.size(); ++i) {
    auto& part = *parts_[i];
    part.spec_ = nullptr;
    part.measuredFor_ = -1;
    part.group_ = blueprint->groupOf[i] < 0 ? nullptr : dynamic_cast<Group*>(parts_[blueprint->groupOf[i]].get());
    take(part, blueprint->nodeOf[i], old ? old->nodeOf[i] : -1);
  }
  showPages();
  layoutPending_ = true;
  contentChanged();
}

void Component::childChanged() {
  for (auto c = this; c; c = c->parent_) {
    // One that bears both marks ends the walk, since those above it were marked along with it.
    if (c->layoutPending_ && c->measuredFor_ < 0) break;
    c->layoutPending_ = true;
    c->measuredFor_ = -1;
  }
}

Vec2 Component::contentSize(float width) { return blueprint_ ? Layout(*this).measure(width) : size_; }

Vec2 Component::naturalSize(float width) {
  if (!blueprint_) return contentSize(width);
  auto& s = blueprint_->nodes[0].spec(pages_.data());
  // NAN stands for a side that the content decides.
  float w = s.hasLength(Word::W) ? s.number(Word::W) : s.share(Word::W) ? width : NAN;
  float h = s.hasLength(Word::H) ? s.number(Word::H) : NAN;
  if (std::isnan(w) || std::isnan(h)) {
    const float bar = scroll_ ? scroll_->forBar() : 0;  // its lines break beside it
    // With a width of 300, a greatest width of 200 and a bar of 10, the content is measured at 190
    // and gets the 10 back afterwards.
    const float room = std::isnan(w) ? std::min(width, s.number(Word::MaxW, width)) : w;
    const Vec2 content = contentSize(std::max(0.f, room - bar)) + Vec2{bar, 0};
    if (std::isnan(w)) w = std::max(std::min(content.x, s.number(Word::MaxW, content.x)), s.number(Word::MinW));
    if (std::isnan(h)) h = std::max(std::min(content.y, s.number(Word::MaxH, content.y)), s.number(Word::MinH));
  }
  return {w, h};
}

float Component::heightAt(float width) {
  // Only a fixed width together with an open height needs measuring anew, and only if the list
  // gives another width.
  const Spec* own = blueprint_ ? &blueprint_->nodes[0].spec(pages_.data()) : nullptr;
  if (!own || !own->hasLength(Word::W) || own->hasLength(Word::H) || own->number(Word::W) == width)
    return measure(width).y;
  const float content = contentSize(width).y;
  return std::max(std::min(content, own->number(Word::MaxH, content)), own->number(Word::MinH));
}

void Component::layoutNow() {
  if (!parent_ || !spec_) {
    if (parent_)
      parent_->placeFree(*this);
    else if (!isRoot()) {
      Vec2 natural = measure(Settings::width);
      place({at_.x, at_.y, natural.x, natural.y});
    }
  } else if (!placed_ && parent_->blueprint_) {
    Layout(*parent_).placeHidden(*this);
  }
  if (layoutPending_) arrangeNow();
}

void Component::arrangeNow() {
  // Cleared before the work, so that a change during arrange sets it again and isn't lost.
  layoutPending_ = false;
  arrange();
}

void Component::arrange() {
  if (scroll_) {
    scroll_->arrange();
  } else if (blueprint_) {
    Layout(*this).arrange(size_);
  }
  for (size_t i = 0; i < children_.size(); ++i)  // a list among them may ask a script for its rows
    if (Element& child = *children_[i]; !child.spec_ && child.shownHere()) placeFree(child);
}

// Children that code has added keep the place it gave them.
void Component::placeFree(Element& child) {
  std::optional<Showing> turn;
  if (isRoot()) turn.emplace(&child);
  if (child.staysFilled_) {
    // Marked as set by code, so the size below is taken as it is and not measured.
    child.byCode_ |= bit(Word::W, Word::H);
    Vec2 old = std::exchange(child.size_, size_);
    if (old != size_) child.resized();
  }
  Vec2 natural = child.byCode_ & bit(Word::W) && child.byCode_ & bit(Word::H)
                     ? child.size_
                     : child.measure(child.byCode_ & bit(Word::W) ? child.size_.x : size_.x);
  child.place({child.at_.x, child.at_.y, natural.x, natural.y});
  // Cut to whole numbers: a child 50 wide in a holder of 101 stands at 25, not 25.5.
  if (child.staysCentred_)
    child.at_ = {std::trunc((size_.x - child.size_.x) / 2), std::trunc((size_.y - child.size_.y) / 2)};
}

}  // namespace Tolvaran::UI
