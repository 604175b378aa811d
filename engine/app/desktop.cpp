/*
 * Hands what concerns the desktop to SDL: clipboard, pointer, text input, window size, language
 * and browser. Much of it asks for Device::window() first and without one does nothing or falls
 * back on what the program knows itself, such as ownClipboard or the size of the device. Clipboard
 * calls caused by a script end before that.
 */
#include "engine/app/desktop.h"

#include <SDL.h>

#include "core/files/script_reach.h"
#include "engine/draw/device.h"

namespace Tolvaran::Engine {

static std::string ownClipboard;
static SDL_Cursor* cursor = nullptr;

std::string Desktop::clipboard() {
  if (ScriptActs::caused()) return {};  // the player may have copied a password
  if (!Device::window()) return ownClipboard;
  char* text = SDL_GetClipboardText();
  std::string result = text ? text : "";
  // SDL hands over a copy that the caller must free; freeing null does nothing.
  SDL_free(text);
  return result;
}

void Desktop::setClipboard(const std::string& text) {
  if (ScriptActs::caused()) return;  // the player may paste it into a terminal
  ownClipboard = text;
  if (Device::window()) SDL_SetClipboardText(text.c_str());
}

void Desktop::setCursor(const Image& picture, Vec2 hotSpot) {
  if (!Device::window()) return;
  SDL_Cursor* fresh = nullptr;
  if (!picture.empty()) {
    auto surface = SDL_CreateRGBSurfaceWithFormat(0, picture.width, picture.height, 32, SDL_PIXELFORMAT_RGBA32);
    // The picture's rows count from the bottom, those of SDL from the top: with a height of 32,
    // row 0 of the surface takes row 31. Rows are copied singly because pitch may be larger than
    // the width in bytes.
    for (int y = 0; surface && y < picture.height; ++y)
      memcpy(static_cast<char*>(surface->pixels) + y * surface->pitch, &picture.at(0, picture.height - 1 - y),
             picture.width * sizeof(Color32));
    if (surface) fresh = SDL_CreateColorCursor(surface, int(hotSpot.x), int(hotSpot.y));
    SDL_FreeSurface(surface);
  }
  // The new pointer is set before the old one is freed, so the one in use is never freed. An empty
  // picture or a failure at SDL leaves fresh null and brings the system's pointer.
  SDL_SetCursor(fresh ? fresh : SDL_GetDefaultCursor());
  SDL_FreeCursor(std::exchange(cursor, fresh));
}

void Desktop::confineCursor(bool inWindow) {
  if (Device::window()) SDL_SetWindowMouseGrab(Device::window(), inWindow ? SDL_TRUE : SDL_FALSE);
}

void Desktop::showCursor(bool visible) {
  if (Device::window()) SDL_ShowCursor(visible ? SDL_ENABLE : SDL_DISABLE);
}

void Desktop::beginTyping() {
  if (Device::window()) SDL_StartTextInput();
}

void Desktop::endTyping() {
  if (Device::window()) SDL_StopTextInput();
}

void Desktop::typeBeside(const Rect& r) {
  if (!Device::window()) return;
  int width = 1, height = 1;  // in the window's units
  SDL_GetWindowSize(Device::window(), &width, &height);
  // Pixels and window units differ on dense screens: with a window 1280 units wide and a device of
  // 2560 pixels, x is 0.5, and a place at pixel 200 goes to 100.
  const float x = float(width) / float(Device::width()), y = float(height) / float(Device::height());
  SDL_Rect place{int(r.x * x), int(r.y * y), int(r.width * x), int(r.height * y)};
  SDL_SetTextInputRect(&place);
}

// All screens together: a window may lie on several.
static SDL_Rect screens() {
  SDL_Rect all{}, one;
  // An empty rectangle adds nothing to a union, so all can start at zero. Two screens of 1920 by
  // 1080 side by side give 3840 by 1080.
  for (int i = 0; i < SDL_GetNumVideoDisplays(); ++i)
    if (SDL_GetDisplayBounds(i, &one) == 0) SDL_UnionRect(&all, &one, &all);
  return all;
}

void Desktop::resize(int width, int height, bool fullScreen) {
  auto window = Device::window();
  if (!window) return Device::resize(width, height);
  SDL_SetWindowFullscreen(window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  if (fullScreen) return;
  // The size may come from a damaged file, and a driver can end the program over a window that is far too large.
  constexpr int LeastWidth = 640, LeastHeight = 360;
  const SDL_Rect most = screens();
  // The lower limit is applied last and so wins even if no screen could be read and most is 0 by
  // 0. On a desktop 3840 wide, a width of 100000 becomes 3840 and one of 100 becomes 640.
  SDL_SetWindowSize(window, std::max(std::min(width, most.w), LeastWidth),
                    std::max(std::min(height, most.h), LeastHeight));
}

bool Desktop::fullScreen() {
  // The flag contains the bit of SDL_WINDOW_FULLSCREEN, so both kinds of full screen count.
  return Device::window() && SDL_GetWindowFlags(Device::window()) & SDL_WINDOW_FULLSCREEN_DESKTOP;
}

Vec2 Desktop::size() {
  SDL_DisplayMode mode;
  if (!Device::window() || SDL_GetDesktopDisplayMode(0, &mode) != 0)
    return {float(Device::width()), float(Device::height())};
  return {float(mode.w), float(mode.h)};
}

std::string Desktop::language() {
  std::string result = "en_US";
  SDL_Locale* wanted = SDL_GetPreferredLocales();
  // Only the first choice of the player counts. The country may be absent, which gives "en" alone.
  if (wanted && wanted->language) {
    result = wanted->language;
    if (wanted->country) result += std::string("_") + wanted->country;
  }
  SDL_free(wanted);
  return result;
}

bool Desktop::openAddress(const std::string& address) {
  // Other schemes, such as file:, never reach the system.
  bool isPage = address.starts_with("https://") || address.starts_with("http://");
  return isPage && Device::window() && SDL_OpenURL(address.c_str()) == 0;
}

void Desktop::tell(const char* text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Tolvaran", text, nullptr);
}

int Desktop::memoryInMegabytes() { return SDL_GetSystemRAM(); }

}  // namespace Tolvaran::Engine
