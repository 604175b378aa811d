#pragma once
#include "engine/draw/image.h"

namespace Tolvaran {

// Many pictures in one.
struct Atlas {
  Engine::Image image;
  std::vector<Rect> places;  // of each picture, in parts of the whole

  // At least of this size; higher if they need more room. Throws if they need more than 2048 pixels.
  static Atlas pack(const std::vector<Engine::Image>& pictures, int width, int height);
  // The smallest power of two that holds so many pixels, from 2 to 1024.
  static int get2Pow(int into);
};

}  // namespace Tolvaran
