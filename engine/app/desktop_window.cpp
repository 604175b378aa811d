/*
 * Minimizes, moves and resizes the program's window through SDL; the two functions that set the
 * frame share place, which returns early when there is no window.
 */
#include "engine/app/desktop_window.h"

#include <SDL.h>

#include "engine/draw/device.h"

namespace Tolvaran::Engine {

static void place(const Rect& place, SDL_bool framed) {
  SDL_Window* window = Device::window();
  if (!window) return;
  SDL_SetWindowBordered(window, framed);
  // Fractions are cut off: 10.9 becomes 10.
  SDL_SetWindowPosition(window, int(place.x), int(place.y));
  SDL_SetWindowSize(window, int(place.width), int(place.height));
}

void WindowsTools::SetMinWindows() {
  if (SDL_Window* window = Device::window()) SDL_MinimizeWindow(window);
}
void WindowsTools::SetNoFrameWindow(const Rect& rect) { place(rect, SDL_FALSE); }
void WindowsTools::SetFrameWindow(const Rect& rect) { place(rect, SDL_TRUE); }

}  // namespace Tolvaran::Engine
