/*
 * Turns presses, releases, moves and wheel turns into events of the elements below the pointer,
 * and answers whether the interface keeps the input. press() records a Press, swallowed or not,
 * and release() finds it again by touch and button to send TouchEnd, end a drag and perhaps click.
 * Presses, clicks, wheel turns and drops go through dispatch(); hover and drag events are handed
 * straight to their elements. nextFrame() has to run each frame, as strikesBelow() relies on the
 * shown_ and unread_ that it updates.
 */
#include "uikit/pointer.h"

#include "core/files/script_reach.h"
#include "core/log/log.h"
#include "core/script/before_call.h"
#include "core/state/raised.h"
#include "engine/app/time.h"
#include "uikit/button.h"
#include "uikit/graph.h"
#include "uikit/root.h"
#include "uikit/scroll_pane.h"
#include "uikit/text_input.h"

namespace Tolvaran::UI {

bool holds(const Element* holder, const Element* element) {
  for (; element; element = element->get_parent())
    if (element == holder) return true;
  return false;
}

namespace {

constexpr float dragDistance = 10;       // pixels
constexpr double doubleClickTime = 0.3;  // seconds

// From the element itself at index 0 up to its outermost holder. The references keep all of them
// alive while handlers take elements away.
std::vector<Ref<Element>> chainOf(Element* element) {
  std::vector<Ref<Element>> chain;
  for (; element; element = element->get_parent()) chain.push_back(element);
  return chain;
}

std::vector<Ref<Element>> shownOnRoot() {
  std::vector<Ref<Element>> shown;
  auto root = Root::instance();
  for (int i = 0; i < root->get_childCount(); ++i) shown.push_back(root->getChildAt(i));
  return shown;
}

}  // namespace

Pointer& Pointer::instance() {
  static Pointer pointer;
  return pointer;
}

// The locks go back to their defaults too, and at_ to -1, with which refresh() does nothing until
// the next move. The witness is static and stays.
void Pointer::reset() { *this = {}; }

void Pointer::setModifiers(bool shift, bool ctrl, bool alt) {
  shift_ = shift;
  ctrl_ = ctrl;
  alt_ = alt;
}

Ref<Event> Pointer::event(EventType type, Vec2 at, int touch, int button) const {
  auto e = make<Event>();
  e->type = type;
  e->position = at;
  e->touchId = touch;
  e->button = button;
  e->shift = shift_;
  e->ctrl = ctrl_;
  e->alt = alt_;
  return e;
}

// A witness that is set has to call happen itself, or the event reaches no element.
void Pointer::witnessed(Element& target, const Event& event, const std::function<void()>& happen) {
  witness ? witness(target, event, happen) : happen();
}

void Pointer::changed(Element* element, EventType type) {
  Event event;
  event.type = type;
  witnessed(*element, event, [&] { element->send(type); });
}

// A script can blow up or fade one of the game's buttons until any click of the player's strikes it unseen.
bool Pointer::isScriptsTrap(const Element* target) {
  constexpr float Faint = 0.3f, Huge = 0.25f;  // of the screen
  float alpha = 1;
  bool byScript = false;
  for (auto e = target; e; e = e->parent_) {
    alpha *= e->alpha_;
    byScript |= e->byScript_;
  }
  if (!byScript) return false;
  const auto root = Root::instance();
  // Two corners in global units give the size as it appears, with the scale of all holders in it.
  // On a screen of 1920 x 1080, more than 518400 square pixels are too many. Transparency
  // multiplies as well: 0.5 within 0.5 makes 0.25, which is below Faint.
  const Vec2 size = target->toGlobal({target->get_width(), target->get_height()}) - target->toGlobal({});
  const Vec2 screen = root->toGlobal({root->get_width(), root->get_height()});
  return alpha < Faint || std::abs(size.x * size.y) > Huge * screen.x * screen.y;
}

void Pointer::dispatch(Element* target, Event& event) {
  if (!event.initiator) event.initiator = target;
  const ScriptActs inItsName(ScriptActs::now() || isScriptsTrap(target));
  witnessed(*target, event, [&] { pass(target, event); });
}

// The way is fixed before the first handler runs, so moving elements meanwhile doesn't change it.
// On the way up an element reacts before its own handlers hear of the event; preventing skips the
// reactions that are left, stopping ends everything. An exception ends the pass as well, but is
// logged and doesn't reach the caller.
void Pointer::pass(Element* target, Event& event) {
  auto chain = chainOf(target);
  try {
    for (size_t i = chain.size(); i-- > 0 && !event.get_stopped();) chain[i]->handle(event, true);
    for (auto& element : chain) {
      if (event.get_stopped()) return;
      if (!event.get_prevented()) element->react(event);
      if (!event.get_stopped()) element->handle(event, false);
    }
  } catch (const std::exception& error) {
    KLog::Err("an event of {0} failed: {1}", target->get_name().str(), error.what());
  }
}

Element* Pointer::hit(Vec2 at) const { return Root::instance()->hitTest(at); }

bool Pointer::overInterface(Vec2 at) const {
  auto found = hit(at);
  return found && found != Root::instance();
}

// --- Presses

// The window, or what else lies on the root itself. Null for what is on no root.
static Element* belowRoot(Element* target) {
  const auto root = Root::instance();
  while (target && target != root && target->get_parent() != root) target = target->get_parent();
  return target;
}

bool Pointer::locked(Element* target, int button) const {
  if (Root::instance()->brokenOut) return false;
  if (button == 1 && locks.rightButton) return true;
  const Element* window = belowRoot(target);
  const bool isOfMod = window && window->shownByScript_;  // no lesson knows of it: the player closes it
  // The nearest button around the target decides, even if another holds it. Where there is none,
  // lockAll alone locks nothing, but locks.mouse does.
  for (; (Button::lockAll || locks.mouse) && target; target = target->get_parent())
    if (auto holder = dynamic_cast<Button*>(target)) return !holder->permitted && !isOfMod;
  return locks.mouse;
}

// No script takes a press from the player's own windows, whatever it drags meanwhile.
static bool isPlayersOwn(const Element* target) { return target && isPlayersAlone(target); }

static bool isDisabled(const Element* target) { return target && !target->get_touchable(); }

// The second press of a double click that has closed what it began on doesn't go on with what lay below. Who clicks on
// and on loses no more than that one. Nor does a press strike a window that has opened in the same frame: it was meant
// for what stood there.
bool Pointer::strikesBelow(Element* target, Vec2 at, int button) {
  auto root = Root::instance();
  Ref<Element> top = belowRoot(target);
  const double now = Engine::Time::real();
  const bool goesOn =
      button == row_.button && now - row_.when <= doubleClickTime && (at - row_.at).length() < dragDistance;
  const bool wasThere = top == root || std::ranges::count(row_.shown, top);
  // Either the whole window has gone, or it is still there, but the pressed part no longer shows
  // and the new press strikes something else.
  const bool isClosed = row_.top && (!row_.top->get_onStage() || (top != row_.top && !row_.target->get_showing()));
  const bool isLost = goesOn && !row_.hasLost && wasThere && isClosed;
  // Written only after the tests above have read the previous press. With presses at 0, 0.2 and
  // 0.4 seconds, the first of which closes a window, the second is lost and sets hasLost; the
  // third still goes on, finds hasLost and strikes.
  row_ = {top, target, shownOnRoot(), at, now, button, goesOn && (row_.hasLost || isLost)};
  auto window = as<Component>(top);
  // Before the first nextFrame() shown_ is empty, and no window counts as new.
  const bool isUnseen = window && window->isWindow() && !shown_.empty() && !std::ranges::count(shown_, top);
  return isLost || isUnseen || isUnread(target);
}

// The dark sheet below a modal window counts as part of it: the window may hear clicks anywhere.
bool Pointer::isUnread(const Element* element) const {
  // The sheet is exchanged for the child just above it; the index is held at the last child in
  // case nothing lies above.
  const auto root = Root::instance();
  if (element == root->get_modalLayer())
    element = root->getChildAt(std::min(root->getChildIndex(element) + 1, root->get_childCount() - 1));
  return !root->brokenOut && std::ranges::any_of(unread_, [&](auto& one) { return holds(one.first, element); });
}

// The pointer leads into presses_ and is good only until a press is added or removed.
Pointer::Press* Pointer::findPress(int touch, int button) {
  for (auto& press : presses_)
    if (press.touch == touch && press.button == button) return &press;
  return nullptr;
}

bool Pointer::press(Vec2 at, int button, int touch) {
  move(at, touch);
  auto root = Root::instance();
  Ref<Element> target = hit(at);
  Press press{touch, button, target, at};
  // The order counts: strikesBelow() writes row_, so a locked press leaves no trace there, and
  // root->pressed() isn't asked about a press that is already swallowed.
  press.swallowed =
      locked(target, button) || strikesBelow(target, at, button) || root->pressed(target) || isDisabled(target);
  // A press whose release never came is ended first, so that touch and button name one press at
  // most.
  if (findPress(touch, button)) release(at, button, touch);
  presses_.push_back(press);
  if (press.swallowed) return true;
  if (!target || target == root) {
    lastClicked_ = nullptr;
    root->set_focus(nullptr);
    return false;
  }
  if (root->get_focus() && !holds(root->get_focus(), target)) root->set_focus(nullptr);
  dispatch(target, *event(EventType::TouchBegin, at, touch, button));
  return true;
}

bool Pointer::release(Vec2 at, int button, int touch) {
  move(at, touch);
  auto found = findPress(touch, button);
  if (!found) return false;
  // Copied, since erasing makes the found pointer invalid and handlers may change presses_ again.
  Press press = *found;
  presses_.erase(presses_.begin() + (found - presses_.data()));
  auto root = Root::instance();
  if (press.swallowed) {
    root->released();
    return true;
  }
  // What began on the map ends there, even when the pointer is over a window by now.
  if (!press.target || press.target == root) return false;
  dispatch(press.target, *event(EventType::TouchEnd, at, touch, button));
  // Asked only after TouchEnd, whose handlers may have stopped the drag.
  bool dragged = dragged_ && dragTouch_ == touch;
  if (dragged) endDrag();

  Element* target = hit(at);
  // The click goes to the outer of the two elements. Pressed on a button's caption and released on
  // its edge, or the other way round, it is the button that is clicked.
  bool same = target && (holds(target, press.target) || holds(press.target, target));
  // A drag normally claims its press. One that a script starts from the player's own window
  // doesn't, and the click still comes.
  const bool isClick = !press.claimed && (!dragged || isPlayersOwn(press.target));
  if (same && target != root && isClick && button < 2) {
    if (holds(press.target, target)) target = press.target;
    auto click = event(button == 1 ? EventType::RightClick : EventType::Click, at, touch, button);
    double now = Engine::Time::real();
    click->doubleClick = lastClicked_ == target && now - lastClick_ <= doubleClickTime;
    // After a double click the count begins anew: of clicks at 5.0, 5.2 and 5.4 seconds only the
    // second is double, for the third is compared with -1.
    lastClick_ = click->doubleClick ? -1 : now;
    lastClicked_ = target;
    dispatch(target, *click);
  }
  return true;
}

// Goes past press() and release(): no lock is asked, and there is no TouchBegin or TouchEnd.
void Pointer::click(Element* element, bool rightButton) {
  dispatch(element, *event(rightButton ? EventType::RightClick : EventType::Click,
                           element->toGlobal({element->get_width() / 2, element->get_height() / 2}), -1, rightButton));
}

bool Pointer::wheel(Vec2 at, float steps) {
  if (locks.scroll) return true;
  Ref<Element> target;
  {
    // Raised for the hit test alone; the handlers below run with it lowered.
    const Raised turning(turnsWheel_);
    target = hit(at);
  }
  if (!target || target == Root::instance()) return false;
  auto e = event(EventType::Wheel, at, -1, 0);
  e->wheel = steps;
  dispatch(target, *e);
  return true;
}

void Pointer::claim(Element*) {
  for (auto& press : presses_) press.claimed = true;
}
bool Pointer::claimed() const {
  return std::any_of(presses_.begin(), presses_.end(), [](auto& press) { return press.claimed; });
}

// --- Moves

void Pointer::move(Vec2 at, int touch) {
  bool moved = at != at_;
  at_ = at;
  refresh();
  if (!moved) return;
  // Handlers may add or remove presses, so the loop goes by index and looks at the size again
  // after tryDrag().
  for (size_t i = 0; i < presses_.size(); ++i) {
    if (presses_[i].touch != touch || !presses_[i].target || presses_[i].swallowed) continue;
    tryDrag(presses_[i]);
    if (i < presses_.size())
      dispatch(Ref<Element>(presses_[i].target), *event(EventType::TouchMove, at, touch, presses_[i].button));
  }
  if (dragged_ && dragTouch_ == touch) moveDragged();
}

void Pointer::nextFrame() {
  shown_ = shownOnRoot();
  for (auto& [_, left] : unread_) left -= Engine::Time::readingDelta();
  std::erase_if(unread_, [](auto& one) { return one.second <= 0; });
  refresh();
}

void Pointer::refresh() {
  if (at_.x < 0 || locks.mouse) return;
  // A drag that began on the map goes on over the interface and wakes nothing there.
  bool onMap = std::any_of(presses_.begin(), presses_.end(),
                           [](auto& press) { return !press.target || press.target == Root::instance(); });
  hover(onMap ? nullptr : hit(at_));
}

// Tells elements that the pointer comes or goes. Those that it has left hear of it first, the innermost before those
// that hold it.
void Pointer::hover(Element* now) {
  if (now == over_) return;
  auto before = chainOf(over_), after = chainOf(now);
  // Set before anyone is told, so that a handler which leads back here with the same element ends
  // at once. Holders common to both chains hear nothing.
  over_ = now;
  auto in = [](auto& chain, auto& e) { return std::find(chain.begin(), chain.end(), e) != chain.end(); };
  auto tell = [&](Element& element, EventType type) {
    auto e = event(type, at_, -1, 0);
    e->initiator = &element;
    element.react(*e);
    element.handle(*e, false);
  };
  for (auto& element : before)
    if (!in(after, element)) tell(*element, EventType::RollOut);
  for (size_t i = after.size(); i-- > 0;)
    if (!in(before, after[i])) tell(*after[i], EventType::RollOver);
}

// --- Dragging

void Pointer::tryDrag(Press& press) {
  if (dragged_ || press.claimed || press.button != 0 || (at_ - press.at).length() < dragDistance) return;
  for (Element* e = press.target; e; e = e->get_parent())
    if (e->get_draggable()) return startDrag(e, press.touch);
}

void Pointer::startDrag(Element* element, int touch) {
  if (dragged_) endDrag();
  if (touch == -1 && presses_.size() == 1) touch = presses_[0].touch;
  // Measured from where the press began, not from where the drag was noticed, or the element would
  // lag behind by the dragDistance.
  Vec2 from = at_;
  for (auto& press : presses_)
    if (press.touch == touch) {
      press.claimed |= !ScriptActs::now() || !isPlayersOwn(press.target);
      from = press.at;
    }
  auto start = event(EventType::DragStart, at_, touch, 0);
  start->initiator = element;
  start->data = touch;
  // Known before the handler runs, which may stop this drag or start another; hence the comparison
  // after it. A prevented drag leaves its press claimed.
  dragged_ = element;
  dragTouch_ = touch;
  element->handle(*start, false);
  if (start->get_prevented()) {
    if (dragged_ == element) dragged_ = nullptr;
    return;
  }
  Vec2 grabbed = element->parent_ ? element->parent_->fromGlobal(from) : from;
  // An element at x 100, grabbed at 130 in its parent's units, gives 30; with the pointer at 150
  // it moves to 120.
  dragOffset_ = grabbed - Vec2{element->get_x(), element->get_y()};
}

void Pointer::moveDragged() {
  Ref<Element> element = dragged_;
  // Taken out of its parent, the element can't be placed any more. The drag ends without DragEnd
  // or Drop.
  if (!element->parent_) return stopDrag(element);
  Vec2 to = element->parent_->fromGlobal(at_) - dragOffset_;
  if (auto bounds = element->dragBounds()) {
    Vec2 low = element->parent_->fromGlobal({bounds->x, bounds->y});
    Vec2 high = element->parent_->fromGlobal({bounds->right(), bounds->bottom()});
    // The lower bound is applied last and wins when the element is larger than its bounds.
    to.x = std::max(low.x, std::min(to.x, high.x - element->get_width()));
    to.y = std::max(low.y, std::min(to.y, high.y - element->get_height()));
  } else if (element->parent_ == Root::instance()) {
    to = inReach(*element, to);
  }
  element->setPosition(std::round(to.x), std::round(to.y));
  auto moved = event(EventType::DragMove, at_, dragTouch_, 0);
  moved->initiator = element;
  element->handle(*moved, false);
}

Vec2 Pointer::inReach(const Element& window, Vec2 at) {
  constexpr float Title = 28, Button = 20;  // they stand out at its upper edge and at the right
  auto root = Root::instance();
  // On a root of 1000 x 600, a window of 300 x 200 may lie from 0 to 680 and from 28 to 400. One
  // that is too tall keeps its upper edge at 28.
  return {std::max(0.f, std::min(at.x, root->get_width() - Button - window.get_width())),
          std::max(Title, std::min(at.y, root->get_height() - window.get_height()))};
}

void Pointer::endDrag() {
  // Needs a running drag. It is emptied first, so handlers of DragEnd see none and may begin a new
  // one.
  Ref<Element> element = std::exchange(dragged_, nullptr);
  auto end = event(EventType::DragEnd, at_, dragTouch_, 0);
  end->initiator = element;
  element->handle(*end, false);
  Ref<Element> below;
  {
    const AtEnd asBefore([&, touchable = element->touchable_] { element->touchable_ = touchable; });
    // The element lies under the pointer itself and would be hit instead of what is below it.
    // asBefore gives it its old value back when the block ends.
    element->touchable_ = false;
    below = hit(at_);
  }
  if (!below || below == Root::instance()) return;
  auto drop = event(EventType::Drop, at_, dragTouch_, 0);
  drop->data = element->get_data().isNull() ? Value(element) : element->get_data();
  dispatch(below, *drop);
}

void Pointer::stopDrag(Element* element) {
  if (dragged_ == element) dragged_ = nullptr;
}

}  // namespace Tolvaran::UI
