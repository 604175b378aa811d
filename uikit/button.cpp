/*
 * Turns pointer events into the pressed, hovered and selected flags of a button, and shows them as
 * a page of its "button" controller. A click can also toggle the selection and turn a controller
 * of the parent to a given page; holderTurned goes the other way and derives the selection from
 * that controller's page. Changes to the flags are followed by showState, without which the
 * controller would keep the old page.
 */
#include "uikit/button.h"

#include <charconv>

#include "uikit/list_view.h"
#include "uikit/look.h"
#include "uikit/pointer.h"
#include "uikit/settings.h"
#include "uikit/tweens.h"

namespace Tolvaran::UI {

void Button::assemble() { look_ = getController("button"); }

// Greyed outranks pressed, and pressed outranks selected and hovered. A selected button at rest
// shares page 1 with a pressed one.
int Button::state() const {
  if (greyed_) return selected_ ? 5 : 4;
  if (down_) return 1;
  return selected_ ? (over_ ? 3 : 1) : over_ ? 2 : 0;
}

void Button::showState() {
  if (look_) look_->set_selectedIndex(state());
}

// Sends no Changed event; only toggle does, so setting it from code doesn't notify listeners.
void Button::set_selected(bool v) {
  if (selected_ == v) return;
  selected_ = v;
  showState();
}

void Button::set_greyed(bool v) {
  // Compared before the base class stores the new value, after which the difference would be gone.
  bool changed = greyed_ != v;
  Component::set_greyed(v);
  if (changed) showState();
}

void Button::toggle() {
  if (mode_ == ButtonMode::Common || dynamic_cast<ListView*>(parent_)) return;
  // A selected radio button can't be switched off by clicking it again.
  if (mode_ == ButtonMode::Radio && selected_) return;
  set_selected(!selected_);
  send(EventType::Changed);
}

void Button::react(Event& event) {
  switch (event.type) {
    case EventType::RollOver: over_ = true; break;
    // Leaving the button also ends the press, so it doesn't look pressed while the pointer is
    // elsewhere.
    case EventType::RollOut: over_ = down_ = false; break;
    case EventType::TouchBegin: down_ = event.button == 0; break;
    case EventType::TouchEnd: down_ = false; break;
    case EventType::Click:
      if (Settings::playSound) Settings::playSound("click");
      toggle();
      if (setsController_ >= 0 && parent_) parent_->getControllerAt(setsController_)->set_selectedIndex(setsPage_);
      break;
    default: Component::react(event); return;
  }
  showState();
  // Runs after the switch, so the base class handles a click with the selection already changed.
  Component::react(event);
}

void Button::click(bool pressedLook, bool callHandlers) {
  // Handlers called by the click may drop the last other reference to the button; this one keeps
  // it alive until the end.
  Ref<Button> held = this;
  if (pressedLook) {
    down_ = true;
    showState();
    Tweens::wait(this, 0.1f, [this] {
      down_ = false;
      showState();
    });
  }
  if (callHandlers) Pointer::instance().click(this);
}

void Button::holderTurned(int controller, int page) {
  // With page 2 set, turning the controller to 2 selects the button and any other page deselects
  // it.
  if (controller == setsController_ && mode_ != ButtonMode::Common) set_selected(page == setsPage_);
}

void Button::style(const Spec& spec, WordSet words) {
  // Read before Sets, because holderTurned below depends on the mode.
  if (words & bit(Word::Mode)) mode_ = spec.choice<ButtonMode>(Word::Mode);
  if (words & bit(Word::Sets) && parent_) {
    // "Mood:1" means controller Mood, page 1. Without a colon, or without a number after it, the
    // page stays 0.
    std::string_view target = spec.text(Word::Sets), name = target.substr(0, target.find(':'));
    setsController_ = parent_->getControllerIndex(name);
    setsPage_ = 0;
    if (name.size() < target.size())
      std::from_chars(target.data() + name.size() + 1, target.data() + target.size(), setsPage_);
    // Takes over the controller's present page at once, so the button doesn't wait for the next
    // turn to show its selection.
    if (setsController_ >= 0)
      holderTurned(setsController_, parent_->getControllerAt(setsController_)->get_selectedIndex());
  }
  Component::style(spec, words);
}

void Button::draw(Engine::Canvas& canvas, const Look& look) {
  Look own = look;
  own.button = skinState(0);
  if (down_ && !skin_) {  // nothing else would tell that it is pressed
    Vec2 middle = size_ / 2;
    // Moves the middle to the origin, shrinks to 0.8 and moves back, so the button shrinks about
    // its centre and not towards a corner.
    own.place =
        look.place * Engine::Affine::move(middle) * Engine::Affine::scale(0.8f, 0.8f) * Engine::Affine::move(-middle);
  }
  Component::draw(canvas, own);
}

}  // namespace Tolvaran::UI

#include "uikit/button.inc"
