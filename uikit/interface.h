#pragma once
#include "core/math/vec.h"

namespace Tolvaran::UI {

// Ties the interface to the running program: input, the order of a frame, drawing.
class Interface {
 public:
  static void start();
  // Somebody types, or did so in this frame: with Enter a field can let go of the keys within the same one.
  static bool isTyping();

 private:
  static void readInput();
  static void readKey(int key);
  static void draw();
  static Vec2 fromTop(Vec2 engine);  // the engine counts pixels from the lowest left corner
};

}  // namespace Tolvaran::UI
