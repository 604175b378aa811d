#include "uikit/transition.h"

#include "uikit/component.h"
#include "uikit/tweens.h"

namespace Tolvaran::UI {
namespace {

constexpr float lengthOf(Movement m) {
  switch (m) {
    case Movement::None: return 0;
    case Movement::FadeIn:
    case Movement::FadeOut: return 0.3f;
    case Movement::Pop: return 0.2f;
    case Movement::Slide: return 0.35f;
    case Movement::Pulse: return 0.6f;
    case Movement::TurnAway:
    case Movement::TurnBack: return 0.12f;
  }
  return 0;
}

}  // namespace

void Transition::start(bool backwards, const Action<>& done, int times, float delay) {
  if (!parent_ || parent_->get_disposed()) return;
  stop(false);
  playing_ = true;
  backwards_ = backwards;
  done_ = done;
  timesLeft_ = times < 0 ? -1 : std::max(times, 1);
  show(0);
  if (delay > 0)
    tween_ = Tweens::wait(parent_, delay, [this] { run(); });
  else
    run();
}

void Transition::run() {
  // Without content it waits for the next frame: never shorter than that, also when it repeats.
  float length = std::max(0.001f, lengthOf(movement_));
  auto tween = Tweens::number(parent_, 0, 1, length, [this](float part) { show(part); });
  if (movement_ == Movement::Pulse) tween->ease(Engine::Ease::Linear);
  tween->onEnd([self = Ref(this)] { self->finish(); });
  tween_ = tween;
}

void Transition::finish() {
  if (!playing_) return;
  if (timesLeft_ < 0 && movement_ != Movement::None) return run();
  if (timesLeft_ > 0 && --timesLeft_ > 0) return run();
  playing_ = false;
  tween_ = nullptr;
  auto done = std::exchange(done_, {});
  if (done) done();
}

void Transition::stop(bool toEnd, bool callDone) {
  if (!playing_) return;
  playing_ = false;
  if (auto tween = std::exchange(tween_, nullptr)) static_cast<Engine::Tween*>(tween.get())->kill();
  if (toEnd && parent_) show(1);
  auto done = std::exchange(done_, {});
  if (callDone && done) done();
}

void Transition::show(float part) {
  if (backwards_) part = 1 - part;
  auto& c = *parent_;
  switch (movement_) {
    case Movement::None: break;
    case Movement::FadeIn: c.alpha_ = part; break;
    case Movement::FadeOut: c.alpha_ = 1 - part; break;
    case Movement::Pop: {
      float scale = 0.85f + 0.15f * part;
      c.pivot_ = {0.5f, 0.5f};
      c.scale_ = {scale, scale};
      c.alpha_ = std::min(1.f, part * 2);
      break;
    }
    case Movement::Slide:
      c.alpha_ = part;
      c.slide_ = {(1 - part) * 60, 0};
      break;
    case Movement::TurnAway:
    case Movement::TurnBack:
      c.pivot_ = {0.5f, 0.5f};
      c.scale_ = {std::max(movement_ == Movement::TurnAway ? 1 - part : part, 0.02f), 1};
      break;
    case Movement::Pulse: c.alpha_ = 1 - 0.25f * std::sin(part * float(M_PI)); break;
  }
}

}  // namespace Tolvaran::UI

#include "uikit/transition.inc"
