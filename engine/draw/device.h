#pragma once
#include "engine/draw/image.h"

struct SDL_Window;

namespace Tolvaran::Engine {

// Where pictures go: a window, memory (tests and screenshots), or nowhere.
enum class Screen { Window, Memory, None };

struct DeviceOptions {
  Screen screen = Screen::Memory;
  int width = 1280, height = 720;
  bool fullScreen = false;
  std::string title = "Tolvaran";
};

// The one graphics context of the program; used by the main thread only.
// Without it textures, texts and drawing can still be used: they only show nothing.
class Device {
 public:
  static bool open(const DeviceOptions& options);
  static void close();

  static bool drawing();  // pictures are really drawn
  static SDL_Window* window();
  static int width();
  static int height();
  static void resize(int width, int height);
  // For slow machines: fewer pixels are drawn than the screen has, and the picture is enlarged.
  static void drawCoarsely(bool coarse);

  static void present();
  static Image capture();  // what was drawn since the last present()
  // The screen can go before the program: many desktops end like that. By then nothing is drawn any more.
  static inline void (*whenLost)() = [] { std::exit(1); };

  static unsigned frameBuffer();
  static int generation();  // grows with each opened context, so that old names are never used again
};

}  // namespace Tolvaran::Engine
