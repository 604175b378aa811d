#include "uikit/root.h"

#include "core/files/script_reach.h"
#include "core/script/before_call.h"
#include "core/script/piles.h"
#include "engine/app/desktop.h"
#include "engine/app/guarded.h"
#include "engine/app/time.h"
#include "uikit/button.h"
#include "uikit/graph.h"
#include "uikit/list_view.h"
#include "uikit/look.h"
#include "uikit/package.h"
#include "uikit/pointer.h"
#include "uikit/settings.h"
#include "uikit/showing.h"
#include "uikit/text_input.h"

namespace Tolvaran::UI {
namespace {

constexpr double tipDelay = 0.1;

Ref<Root>& theRoot() {
  static Ref<Root> root;
  return root;
}

}  // namespace

// A window's place may have been chosen on a larger screen.
static void returnToReach(Component& window) {
  const auto root = Root::instance();
  const Vec2 at{window.get_x(), window.get_y()}, size{window.get_width(), window.get_height()};
  const Vec2 room{root->get_width(), root->get_height()};
  if (size.x > room.x || size.y > room.y || (at.x + size.x <= room.x && at.y + size.y <= room.y)) return;
  const Vec2 to = Pointer::inReach(window, at);
  window.setPosition(to.x, to.y);
}

Root* Root::instance() {
  if (!theRoot()) theRoot() = new Root;
  return theRoot();
}

void Root::reset() {
  Pointer::instance().reset();
  if (theRoot()) theRoot()->Dispose();
  theRoot() = nullptr;
}

Root::Root() {
  name_ = "Root";
  onStage_ = true;
  modalLayer_ = make<Graph>();
  modalLayer_->set_name("ModalLayer");
  modalLayer_->drawRect(0, {}, {0, 0, 0, 0.5f});
  resize(1280, 720);
}

void Root::resize(int width, int height) {
  // Layouts count on the room of a 16:9 screen; a wider or a higher one adds to it.
  float unit = std::min(float(width), float(height) * 16 / 9) / Settings::width;
  Vec2 size{std::max<float>(Settings::width, std::round(float(width) / unit)), float(height) / unit};
  if (unit == unit_ && size_ == size) return;
  unit_ = unit;
  scale_ = {unit_, unit_};
  setSize(size.x, size.y);
  modalLayer_->setSize(size_.x, size_.y);
  for (size_t i = 0; i < children_.size(); ++i)
    if (auto component = children_[i]->asComponent(); component && component->isWindow()) returnToReach(*component);
}

Vec2 Root::fromScreen(Vec2 engine) const { return {engine.x / unit_, size_.y - engine.y / unit_}; }

// --- Windows

void Root::showWindow(Component* window) {
  const Ref held = window;
  ScriptPiles::add(window, "windows", 200);
  addChild(window);
  returnToReach(*window);
  adjustModalLayer();
}

void Root::hideWindow(Component* window) {
  if (window->get_parent() != this) return;
  removeChild(window);
  adjustModalLayer();
}

void Root::bringToFront(Component* window) {
  if (LockBringTop && !brokenOut) return;
  int i = get_childCount() - 1;
  if (modalLayer_->get_parent() && !window->isModal() && !IgnoreModal && !brokenOut) i = getChildIndex(modalLayer_) - 1;
  for (; i >= 0; --i) {
    auto component = children_[i]->asComponent();
    if (component == window) return;
    if (component && component->isWindow()) break;
  }
  if (i < 0) return;
  setChildIndex(window, getChildIndex(window) > i ? i + 1 : i);  // it may come down from above the modal layer
  adjustModalLayer();
}

Component* Root::get_topWindow() const {
  for (int i = get_childCount() - 1; i >= 0; --i)
    if (auto component = children_[i]->asComponent(); component && component->isWindow()) return component;
  return nullptr;
}

bool Root::get_hasModalWindow() const { return modalLayer_->get_parent(); }

void Root::adjustModalLayer() {
  for (int i = get_childCount() - 1; i >= 0; --i) {
    auto component = children_[i]->asComponent();
    if (!component || !component->isWindow() || !component->isModal()) continue;
    if (modalLayer_->get_parent() && getChildIndex(modalLayer_) < i) --i;
    addChildAt(modalLayer_, i);
    return;
  }
  modalLayer_->removeFromParent();
}

// --- Popups

Vec2 Root::popupPosition(Element* popup, Element* target, PopupSide side) {
  Vec2 at, size{popup->get_width(), popup->get_height()}, below;
  if (target) {
    at = target->toObject({0, 0}, this);
    below = target->toObject({target->get_width(), target->get_height()}, this);
  } else {
    at = below = fromGlobal(Pointer::instance().position());
  }
  bool fits = below.y + size.y <= size_.y;
  Vec2 result{at.x, side == PopupSide::Above || (side == PopupSide::Auto && !fits) ? at.y - size.y - 1 : below.y + 1};
  return {std::clamp(result.x, 0.f, std::max(0.f, size_.x - size.x)),
          std::clamp(result.y, 0.f, std::max(0.f, size_.y - size.y))};
}

// What the last popup came from. A press there, or beside all buttons, only closes it.
static Ref<Element> popupOwner;

void Root::showPopup(Element* popup, Element* target, PopupSide side) {
  hideTooltips();
  popupOwner = target ? target : Pointer::instance().lastClicked();
  std::erase_if(popups_, [&](auto& p) { return p->get_parent() != this || p == popup; });
  const ScriptActs inItsName(ScriptActs::now() || (target && target->isByScripts()));
  addChild(popup);
  Vec2 at = popupPosition(popup, target, side);
  popup->setPosition(at.x, at.y);
  popups_.push_back(popup);
}

void Root::togglePopup(Element* popup, Element* target, PopupSide side) {
  if (popup->get_parent() == this)
    hidePopup(popup);
  else
    showPopup(popup, target, side);
}

void Root::hidePopup(Element* popup) {
  const auto first = popup ? std::find(popups_.begin(), popups_.end(), popup) : popups_.begin();
  const std::vector<Ref<Element>> hidden(first, popups_.end());
  popups_.erase(first, popups_.end());  // those that somebody shows meanwhile stay
  for (size_t i = hidden.size(); i-- > 0;)
    if (hidden[i]->get_parent() == this) removeChild(hidden[i]);
  if (popups_.empty()) popupOwner = nullptr;
}

static Element* holderOfTip(Element* e) {
  while (e && !e->get_hasTooltip()) e = e->get_parent();
  return e;
}

static bool isAnotherButton(Element* target) {
  if (holds(popupOwner, target)) return false;
  while (target && !as<Button>(target)) target = target->get_parent();
  return target;
}

// A window that has come up over an open list interrupts the choice, and doesn't end it.
bool Root::coversPopups(Element* target) const {
  while (target && target->get_parent() != this) target = target->get_parent();
  auto window = as<Component>(target);
  return window && window->isWindow() && getChildIndex(window) > getChildIndex(popups_.back());
}

constexpr double WaitsForPointer = std::numeric_limits<double>::infinity();

bool Root::pressed(Element* target) {
  if (tip_ && !(tip_ == keptByClick_ && holds(tip_, target))) hideTooltips();
  tipOwner_ = holderOfTip(target);  // its tip would cover what the press opens: it waits until the pointer moves
  tipPoint_ = Pointer::instance().position();
  tipTime_ = WaitsForPointer;
  if (tipOwner_ && tipOwner_->get_greyed()) tipTime_ = 0;  // who presses what is disabled asks why
  std::erase_if(popups_, [&](auto& p) { return p->get_parent() != this; });
  for (size_t i = popups_.size(); i-- > 0;) {
    if (!holds(popups_[i], target)) continue;
    if (i + 1 < popups_.size()) hidePopup(popups_[i + 1]);
    return false;
  }
  if (popups_.empty() || Button::lockAll) return false;  // a lesson may point at what stands in one
  if (coversPopups(target)) return false;
  const bool goesOn = isAnotherButton(target);
  hidePopup();
  return closing_ = !goesOn;
}

bool Root::escape() {
  if (popups_.empty()) return false;
  hidePopup();
  return closing_ = true;
}

void Root::released() { closing_ = false; }

// --- Tooltips

void Root::showTooltip(const Str& text, float delay) {
  hideTooltips();
  tipText_ = text;
  isTipOfScript_ = ScriptActs::now();
  tipTime_ = Engine::Time::real() + delay;
}

void Root::showTooltipWindow(Element* tip) {
  hideTooltips();
  if (showsNoTips) return;
  tip_ = tip;
  addChild(tip);
  placeTip();
}

// Below the pointer, the tip of an entry would cover those that follow.
static bool standsInColumn(Element* entry) {
  constexpr float Widest = 320;  // else the tip would be far from the pointer
  auto list = entry ? as<ListView>(entry->get_parent()) : nullptr;
  return list && list->get_childCount() > 1 && entry->get_width() <= Widest &&
         list->getChildAt(0)->get_x() == list->getChildAt(1)->get_x();
}

void Root::placeTip() {
  constexpr float Beside = 6;
  Vec2 pointer = fromGlobal(Pointer::instance().position()), size{tip_->get_width(), tip_->get_height()};
  Vec2 at = pointer + Vec2{14, 20};
  if (at.x + size.x > size_.x) at.x = pointer.x - size.x - 4;
  if (at.y + size.y > size_.y) at.y = pointer.y - size.y - 4;
  if (tip_ == plainTip_ && tipText_.empty() && standsInColumn(tipOwner_)) {
    const Vec2 from = tipOwner_->toObject({}, this), to = tipOwner_->toObject({tipOwner_->get_width(), 0}, this);
    const bool fits = to.x + Beside + size.x <= size_.x;
    if (fits || from.x >= size.x + Beside)
      at = {fits ? to.x + Beside : from.x - size.x - Beside, std::min(from.y, size_.y - size.y)};
  }
  tip_->setPosition(std::max(0.f, std::round(at.x)), std::max(0.f, std::round(at.y)));
}

void Root::hideTooltips() {
  if (keepsTips) return;
  tipText_ = {};
  if (tip_ && tip_->get_parent() == this) removeChild(tip_);
  tip_ = nullptr;
}

Str Root::tipFor(Element* owner) const {
  const Str text = tipText_.empty() && owner ? owner->tooltipText() : tipText_;
  return Settings::tipColours && !text.empty() ? Settings::tipColours(text) : text;
}

// The tip of what the pointer rests on, or of the nearest object that holds it and has one.
void Root::updateTips() {
  Element* owner = holderOfTip(Pointer::instance().over());
  // While a popup is open, only what stands in one has tips.
  if (!popups_.empty() && std::ranges::none_of(popups_, [&](auto& p) { return holds(p, owner); })) owner = nullptr;
  constexpr double RenewalSeconds = 0.5;
  double now = Engine::Time::real();
  Vec2 point = Pointer::instance().position();
  // Whoever has just pressed something looks at what it did. The entry may be another one now.
  constexpr float Unsteady = 8;  // pixels that a hand moves without meaning to
  const bool afterPress = tipTime_ == WaitsForPointer && distance(point, tipPoint_) <= Unsteady;
  if (owner != tipOwner_) {
    if (tipOwner_ && !(tip_ && tip_ == keptByClick_)) hideTooltips();
    tipOwner_ = owner;
    if (!afterPress) tipTime_ = now + tipDelay;
  }
  // Within a text, each word may have a tip of its own.
  if (tip_ && tip_ == plainTip_ && point != tipPoint_ && as<RichTextField>(owner) && tipText_.empty())
    if (tipFor(owner) != plainTip_->get_text()) hideTooltips();
  // A figure in it may change while it is read.
  if (tip_ && tip_ == plainTip_ && tipText_.empty() && owner && !keepsTips) {
    const Str given = owner->get_tooltip();
    const bool isMadeOnDemand = given.empty();
    if (isMadeOnDemand ? now >= tipRenewed_ + RenewalSeconds : given != plainTip_->get_data().toText()) {
      tipRenewed_ = now;
      plainTip_->set_data(Value(given));
      if (const Str text = tipFor(owner); !text.empty()) plainTip_->set_text(text);
    }
  }
  if (afterPress) return;
  if (!tip_ && point != tipPoint_) tipTime_ = now + tipDelay;
  tipPoint_ = point;
  if (tip_ || now < tipTime_ || showsNoTips || closing_) return;
  const Str text = tipFor(owner);
  if (text.empty()) return;
  if (!plainTip_ || plainTip_->isByScripts()) {
    plainTip_ = Package::create("Tip");
    if (!plainTip_) plainTip_ = make<TextField>();
    plainTip_->set_touchable(false);
  }
  plainTip_->set_text(text);
  tipRenewed_ = now;
  plainTip_->set_data(Value(owner ? owner->get_tooltip() : Str()));
  const ScriptActs inItsName(ScriptActs::now() || (isTipOfScript_ && !tipText_.empty()));
  showTooltipWindow(plainTip_);
}

// --- Focus

TextInput* Root::get_focus() const { return static_cast<TextInput*>(focus_.get()); }

void Root::set_focus(TextInput* v) {
  if (get_focus() == v) return;
  if (ScriptActs::now() && focus_ && isPlayersAlone(focus_)) return;  // he is typing
  Ref<Element> old = get_focus();
  focus_ = v;
  for (auto input : {static_cast<TextInput*>(old.get()), v})
    if (input) input->focusChanged();
  v ? Engine::Desktop::beginTyping() : Engine::Desktop::endTyping();
  if (old) old->send(EventType::FocusOut);
  if (v) v->send(EventType::FocusIn);
}

// --- Frame

void Root::update() {
  Showing::nextFrame();
  Pointer::instance().nextFrame();
  if (focus_ && !focus_->get_showing()) set_focus(nullptr);
  if (beforeUpdate) beforeUpdate();
  Component::update();
  updateTips();
}

// What scripts have made, changed or kept open never covers a window in which the player decides, whoever has raised
// it: he would press something else than he reads.
void Root::freePlayersWindows() {
  const auto lowest = std::ranges::find_if(children_, [](auto& child) { return isPlayersAlone(child); });
  const auto goesBelow = [&](auto& child) {
    const bool isKeptTip = child == tip_ && keepsTips && !Button::lockAll;  // lessons keep theirs, too
    return !isPlayersAlone(child) && (isKeptTip || child->isByScripts());
  };
  const auto first = std::find_if(lowest, children_.end(), goesBelow);
  if (first == children_.end()) return;
  std::stable_partition(lowest, children_.end(), goesBelow);
  adjustModalLayer();
  childChanged();
}

void Root::drawAll(Engine::Canvas& canvas) {
  if (lateUpdate) lateUpdate();
  freePlayersWindows();
  if (!visible_) return;
  Engine::guarded("the screen's layout", [this] { settle(); });
  paint(canvas, {});
  if (drawOver) drawOver(canvas);
}

Element* Root::hitTest(Vec2 pixels) {
  if (!visible_ || !touchable_) return nullptr;
  settle();
  auto found = hit(fromGlobal(pixels));
  return found ? found : this;
}

}  // namespace Tolvaran::UI

#include "uikit/root.inc"
