#pragma once
#include <bitset>

#include "core/math/vec.h"
#include "engine/input/key_code.h"

namespace Tolvaran::Engine {

enum class TouchPhase : uint8_t { Began, Moved, Still, Ended, Canceled };

struct Touch {
  int id = 0;
  Vec2 position;
  Vec2 delta;
  TouchPhase phase = TouchPhase::Began;
};

// What happened at a device, in the order in which it happened.
struct InputEvent {
  enum class Kind : uint8_t {
    KeyDown,
    KeyRepeat,
    KeyUp,
    Move,
    Wheel,
    Text,
    Composition,
    TouchDown,
    TouchMove,
    TouchUp
  };
  Kind kind;
  KeyCode key = KeyCode::None;  // mouse buttons are keys too
  Vec2 position;                // of the pointer or the touch; for a wheel, how far it turned
  std::string text;             // typed, or not yet chosen while typing Chinese
  int touch = 0;
};

// Keys, pointer and touches. They stay the same for a whole frame.
// Positions are in pixels from the lowest left corner of the picture.
class Input {
 public:
  static bool held(KeyCode key) { return held_[int(key)]; }
  static bool wentDown(KeyCode key) { return down_[int(key)]; }
  static bool wentUp(KeyCode key) { return up_[int(key)]; }
  // Whether it was held as a key went down, this or another. For combinations: by the end of a slow frame all of their
  // keys may be up again.
  static bool heldAtStroke(KeyCode key) { return atStroke_[int(key)]; }
  static bool anyKeyWentDown() { return down_.any(); }
  static Vec2 pointer() { return pointer_; }
  static Vec2 wheel() { return wheel_; }
  static const std::vector<Touch>& touches() { return touches_; }
  static void setMultiTouch(bool on) { multiTouch_ = on; }
  static bool multiTouch() { return multiTouch_; }
  // All that happened since the last frame: for text fields, and for whatever must not miss a quick click.
  static const std::vector<InputEvent>& events() { return events_; }

  // From the devices, or from a test that plays a person. Seen from the next frame on.
  static void post(InputEvent event) { posted_.push_back(std::move(event)); }
  static void press(KeyCode key) { post({InputEvent::Kind::KeyDown, key}); }
  static void release(KeyCode key) { post({InputEvent::Kind::KeyUp, key}); }
  static void move(Vec2 position) { post({InputEvent::Kind::Move, KeyCode::None, position}); }
  static void turnWheel(float amount) { post({InputEvent::Kind::Wheel, KeyCode::None, {0, amount}}); }
  static void type(std::string text) { post({InputEvent::Kind::Text, KeyCode::None, {}, std::move(text)}); }
  static void releaseAll();  // when the window loses the keyboard

  // For the frame loop.
  static void beginFrame();
  static void reset();

 private:
  static void apply(const InputEvent& event);
  static void applyTouch(const InputEvent& event);

  using Keys = std::bitset<KeyCodeEnd>;
  static inline Keys held_, down_, up_, atStroke_;
  static inline Vec2 pointer_, wheel_;
  static inline std::vector<Touch> touches_;
  static inline std::vector<InputEvent> events_, posted_;
  static inline bool multiTouch_ = true;
};

}  // namespace Tolvaran::Engine
