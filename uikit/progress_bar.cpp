/*
 * Shows a value between min_ and max_ as the fill of a bar and, if wanted, as a title. The setters
 * store their value and call show(), which only draws; a tween can therefore run through numbers
 * in between while value_ already holds the goal.
 */
#include "uikit/progress_bar.h"

#include "uikit/image.h"
#include "uikit/loader.h"
#include "uikit/tweens.h"

namespace Tolvaran::UI {

void ProgressBar::assemble() {
  bar_ = getChild("bar");
  if (!bar_) {
    bar_ = getChild("bar_v");
    upright_ = bar_;
  }
  title_ = getChild("title");
  show(value_);
}

void ProgressBar::set_min(float v) {
  min_ = v;
  show(value_);
}
void ProgressBar::set_max(float v) {
  max_ = v;
  show(value_);
}
void ProgressBar::set_value(float v) {
  // A tween still running would draw over the new value.
  Tweens::kill(this);
  value_ = v;
  show(value_);
}
void ProgressBar::set_titleType(ProgressTitle v) {
  byCode(Word::Show);
  titleType_ = v;
  show(value_);
}

void ProgressBar::tweenValue(float v, float seconds) {
  float from = value_;
  set_value(v);
  // set_value() has just drawn the goal; this puts the picture back to the start before the
  // tween's first step.
  show(from);
  Tweens::number(this, from, v, seconds, [this](float now) { show(now); })->ease(Engine::Ease::Linear);
}

float ProgressBar::part(float value) const {
  // From 50 to 150, a value of 75 gives 0.25 and 200 gives 1. An empty or reversed range gives 0
  // instead of a division by zero.
  return max_ > min_ ? std::clamp((value - min_) / (max_ - min_), 0.f, 1.f) : 0;
}

void ProgressBar::show(float value) {
  if (title_ && titleType_ != ProgressTitle::None) {
    auto whole = [](float v) { return std::to_string(std::llround(v)); };
    switch (titleType_) {
      // Rounded down, so 99.6 percent reads 99% and 100% appears only when the bar is full. The
      // other titles round to the nearest and aren't clamped.
      case ProgressTitle::Percent: title_->set_text(whole(std::floor(part(value) * 100)) + "%"); break;
      case ProgressTitle::ValueAndMax: title_->set_text(whole(value) + "/" + whole(max_)); break;
      case ProgressTitle::Value: title_->set_text(whole(value)); break;
      case ProgressTitle::Max: title_->set_text(whole(max_)); break;
      case ProgressTitle::None: break;
    }
  }
  if (auto loader = dynamic_cast<Loader*>(bar_.get())) return loader->set_fillAmount(part(value));
  auto image = dynamic_cast<Image*>(bar_.get());
  if (!image) return;
  if (upright_) image->set_fillMethod(FillMethod::Vertical);
  image->set_fillAmount(part(value));
}

void ProgressBar::style(const Spec& spec, WordSet words) {
  // The layout's number is the index here, from 0 for Percent to 4 for None, so the order must
  // stay.
  static constexpr ProgressTitle titles[] = {ProgressTitle::Percent, ProgressTitle::ValueAndMax, ProgressTitle::Value,
                                             ProgressTitle::Max, ProgressTitle::None};
  if (words & bit(Word::Show)) titleType_ = titles[int(spec.number(Word::Show))];
  if (words & bit(Word::Max) && spec.has(Word::Max)) max_ = spec.number(Word::Max);
  Component::style(spec, words);
}

}  // namespace Tolvaran::UI

#include "uikit/progress_bar.inc"
