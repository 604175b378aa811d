/*
 * Places, paints and notifies one object in the tree of a window. Code and layout write the same
 * fields: setters mark a word in byCode_, and place() then leaves that word alone. A change of
 * content only clears placed_ and tells the parent; the work waits until a getter or a conversion
 * calls settle(). Painting hands place, alpha and grey down from holder to child, while toScreen()
 * climbs the parents instead. Handler lists and the rarely used fields are created on first need.
 */
#include "uikit/element.h"

#include "core/files/script_reach.h"
#include "core/script/before_call.h"
#include "core/script/own_step.h"
#include "core/script/piles.h"
#include "uikit/component.h"
#include "uikit/group.h"
#include "uikit/image.h"
#include "uikit/layout/layout.h"
#include "uikit/list_view.h"
#include "uikit/look.h"
#include "uikit/pointer.h"
#include "uikit/root.h"
#include "uikit/scroll_pane.h"
#include "uikit/settings.h"
#include "uikit/skin.h"
#include "uikit/tweens.h"

namespace Tolvaran::UI {

// Repeats what Dispose() does, because an element can be destroyed without having been disposed.
Element::~Element() { Tweens::kill(this); }

// --- Place and size

float Element::get_x() const {
  settle();
  return at_.x;
}
float Element::get_y() const {
  settle();
  return at_.y;
}
float Element::get_width() const {
  settle();
  return size_.x;
}
float Element::get_height() const {
  settle();
  return size_.y;
}
void Element::set_x(float v) {
  // An equal value is skipped only if code had set it already. When the layout put x at 40,
  // set_x(40) must still mark the word, or the next place() could move the element.
  if (byCode_ & bit(Word::L) && at_.x == v) return;
  byCode(Word::L);
  at_.x = v;
  moved();
}
void Element::set_y(float v) {
  if (byCode_ & bit(Word::T) && at_.y == v) return;
  byCode(Word::T);
  at_.y = v;
  moved();
}
void Element::setPosition(float x, float y) {
  set_x(x);
  set_y(y);
}
void Element::set_width(float v) {
  if (byCode_ & bit(Word::W) && size_.x == v) return;
  byCode(Word::W);
  size_.x = v;
  // Besides the work of a move, a new size makes the cached measure worthless and may shift the
  // neighbours, so the parent hears of it.
  resized();
  contentChanged();
}
void Element::set_height(float v) {
  if (byCode_ & bit(Word::H) && size_.y == v) return;
  byCode(Word::H);
  size_.y = v;
  resized();
  contentChanged();
}
void Element::setScale(float x, float y) {
  byScript_ |= ScriptActs::now();
  scale_ = {x, y};
}
void Element::setSize(float width, float height) {
  set_width(width);
  set_height(height);
}

void Element::center(bool stay) {
  // Without a parent the root serves as the holder. The cast drops the fraction: 301 units in 1440
  // leave 569.5 on each side, and x becomes 569.
  Component* holder = parent_ ? parent_ : Root::instance();
  setPosition(float(int((holder->get_width() - get_width()) / 2)),
              float(int((holder->get_height() - get_height()) / 2)));
  staysCentred_ = stay;
}

void Element::fill() {
  Component* holder = parent_ ? parent_ : Root::instance();
  // These calls mark all four words as set by code, so place() no longer changes position or size.
  setPosition(0, 0);
  setSize(holder->get_width(), holder->get_height());
  staysFilled_ = true;
}

void Element::noteScript() {
  // Climbs to the outermost holder, since a change inside counts as a change of each holder too.
  // It ends at once when ScriptActs::now() is false.
  for (auto e = this; e && ScriptActs::now(); e = e->parent_)
    if (isCalledByScript(e)) e->changedByScript_ = true;
}

void Element::byCode(Word w) {
  noteScript();
  byScript_ |= ScriptActs::now();
  byCode_ |= bit(w);
}

void Element::moved() {
  // A plain element needs no notice, as toParent() reads at_ afresh at each paint; only a group's
  // move concerns the parent.
  if (parent_ && dynamic_cast<Group*>(this)) parent_->childChanged();
}

void Element::place(const Rect& rect) {
  // Set first, so that a getter called from resized() finds the element placed and does not start
  // placing it again.
  placed_ = true;
  if (!(byCode_ & bit(Word::L))) at_.x = rect.x;
  if (!(byCode_ & bit(Word::T))) at_.y = rect.y;
  // Each side is decided alone: with a width of 200 from code and a rect of 120 by 30, the size
  // becomes 200 by 30.
  Vec2 size{byCode_ & bit(Word::W) ? size_.x : rect.width, byCode_ & bit(Word::H) ? size_.y : rect.height};
  bool changed = size != size_;
  size_ = size;
  if (changed) resized();
  // Its parts can be arranged only now that its own size is known.
  if (auto component = asComponent(); component && component->layoutPending_) component->arrangeNow();
}

Vec2 Element::naturalSize(float) { return size_; }

Vec2 Element::measure(float width) {
  // Remembers one width only; another one replaces it. -1 stands for nothing measured, which is
  // how contentChanged() empties the cache.
  if (measuredFor_ != width) {
    measured_ = naturalSize(width);
    measuredFor_ = width;
  }
  return measured_;
}

void Element::contentChanged() {
  noteScript();
  measuredFor_ = -1;
  placed_ = false;
  if (parent_) parent_->childChanged();
}

void Element::settle() const {
  Component* waiting[64];
  int count = 0;
  auto self = const_cast<Element*>(this);
  // Collected from the inside outwards and run in reverse, because a holder's layout decides the
  // size of what it holds. An outer run may reach an inner component through place(), so the flag
  // is checked again before each run.
  for (auto c = self->asComponent() ? self->asComponent() : parent_; c && count < 64; c = c->parent_)
    if (c->layoutPending_) waiting[count++] = c;
  while (count > 0)
    if (auto c = waiting[--count]; c->layoutPending_) c->layoutNow();
  if (placed_) return;
  if (!parent_ && !self->asComponent()) {
    // Nothing lays out an element without a parent, so it takes its natural size where it stands;
    // words set by code still hold.
    Vec2 natural = self->measure(size_.x);
    self->place({at_.x, at_.y, natural.x, natural.y});
  } else if (parent_ && parent_->blueprint_ && !shownHere()) {
    Layout(*parent_).placeHidden(*self);
  }
}

Engine::Affine Element::toParent() const {
  using Engine::Affine;
  // Without a pivot of its own a mirrored element stays where it is.
  auto pivotOf = [](float pivot, float scale) { return pivot == 0 && scale < 0 ? 0.5f : pivot; };
  // Mirrored at width 100 without a pivot, it turns about 50, so its left edge lands at 100 and
  // its right edge at 0. About 0 it would cover -100 to 0.
  Vec2 pivot{pivotOf(pivot_.x, scale_.x) * size_.x, pivotOf(pivot_.y, scale_.y) * size_.y};
  // The factor on the right acts first: the pivot goes to the origin, then come scale and turn,
  // then the way to the final place. Another order would turn a stretched element askew.
  Affine a = Affine::move(at_ + slide_ + pivot);
  if (rotation_ != 0) a = a * Affine::turn(rotation_ * float(M_PI) / 180);
  if (scale_ != Vec2{1, 1}) a = a * Affine::scale(scale_.x, scale_.y);
  return a * Affine::move(-pivot);
}

Engine::Affine Element::toScreen() const {
  Engine::Affine a = toParent();
  for (auto p = parent_; p; p = p->parent_) {
    // Scrolling shifts the content within the holder, so it has to come before the holder's own
    // place.
    if (p->scroll_) a = Engine::Affine::move(-p->scroll_->offset()) * a;
    a = p->toParent() * a;
  }
  return a;
}

Vec2 Element::toGlobal(Vec2 own) const {
  settle();
  return toScreen() * own;
}
Vec2 Element::fromGlobal(Vec2 pixels) const {
  settle();
  return toScreen().inverse() * pixels;
}
// Goes by way of the screen, so both need a common outermost holder for the result to mean
// anything.
Vec2 Element::toObject(Vec2 own, const Element* other) const { return other->fromGlobal(toGlobal(own)); }

// --- Looks

void Element::set_alpha(float v) {
  byCode(Word::Alpha);
  alpha_ = v;
}

void Element::set_visible(bool v) {
  if (visible_ == v) return;
  visible_ = v;
  contentChanged();
}

void Element::set_greyed(bool v) {
  byCode(Word::Grey);
  greyed_ = v;
}

void Element::set_enabled(bool v) {
  // Goes through the virtual setter, so that a derived class can grey its parts as well.
  set_greyed(!v);
  touchable_ = v;
}

bool Element::shownHere() const {
  // Covers the element and its groups but not its holders; get_showing() climbs through those.
  return visible_ && onPage_ && (!group_ || group_->shownHere()) && !OwnStep::rests(const_cast<Element*>(this));
}

bool Element::get_showing() const {
  for (const Element* e = this; e; e = e->parent_)
    if (!e->shownHere()) return false;
  return onStage_;
}

void Element::drawSkin(Engine::Canvas& canvas, const Look& look) {
  int state = skinState(look.button);
  // At height 80 and a fill of 0.25 the clip starts at 60 and is 20 high.
  if (auto image = dynamic_cast<Image*>(this); image && image->get_fillMethod() == FillMethod::Vertical) {
    // Skins fill from the left by themselves; an upright gauge shows the lower part of a full one.
    canvas.pushClip({0, size_.y * (1 - filled()), size_.x, size_.y * filled()}, canvas.place());
    skin_->draw(canvas, size_, state, 1);
    return canvas.popClip();
  }
  skin_->draw(canvas, size_, state, filled());
  if (state != 2 && state != 3) return;
  // The pointer is over the button: the same picture once more, as light.
  canvas.setLight(true);
  canvas.setAlpha(look.alpha * 0.14f);
  skin_->draw(canvas, size_, state, filled());
  // paint() calls draw() next on the same canvas, so light and alpha must be put back.
  canvas.setLight(false);
  canvas.setAlpha(look.alpha);
}

void Element::set_skin(const Str& v) {
  byCode(Word::Skin);
  skin_ = Skin::find(v);
}

Rect Element::inner() const {
  // Pad is the left padding and also the sign that there is any. Paddings of 10 left, 5 top, 10
  // right and 15 bottom turn 200 by 100 into {10, 5, 180, 80}.
  if (!spec_ || !spec_->has(Word::Pad)) return {0, 0, size_.x, size_.y};
  float left = spec_->number(Word::Pad), top = spec_->number(Word::PadTop);
  return {left, top, size_.x - left - spec_->number(Word::PadRight), size_.y - top - spec_->number(Word::PadBottom)};
}

void Element::style(const Spec& spec, WordSet words) {
  // The mask says which words to take, and a word in it may be absent from the spec: alpha then
  // returns to 1, and a missing Through makes the element touchable again.
  if (words & bit(Word::Skin)) skin_ = Skin::find(spec.text(Word::Skin));
  if (words & bit(Word::Alpha)) alpha_ = spec.number(Word::Alpha, 1);
  if (words & bit(Word::Grey)) set_greyed(spec.has(Word::Grey));
  if (words & bit(Word::Through)) touchable_ = !spec.has(Word::Through);
  if (words & bit(Word::Tip)) set_tooltip(Settings::translated(spec.text(Word::Tip)));
  if (words & bit(Word::Text)) set_text(Settings::translated(spec.text(Word::Text)));
  if (words & bit(Word::Icon)) set_icon(spec.text(Word::Icon));
}

void Element::react(Event& event) {
  if (auto list = parent_ ? dynamic_cast<ListView*>(parent_) : nullptr) list->entryEvent(this, event);
}

void Element::draw(Engine::Canvas&, const Look&) {}

void Element::paint(Engine::Canvas& canvas, const Look& holder) {
  // A copy, so that siblings do not inherit these changes. Alphas multiply, 0.5 within 0.5 giving
  // 0.25, and grey from a holder cannot be undone below. Nothing settles here; places must be up
  // to date before.
  Look look = holder;
  look.place = holder.place * toParent();
  look.alpha *= alpha_;
  look.grey |= greyed_;
  canvas.setPlace(look.place);
  canvas.setAlpha(look.alpha);
  canvas.setGrey(look.grey);
  if (skin_) drawSkin(canvas, look);
  draw(canvas, look);
}

Root* Element::get_root() const { return onStage_ ? Root::instance() : nullptr; }

void Element::stageChanged(bool onStage) {
  // Set before the event goes out, so handlers already see the new state in get_root().
  onStage_ = onStage;
  if (!onStage) ScriptPiles::leave(this);
  send(onStage ? EventType::AddedToStage : EventType::RemovedFromStage);
}

// --- What few elements have

Element::Extras& Element::extras() {
  if (!extras_) extras_ = std::make_unique<Extras>();
  return *extras_;
}

Value Element::slot(int i) const { return extras_ ? extras_->slots[i] : Value(); }
void Element::setSlot(int i, const Value& v) {
  // Clearing a slot that was never filled allocates nothing.
  if (extras_ || !v.isNull()) extras().slots[i] = v;
}

Str Element::get_tooltip() const { return extras_ ? extras_->tooltip : Str(); }
void Element::set_tooltip(const Str& v) {
  if (extras_ || !v.empty()) extras().tooltip = v;
}
void Element::setTooltip(const TooltipProvider& provider, const Value& value) {
  extras().provider = provider;
  extras().providerValue = value;
}
// A provider counts even if it later returns an empty text, since it is asked only in
// tooltipText(), where it wins over the fixed one.
bool Element::get_hasTooltip() const { return extras_ && (extras_->provider || !extras_->tooltip.empty()); }
Str Element::tooltipText() {
  if (!extras_) return {};
  return extras_->provider ? extras_->provider(this, extras_->providerValue) : extras_->tooltip;
}

bool Element::get_draggable() const { return extras_ && extras_->draggable; }
void Element::set_draggable(bool v) {
  if (extras_ || v) extras().draggable = v;
}
void Element::setDragBounds(const Rect& pixels) { extras().dragBounds = pixels; }
void Element::startDrag(int touchId) { Pointer::instance().startDrag(this, touchId); }
void Element::stopDrag() { Pointer::instance().stopDrag(this); }
const Rect* Element::dragBounds() const { return extras_ && extras_->dragBounds ? &*extras_->dragBounds : nullptr; }
Element* Element::hit(Vec2 own) {
  return Rect{0, 0, size_.x, size_.y}.contains(own) && takesPointer() ? this : nullptr;
}
// Clicks on a list's entries are the entries' own, and so is what a component catches on its way to its parts: its
// gaps may let the pointer through.
bool Element::wantsPointer() const {
  // A slot outlives the removal of its handlers, so an empty list must not count as interest.
  return get_hasTooltip() || get_draggable() || std::any_of(listeners_.begin(), listeners_.end(), [this](auto& slot) {
           bool ofEntries = slot.type == EventType::ClickItem || slot.type == EventType::RightClickItem ||
                            (slot.capture && dynamic_cast<const Component*>(this));
           return !ofEntries && !slot.listeners->empty();
         });
}

// --- Life

void Element::removeFromParent() {
  if (parent_) parent_->removeChild(this);
}

void Element::Dispose() {
  if (disposed_) return;
  // Leaving the parent may drop the last reference, so this one keeps the element alive to the
  // end. disposed_ is set before anything else runs, which turns a nested call into a no-op.
  Ref<Element> held = this;
  disposed_ = true;
  removeFromParent();
  Tweens::kill(this);
  onDispose();
  // Late, so that events sent during removal still find their handlers. The lists are emptied and
  // not erased, as others may hold references from on().
  for (auto& slot : listeners_) slot.listeners->clear();
  extras_.reset();
}

bool Element::get_hasTween() const { return Tweens::running(this); }

// --- Events

Listeners& Element::listeners(EventType type, bool capture) {
  for (auto& slot : listeners_)
    if (slot.type == type && slot.capture == capture) return *slot.listeners;
  // Each list has its own allocation, so references handed out earlier survive the growth of the
  // vector.
  return *listeners_.emplace_back(Slot{type, capture, std::make_unique<Listeners>()}).listeners;
}

const Listeners* Element::findListeners(EventType type, bool capture) const {
  for (auto& slot : listeners_)
    if (slot.type == type && slot.capture == capture) return slot.listeners.get();
  return nullptr;
}

Listeners& Element::on(EventType type) { return listeners(type, false); }
Listeners& Element::onCapture(EventType type) { return listeners(type, true); }

bool Element::listens(EventType type) const {
  auto found = findListeners(type, false);
  return found && !found->empty();
}

void Element::handle(Event& event, bool capture) {
  auto found = findListeners(event.type, capture);
  if (!found || found->empty()) return;
  // A handler may drop the last reference to this element, which owns the list being called.
  Ref<Element> held = this;
  event.sender = this;
  found->call(event);
}

bool Element::send(EventType type, const Value& data) {
  // No event is built when nobody listens, and true then means that the default may go ahead.
  // Capture handlers are not asked.
  if (!listens(type)) return true;
  auto event = make<Event>();
  event->type = type;
  event->initiator = this;
  event->data = data;
  handle(*event, false);
  return !event->get_prevented();
}

}  // namespace Tolvaran::UI

#include "uikit/element.inc"
