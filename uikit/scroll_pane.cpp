/*
 * Keeps the scroll position of a component's content and changes it by wheel, drag, grip, coasting
 * and tween. setContent() stores the content's size, limit() derives the furthest position from
 * it, and moveTo(), drags and update() clamp at_ to that range and report through scrolled(). What
 * a drag pulls past an edge goes into beyond_, which offset() adds when drawing until update() has
 * let it fade.
 */
#include "uikit/scroll_pane.h"

#include "engine/app/time.h"
#include "uikit/layout/layout.h"
#include "uikit/look.h"
#include "uikit/pointer.h"
#include "uikit/skin.h"
#include "uikit/tweens.h"

namespace Tolvaran::UI {

// Code that still holds the pane finds an empty component in it.
void ScrollPane::leaveOwner() {
  // Allocated once and not destroyed, so the borrowed pointer stays valid for panes that outlive
  // their owner, even at exit.
  static auto& nobody = *new Ref<Component>(make<Component>());
  owner_ = nobody;
}

float ScrollPane::get_contentWidth() const {
  owner_->settle();
  return content_.x;
}
float ScrollPane::get_contentHeight() const {
  owner_->settle();
  return content_.y;
}
float ScrollPane::get_viewWidth() const {
  owner_->settle();
  return owner_->size_.x;
}
float ScrollPane::get_viewHeight() const {
  owner_->settle();
  return owner_->size_.y;
}

// --- Place

Vec2 ScrollPane::limit() const {
  Vec2 view = owner_->size_;
  return sideways_ ? Vec2{std::max(0.f, content_.x - view.x), 0} : Vec2{0, std::max(0.f, content_.y - view.y)};
}

Rect ScrollPane::view() const { return {offset().x, offset().y, owner_->size_.x, owner_->size_.y}; }

void ScrollPane::arrange() {
  Vec2 room = this->room(), size = owner_->contentSize(room.x);
  // Content shorter than the view is laid out over the full height of the view, while setContent()
  // gets its measured size.
  if (owner_->blueprint_) Layout(*owner_).arrange({room.x, std::max(size.y, room.y)});
  setContent(size, false);
}

void ScrollPane::setContent(Vec2 size, bool sideways) {
  content_ = size;
  sideways_ = sideways;
  Vec2 most = limit();
  // Content may have shrunk since the last layout. This correction sends no Scroll event.
  at_ = {std::clamp(at_.x, 0.f, most.x), std::clamp(at_.y, 0.f, most.y)};
}

void ScrollPane::moveTo(Vec2 to, bool animated) {
  // Pending layout may change the content's size, and limit() reads it.
  owner_->settle();
  Vec2 most = limit();
  to = {std::clamp(to.x, 0.f, most.x), std::clamp(to.y, 0.f, most.y)};
  // Otherwise update() would go on coasting away from the new place.
  speed_ = beyond_ = {};
  if (animated) {
    Vec2 from = at_;
    Tweens::number(owner_, 0, 1, 0.25f, [this, from, to](float part) {
      at_ = from + (to - from) * part;
      scrolled();
    });
    return;
  }
  if (to == at_) return;
  at_ = to;
  scrolled();
}

// The items of a virtual list are measured when they come into view: the last ones may be longer than was expected.
void ScrollPane::scrollBottom(bool animated) {
  constexpr int MostTurns = 10;
  moveTo(limit(), animated);
  // Each moveTo() may lengthen the content, so limit() is read anew until at_ has reached it. The
  // cap ends the loop if the two don't meet.
  for (int turn = 0; !animated && at_ != limit() && turn < MostTurns; ++turn) moveTo(limit());
}

void ScrollPane::scrolled() {
  owner_->scrolled();
  owner_->send(EventType::Scroll);
}

void ScrollPane::scrollToView(Element* element, bool animated, bool toTop) {
  if (!element) return;
  owner_->settle();
  Vec2 corner = element->at_;
  // Positions are relative to the parent, so those of the holders in between are added up to the
  // owner.
  for (auto p = element->parent_; p && p != owner_; p = p->parent_) corner += p->at_;
  scrollToRect({corner.x, corner.y, element->size_.x, element->size_.y}, animated, toTop);
}

void ScrollPane::scrollToRect(const Rect& r, bool animated, bool toTop) {
  owner_->settle();
  auto along = [&](float at, float view, float start, float length) {
    // Moves as little as it can. With at 100 and a view of 200, an item from 250 to 350 gives 350
    // - 200 = 150, and one from 150 to 250 stays at 100. An item that begins earlier or is longer
    // than the view is shown from its start.
    if (toTop || start < at || length > view) return start;
    return std::max(at, start + length - view);
  };
  moveTo({along(at_.x, owner_->size_.x, r.x, r.width), along(at_.y, owner_->size_.y, r.y, r.height)}, animated);
}

// --- Wheel, drag, inertia

void ScrollPane::react(Event& event) {
  Vec2 most = limit();
  bool scrolls = most.x > 0 || most.y > 0;
  if (event.type == EventType::Wheel && wheel_ && scrolls) {
    float way = -event.wheel * step_;
    moveTo(sideways_ ? Vec2{at_.x + way, 0} : Vec2{0, at_.y + way});
    // A pane whose content fits doesn't get here, and leaves the event to go on.
    event.stop();
  } else if (event.type == EventType::TouchBegin && event.button == 0 && scrolls && !Pointer::instance().locks.scroll) {
    touch_ = event.touchId;
    pressedAt_ = lastPoint_ = owner_->fromGlobal(event.position);
    speed_ = {};
    dragging_ = false;
    gripHeld_ = barRect().contains(lastPoint_);
    if (gripHeld_) Pointer::instance().claim(owner_);
  } else if (event.type == EventType::TouchMove && event.touchId == touch_) {
    Vec2 point = owner_->fromGlobal(event.position), by = lastPoint_ - point;
    if (gripHeld_) {
      float length = barRect().height - gripRect().height;
      // The grip's free way stands for the whole scroll range. A view of 200 over content of 600
      // has a grip of about 67, so 133 of free way cover 400, and 10 on the bar scroll 30.
      if (length > 0) moveTo({0, at_.y - by.y * most.y / length});
      lastPoint_ = point;
      return;
    }
    if (!draggable_) return;
    if (!dragging_) {
      Vec2 way = point - pressedAt_;
      // Less than 10 units still counts as a press. lastPoint_ isn't updated here, so the first
      // step of the drag makes up the way since the press.
      if (std::abs(sideways_ ? way.x : way.y) < 10 || Pointer::instance().claimed()) return;
      dragging_ = true;
      Pointer::instance().claim(owner_);
    }
    by = sideways_ ? Vec2{by.x, 0} : Vec2{0, by.y};
    Vec2 to = at_ + by, held{std::clamp(to.x, 0.f, most.x), std::clamp(to.y, 0.f, most.y)};
    // The content follows only 40% of a pull past the edge: 10 too far shows as 4.
    beyond_ += (to - held) * 0.4f;
    at_ = held;
    // Smoothing keeps one uneven frame from deciding the throw. The lower bound on the time
    // prevents a division by zero.
    speed_ = speed_ * 0.6f + by * (0.4f / std::max(0.001f, Engine::Time::realDelta()));
    lastPoint_ = point;
    scrolled();
  } else if (event.type == EventType::TouchEnd && event.touchId == touch_) {
    touch_ = -100;
    if (dragging_ && pages_) {
      auto along = [&](Vec2 v) { return sideways_ ? v.x : v.y; };
      float page = std::max(1.f, along(owner_->size_)), pulled = along(pressedAt_ - lastPoint_);
      // The sum of all coming steps at 60 a second, each slowing_ times the one before: at 0.95, a
      // third of speed_.
      float coasts = along(speed_) / 60 / std::max(0.01f, 1 - slowing_);
      // The page where the drag began, then how many pages from it the content would come to rest.
      // With pages of 200, a slow drag from 200 to 260 gives 1 and 0.3; 0.3 + 0.75 truncates to 1,
      // so it turns to 400. At 0.2 it goes back.
      float from = std::round((along(at_) - pulled) / page), pages = (along(at_) + coasts) / page - from;
      float whole = (from + std::trunc(pages + std::copysign(0.75f, pages))) * page;  // a quarter is enough to turn
      moveTo(sideways_ ? Vec2{whole, 0} : Vec2{0, whole}, true);
    }
    dragging_ = gripHeld_ = false;
  }
}

void ScrollPane::update() {
  if (dragging_ || (speed_ == Vec2() && beyond_ == Vec2())) return;
  // A long frame must not throw the content far.
  float seconds = std::min(Engine::Time::realDelta(), 0.1f);
  if (speed_ != Vec2()) {
    Vec2 to = at_ + speed_ * seconds, most = limit();
    at_ = {std::clamp(to.x, 0.f, most.x), std::clamp(to.y, 0.f, most.y)};
    // The rate is per sixtieth of a second; the power makes coasting the same at any frame rate.
    speed_ *= std::pow(slowing_, seconds * 60);
    // Being clamped means that an edge was hit, which ends the coasting at once.
    if (speed_.length() < 20 || at_ != to) speed_ = {};
    scrolled();
    if (speed_ == Vec2()) owner_->send(EventType::ScrollEnd);
  }
  beyond_ *= std::pow(0.8f, seconds * 60);
  if (beyond_.length() < 0.5f) beyond_ = {};
}

// --- Looks

Rect ScrollPane::barRect() const {
  // An empty rectangle means no bar; gripRect() and endDraw() test its height.
  if (sideways_ || limit().y <= 0) return {};
  return {owner_->size_.x - barWidth, 0, barWidth, owner_->size_.y};
}

Rect ScrollPane::gripRect() const {
  Rect bar = barRect();
  if (bar.height <= 0) return {};
  // Very long content would make the grip too small to hold.
  float length = std::max(24.f, bar.height * owner_->size_.y / content_.y);
  return {bar.x, (bar.height - length) * get_percY(), bar.width, length};
}

void ScrollPane::beginDraw(Engine::Canvas& canvas, Look& look) {
  canvas.pushClip({0, 0, owner_->size_.x, owner_->size_.y}, look.place);
  // Moved after the clip is set, so the content slides while the clip stays on the view.
  look.place = look.place * Engine::Affine::move(-offset());
}

void ScrollPane::endDraw(Engine::Canvas& canvas, const Look& look) {
  canvas.popClip();
  Rect bar = barRect();
  if (bar.height <= 0) return;
  auto part = [&](const char* skin, const Rect& r) {
    canvas.setPlace(look.place * Engine::Affine::move({r.x, r.y}));
    canvas.setAlpha(look.alpha);
    Skin::find(skin)->draw(canvas, {r.width, r.height});
  };
  part("scroll", bar);
  part("grip", gripRect());
}

}  // namespace Tolvaran::UI

#include "uikit/scroll_pane.inc"
