#pragma once
#include "core/math/rect.h"
#include "engine/draw/image.h"

namespace Tolvaran::Engine {

// What surrounds the program: the desktop with its pointer, clipboard, language and browser.
// Without a window all of it works as far as it can, for the program alone.
class Desktop {
 public:
  static std::string clipboard();
  static void setClipboard(const std::string& text);

  // The picture of the pointer; an empty one brings the system's back. The hot spot counts from the top left.
  static void setCursor(const Image& picture, Vec2 hotSpot);
  static void confineCursor(bool inWindow);
  static void showCursor(bool visible);

  // While on, typed characters arrive as text, and an input method for Chinese takes the keys.
  static void beginTyping();
  static void endTyping();
  static void typeBeside(const Rect& pixelsFromTop);  // where it opens its list

  static void resize(int width, int height, bool fullScreen);
  static bool fullScreen();
  static Vec2 size();  // of the whole desktop, in pixels

  static std::string language();                        // "zh_CN", "en_US", ...
  static bool openAddress(const std::string& address);  // of a web page, in the browser
  static void tell(const char* text);                   // in a box of its own, before the program has a window
  static int memoryInMegabytes();
};

}  // namespace Tolvaran::Engine
