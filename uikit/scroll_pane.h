/*
 * Declares the scrolling half of a component: the owner supplies size, events and listeners, the
 * pane holds position, speed and settings. The setters of position go through moveTo(), which
 * clamps and notifies. Friends drive the private part: arrange() or setContent() after a change of
 * content, react() for input, update() for inertia, and beginDraw() and endDraw() around the
 * drawing of the content.
 */
#pragma once
#include "uikit/component.h"

namespace Tolvaran::UI {

// The window through which a component shows content that is longer than itself.
class ScrollPane : public Object {
  GAME_CLASS(ScrollPane)
 public:
  ScrollPane() = default;
  explicit ScrollPane(Component* owner) : owner_(owner) {}

  float get_posX() const { return at_.x; }
  float get_posY() const { return at_.y; }
  void set_posX(float v) { moveTo({v, at_.y}); }
  void set_posY(float v) { moveTo({at_.x, v}); }
  // Content that fits has a limit of 0, so this gives 0 instead of dividing by it.
  float get_percX() const { return limit().x > 0 ? at_.x / limit().x : 0; }
  float get_percY() const { return limit().y > 0 ? at_.y / limit().y : 0; }
  void set_percX(float v) { moveTo({v * limit().x, at_.y}); }
  void set_percY(float v) { moveTo({at_.x, v * limit().y}); }
  float get_contentWidth() const;
  float get_contentHeight() const;
  float get_viewWidth() const;
  float get_viewHeight() const;

  void scrollTop(bool animated = false) { moveTo({0, 0}, animated); }
  void scrollBottom(bool animated = false);
  void scrollToView(OrNull<Element> element, bool animated = false, bool toTop = false);
  void scrollToRect(const Rect& content, bool animated = false, bool toTop = false);

  bool get_touchEffect() const { return draggable_; }  // dragging the content scrolls
  void set_touchEffect(bool v) { draggable_ = v; }
  bool get_wheelEnabled() const { return wheel_; }
  void set_wheelEnabled(bool v) { wheel_ = v; }
  float get_scrollStep() const { return step_; }
  void set_scrollStep(float v) { step_ = v; }
  float get_decelerationRate() const { return slowing_; }
  void set_decelerationRate(float v) { slowing_ = v; }
  bool get_pageMode() const { return pages_; }  // comes to rest at whole views
  void set_pageMode(bool v) { pages_ = v; }
  bool get_dragged() const { return dragging_; }

  // Listeners are kept on the owner, where scrolled() and update() send these events.
  Listeners& onScroll() { return owner_->on(EventType::Scroll); }
  Listeners& onScrollEnd() { return owner_->on(EventType::ScrollEnd); }

 private:
  friend class Component;
  friend class Element;
  friend class ListView;
  friend class Pointer;
  friend class Root;
  static constexpr float barWidth = 8;

  void leaveOwner();
  void arrange();
  void setContent(Vec2 size, bool sideways);
  // Reserving the width at all times keeps the content from being laid out anew, with another
  // height, when the bar appears.
  float forBar() const { return sideways_ ? 0 : barWidth + 2; }    // also while none shows
  Vec2 room() const { return owner_->size_ - Vec2{forBar(), 0}; }  // for content
  Vec2 limit() const;
  // Where the content is drawn. It may lie outside 0 to limit() during a pull, while at_ alone is
  // the position that callers read.
  Vec2 offset() const { return at_ + beyond_; }
  Rect view() const;
  Rect barRect() const;
  Rect gripRect() const;
  void moveTo(Vec2 to, bool animated = false);
  void scrolled();
  void update();
  void react(Event& event);
  void beginDraw(Engine::Canvas& canvas, Look& look);
  void endDraw(Engine::Canvas& canvas, const Look& look);

  // Not kept alive from here: leaveOwner() has to replace it before the owner goes.
  BORROWED Component* owner_ = nullptr;
  Vec2 at_, beyond_, speed_, content_, pressedAt_, lastPoint_;
  float step_ = 60, slowing_ = 0.95f;
  // The touch being followed; -100 stands for none, so later moves and ends match nothing.
  int touch_ = -100;
  bool sideways_ = false, draggable_ = true, wheel_ = true, pages_ = false, dragging_ = false, gripHeld_ = false;
};

}  // namespace Tolvaran::UI
