/*
 * Lets the pointer drag a grip along a progress bar. react() claims the pointer at a press and
 * hands each move to moveTo(), which turns the place into a value, sets it and reports the change.
 * show() goes the other way and puts the grip where the value is.
 */
#include "uikit/slider.h"

#include "uikit/pointer.h"

namespace Tolvaran::UI {

void Slider::assemble() {
  grip_ = getChild("grip");
  ProgressBar::assemble();
}

void Slider::set_titleObject(Element* v) {
  title_ = v;
  refresh();
}

void Slider::setLimits(float low, float high) { limits_ = {low, high}; }

void Slider::arrange() {
  ProgressBar::arrange();
  show(value_);
}

void Slider::show(float value) {
  ProgressBar::show(value);
  // Until the layout is done the bar's place and size may be old; arrange() shows the value again
  // afterwards.
  if (!grip_ || !bar_ || layoutPending_) return;
  float way = part(value);
  if (upright_)
    grip_->at_.y = bar_->at_.y + (1 - way) * bar_->size_.y - grip_->size_.y / 2;
  else
    grip_->at_.x = bar_->at_.x + way * bar_->size_.x - grip_->size_.x / 2;
}

// The grip's middle follows the pointer along the bar.
void Slider::moveTo(Vec2 pixels) {
  if (!bar_) return;
  Vec2 point = bar_->fromGlobal(pixels);
  // An upright bar grows from the bottom, hence the 1 -: a quarter down from the top, limits 0 and
  // 100 give 75. A bar without length counts as 1, so nothing is divided by zero.
  float way = upright_ ? 1 - point.y / std::max(1.f, bar_->size_.y) : point.x / std::max(1.f, bar_->size_.x);
  float value = min_ + (max_ - min_) * std::clamp(way, 0.f, 1.f);
  if (whole_) value = std::round(value);
  if (limits_) value = std::clamp(value, limits_->first, limits_->second);
  if (value == value_) return;
  set_value(value);
  Pointer::changed(this);
}

void Slider::react(Event& event) {
  const bool movable = grip_ && grip_->size_.x > 0;  // else it only shows
  if (event.type == EventType::TouchBegin && event.button == 0 && movable) {
    dragging_ = true;
    Pointer::instance().claim(this);
    moveTo(event.position);
  } else if (event.type == EventType::TouchMove && dragging_) {
    moveTo(event.position);
  } else if (event.type == EventType::TouchEnd && dragging_) {
    dragging_ = false;
    send(EventType::GripTouchEnd);
  }
  ProgressBar::react(event);
}

void Slider::style(const Spec& spec, WordSet words) {
  if (words & bit(Word::Whole)) whole_ = spec.has(Word::Whole);
  ProgressBar::style(spec, words);
}

}  // namespace Tolvaran::UI

#include "uikit/slider.inc"
