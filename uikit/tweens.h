#pragma once
#include "engine/tween/tween.h"

namespace Tolvaran::UI {

class Element;

// Movements of elements. They run on real time, whatever the game's speed is, and end with their element.
//   Tweens::alpha(pane, 1, 0.15f)->onEnd([this] { ... });
struct Tweens {
  static Engine::Tween* move(Element* element, Vec2 to, float seconds);
  static Engine::Tween* resize(Element* element, Vec2 to, float seconds);
  static Engine::Tween* scale(Element* element, Vec2 to, float seconds);
  static Engine::Tween* alpha(Element* element, float to, float seconds);
  static Engine::Tween* turn(Element* element, float toDegrees, float seconds);
  static Engine::Tween* number(Element* owner, float from, float to, float seconds, std::function<void(float)> set);
  static Engine::Tween* wait(Element* owner, float seconds, std::function<void()> then);

  static bool running(const Element* element);
  static void kill(const Element* element, bool complete = false);
};

}  // namespace Tolvaran::UI
