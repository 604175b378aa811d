#pragma once
#include "uikit/event.h"

namespace Tolvaran::UI {

class Component;

// Ready-made movements that the layout chooses from.
enum class Movement { None, FadeIn, FadeOut, Pop, Slide, Pulse, TurnAway, TurnBack };

// A movement of a component. One without content still ends, in the next frame.
class Transition : public Object {
  GAME_CLASS(Transition)
 public:
  Transition() = default;
  Transition(Component* parent, const Str& name) : parent_(parent), name_(name) {}

  Str get_name() const { return name_; }
  bool get_playing() const { return playing_; }
  void play(const Action<>& done = {}, int times = 1, float delay = 0) { start(false, done, times, delay); }
  void playReverse(const Action<>& done = {}, int times = 1, float delay = 0) { start(true, done, times, delay); }
  void stop(bool toEnd = true, bool callDone = false);
  void set_movement(Movement v) { movement_ = v; }

 private:
  friend class Component;
  void start(bool backwards, const Action<>& done, int times, float delay);  // times -1: endless
  void run();
  void show(float part);
  void finish();

  BORROWED Component* parent_ = nullptr;  // it holds this one
  Str name_;
  Movement movement_ = Movement::None;
  Action<> done_;
  Ref<Object> tween_;
  int timesLeft_ = 0;
  bool playing_ = false, backwards_ = false;
};

}  // namespace Tolvaran::UI
