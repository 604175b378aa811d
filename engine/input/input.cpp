/*
 * Turns posted events into input state that holds for one frame. Events wait in posted_ until
 * beginFrame moves them to events_ and applies them in order. Held keys, pointer position and
 * touches carry over from frame to frame, while strokes, wheel and touch deltas start anew.
 */
#include "engine/input/input.h"

namespace Tolvaran::Engine {

void Input::beginFrame() {
  down_.reset();
  up_.reset();
  atStroke_.reset();
  wheel_ = {};
  // A touch is still listed, as ended, in the frame of its release.
  std::erase_if(touches_, [](auto& touch) { return touch.phase >= TouchPhase::Ended; });
  for (auto& touch : touches_) {
    touch.phase = TouchPhase::Still;
    touch.delta = {};
  }
  events_ = std::exchange(posted_, {});
  for (auto& event : events_) apply(event);
}

void Input::apply(const InputEvent& event) {
  using Kind = InputEvent::Kind;
  switch (event.kind) {
    case Kind::KeyDown:
      if (held_[int(event.key)]) break;
      down_[int(event.key)] = held_[int(event.key)] = true;
      // Adds the whole held set at each stroke: if Ctrl and C go down and up within one frame,
      // held_ ends without them but both stay here.
      atStroke_ |= held_;
      break;
    case Kind::KeyUp:
      if (held_[int(event.key)]) up_[int(event.key)] = true;
      held_[int(event.key)] = false;
      break;
    case Kind::Move: pointer_ = event.position; break;
    case Kind::Wheel: wheel_ += event.position; break;
    case Kind::TouchDown:
    case Kind::TouchMove:
    case Kind::TouchUp: applyTouch(event); break;
    case Kind::KeyRepeat:
    case Kind::Text:
    case Kind::Composition: break;
  }
}

void Input::applyTouch(const InputEvent& event) {
  auto touch = std::find_if(touches_.begin(), touches_.end(), [&](auto& t) { return t.id == event.touch; });
  if (event.kind == InputEvent::Kind::TouchDown) {
    // With multi-touch off, a second finger gets no entry, so its later moves and release are
    // dropped below.
    if (touch == touches_.end() && (multiTouch_ || touches_.empty()))
      touches_.push_back({event.touch, event.position, {}, TouchPhase::Began});
    return;
  }
  if (touch == touches_.end()) return;
  // Several moves in a frame add up: 10 to 13 to 18 gives 8.
  touch->delta += event.position - touch->position;
  touch->position = event.position;
  if (event.kind == InputEvent::Kind::TouchUp)
    touch->phase = TouchPhase::Ended;
  else if (touch->phase == TouchPhase::Still)
    touch->phase = TouchPhase::Moved;
}

// Posts the releases instead of clearing held_, so wentUp reports them next frame.
void Input::releaseAll() {
  for (int key = 0; key < KeyCodeEnd; ++key)
    if (held_[key]) release(KeyCode(key));
}

void Input::reset() {
  held_.reset(), down_.reset(), up_.reset(), atStroke_.reset();
  pointer_ = wheel_ = {};
  touches_.clear(), events_.clear(), posted_.clear();
  multiTouch_ = true;
}

}  // namespace Tolvaran::Engine
