#pragma once
#include "uikit/event.h"

namespace Tolvaran::UI {

class Component;

// A movement that the layout names; one without content still ends, in the next frame.
class Transition : public Object {
  GAME_CLASS(Transition)
 public:
  Str get_name() const;
  bool get_playing() const;
  void play(const Action<>& done = {}, int times = 1, float delay = 0);  // times -1: endless
  void playReverse(const Action<>& done = {}, int times = 1, float delay = 0);
  void stop(bool toEnd = true, bool callDone = false);

 private:
  friend class Component;
  BORROWED Component* parent_ = nullptr;
  const char* name_ = "";
};

}  // namespace Tolvaran::UI
