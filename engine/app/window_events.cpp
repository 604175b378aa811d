/*
 * Empties SDL's event queue and hands what it finds to Input, App and Device. Keys are first
 * turned into a KeyCode by their sign or their place on the keyboard, and those without one are
 * dropped. Mouse and finger places are turned into pixels of the picture, counted from the lower
 * left. SDL also makes mouse events out of touches; they are left out here, because the touch
 * itself is reported.
 */
#include "engine/app/window_events.h"

#include <SDL.h>

#include "engine/app/app.h"
#include "engine/input/input.h"

namespace Tolvaran::Engine {

// Tries three sources in turn: the character code, the runs of keys that lie in the same order in
// both lists, and a table for the rest. A key that is in none of them gives None.
static KeyCode bySign(SDL_Keycode key) {
  // SDL numbers a key that writes a sign by its character code, so 'a' is 97. The cast relies on
  // KeyCode having the same numbers up to Delete.
  if (key > 0 && key <= int(KeyCode::Delete)) return KeyCode(key);
  auto within = [&](SDL_Keycode first, SDL_Keycode last, KeyCode code) {
    // Keeps the distance from the first key of the run: SDLK_F3 is 2 after SDLK_F1 and gives F1 +
    // 2. Both lists must run without gaps between first and last.
    return key >= first && key <= last ? KeyCode(int(code) + key - first) : KeyCode::None;
  };
  // SDL's numbers leave a gap between F12 and F13, so they are two runs. Keypad 0 comes after 9 in
  // SDL, not before 1, and is therefore in the table below.
  for (auto code : {within(SDLK_F1, SDLK_F12, KeyCode::F1), within(SDLK_F13, SDLK_F15, KeyCode::F13),
                    within(SDLK_KP_1, SDLK_KP_9, KeyCode::Keypad1)})
    if (code != KeyCode::None) return code;
  // Built at the first call that gets this far and kept from then on.
  static const std::unordered_map<SDL_Keycode, KeyCode> others = {{SDLK_CLEAR, KeyCode::Clear},
                                                                  {SDLK_PAUSE, KeyCode::Pause},
                                                                  {SDLK_KP_0, KeyCode::Keypad0},
                                                                  {SDLK_KP_PERIOD, KeyCode::KeypadPeriod},
                                                                  {SDLK_KP_DIVIDE, KeyCode::KeypadDivide},
                                                                  {SDLK_KP_MULTIPLY, KeyCode::KeypadMultiply},
                                                                  {SDLK_KP_MINUS, KeyCode::KeypadMinus},
                                                                  {SDLK_KP_PLUS, KeyCode::KeypadPlus},
                                                                  {SDLK_KP_ENTER, KeyCode::KeypadEnter},
                                                                  {SDLK_KP_EQUALS, KeyCode::KeypadEquals},
                                                                  {SDLK_UP, KeyCode::UpArrow},
                                                                  {SDLK_DOWN, KeyCode::DownArrow},
                                                                  {SDLK_RIGHT, KeyCode::RightArrow},
                                                                  {SDLK_LEFT, KeyCode::LeftArrow},
                                                                  {SDLK_INSERT, KeyCode::Insert},
                                                                  {SDLK_HOME, KeyCode::Home},
                                                                  {SDLK_END, KeyCode::End},
                                                                  {SDLK_PAGEUP, KeyCode::PageUp},
                                                                  {SDLK_PAGEDOWN, KeyCode::PageDown},
                                                                  {SDLK_NUMLOCKCLEAR, KeyCode::Numlock},
                                                                  {SDLK_CAPSLOCK, KeyCode::CapsLock},
                                                                  {SDLK_SCROLLLOCK, KeyCode::ScrollLock},
                                                                  {SDLK_RSHIFT, KeyCode::RightShift},
                                                                  {SDLK_LSHIFT, KeyCode::LeftShift},
                                                                  {SDLK_RCTRL, KeyCode::RightControl},
                                                                  {SDLK_LCTRL, KeyCode::LeftControl},
                                                                  {SDLK_RALT, KeyCode::RightAlt},
                                                                  {SDLK_LALT, KeyCode::LeftAlt},
                                                                  {SDLK_RGUI, KeyCode::RightWindows},
                                                                  {SDLK_LGUI, KeyCode::LeftWindows},
                                                                  {SDLK_MODE, KeyCode::AltGr},
                                                                  {SDLK_HELP, KeyCode::Help},
                                                                  {SDLK_PRINTSCREEN, KeyCode::Print},
                                                                  {SDLK_SYSREQ, KeyCode::SysReq},
                                                                  {SDLK_APPLICATION, KeyCode::Menu},
                                                                  {SDLK_MENU, KeyCode::Menu}};
  auto found = others.find(key);
  return found == others.end() ? KeyCode::None : found->second;
}

// A key is told by its sign if an American keyboard has one with it, else by its place: many keyboards write Russian,
// Greek or Hebrew, and French ones have signs where the digits are.
static KeyCode keyOf(const SDL_Keysym& key) {
  // What an American keyboard writes at each place, in the order of SDL's scancodes from A on. The
  // order must not change: '.' has scancode 55, A has 4, and so '.' stands at index 51.
  constexpr std::string_view American = "abcdefghijklmnopqrstuvwxyz1234567890\r\x1b\b\t -=[]\\#;'`,./";
  // Scancodes below A wrap round to a huge number, so the one test against the size sends them
  // back by their sign too.
  const size_t place = size_t(key.scancode) - SDL_SCANCODE_A;
  const KeyCode sign = bySign(key.sym);
  if (place >= American.size()) return sign;
  const bool isDigit = key.scancode >= SDL_SCANCODE_1 && key.scancode <= SDL_SCANCODE_0;
  // Asks the layout what the A place writes. A Russian one gives a letter far above 'z', a French
  // one 'q', which still counts as Latin.
  const bool writesLatin = SDL_GetKeyFromScancode(SDL_SCANCODE_A) <= SDLK_z;
  // Signs from Delete on are keys without a character and pass. A French ':' isn't in the list, so
  // that key is told by its place and comes as '.'.
  const bool isAmerican = sign >= KeyCode::Delete || American.find(char(sign)) != std::string_view::npos;
  // Digits go by place even if their sign is an American one: the French 6 writes '-' and would
  // otherwise come as the minus key. Without Latin letters the place decides for the whole list,
  // signs such as '.' included.
  return isDigit || !writesLatin || !isAmerican ? KeyCode(American[place]) : sign;
}

// SDL counts left, middle, right, but KeyCode left, right, middle, so 2 and 3 change places.
// Further buttons keep their order: 4 becomes Mouse0 + 3. Those above 7 have no code.
static KeyCode buttonOf(int button) {
  switch (button) {
    case SDL_BUTTON_LEFT: return KeyCode::Mouse0;
    case SDL_BUTTON_RIGHT: return KeyCode::Mouse1;
    case SDL_BUTTON_MIDDLE: return KeyCode::Mouse2;
    default: return button <= 7 ? KeyCode(int(KeyCode::Mouse0) + button - 1) : KeyCode::None;
  }
}

// From the window's units, which may differ from pixels, and from the top left.
static Vec2 inPicture(float x, float y) {
  // Start at 1, so that the divisions below still work if SDL has no window to measure and writes
  // nothing.
  int width = 1, height = 1;
  SDL_GetWindowSize(Device::window(), &width, &height);
  // In a window 800 units wide with a picture of 1600 pixels, x 200 becomes 400. The subtraction
  // turns y over, so the top edge gives the full height.
  return {x * Device::width() / width, Device::height() - y * Device::height() / height};
}

// Holding a key makes SDL send further key-down events marked as repeats, and they are posted as a
// kind of their own. Typed text doesn't come from here but from SDL_TEXTINPUT.
static void readKey(const SDL_KeyboardEvent& event) {
  using Kind = InputEvent::Kind;
  KeyCode key = keyOf(event.keysym);
  if (key != KeyCode::None)
    Input::post({event.type == SDL_KEYUP ? Kind::KeyUp : event.repeat ? Kind::KeyRepeat : Kind::KeyDown, key});
}

// SDL gives finger places as parts of the window from 0 to 1, so they need only the picture's size
// and not the window's.
static void readTouch(const SDL_TouchFingerEvent& event) {
  using Kind = InputEvent::Kind;
  // Whatever is neither down nor up counts as a move, so read() must pass on only these three
  // finger events.
  auto kind = event.type == SDL_FINGERDOWN ? Kind::TouchDown
              : event.type == SDL_FINGERUP ? Kind::TouchUp
                                           : Kind::TouchMove;
  Vec2 position{event.x * Device::width(), (1 - event.y) * Device::height()};
  // SDL's finger id has 64 bits; the low 16 are enough to fit an int and stay the same from down
  // to up.
  Input::post({kind, KeyCode::None, position, {}, int(event.fingerId & 0xffff)});
}

void WindowEvents::read() {
  using Kind = InputEvent::Kind;
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    switch (event.type) {
      case SDL_QUIT: App::quit(); break;
      case SDL_WINDOWEVENT:
        // SDL sends this for every change of size, also for one the program made itself.
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
          int width, height;
          // The picture needs the size in pixels, which on dense screens is larger than the
          // window's size in its own units.
          SDL_GL_GetDrawableSize(Device::window(), &width, &height);
          Device::resize(width, height);
        }
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) App::setFocus(true);
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) App::setFocus(false);
        break;
      case SDL_KEYDOWN:
      case SDL_KEYUP: readKey(event.key); break;
      case SDL_TEXTINPUT: Input::type(event.text.text); break;
      // Text that an input method is still putting together; it may change until it arrives as
      // SDL_TEXTINPUT.
      case SDL_TEXTEDITING: Input::post({Kind::Composition, KeyCode::None, {}, event.edit.text}); break;
      case SDL_MOUSEMOTION:
        if (event.motion.which != SDL_TOUCH_MOUSEID) Input::move(inPicture(event.motion.x, event.motion.y));
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP: {
        KeyCode key = buttonOf(event.button.button);
        if (event.button.which == SDL_TOUCH_MOUSEID || key == KeyCode::None) break;
        // The place goes ahead of the button, so that Input knows where the pointer is when the
        // press arrives.
        Input::move(inPicture(event.button.x, event.button.y));
        Input::post({event.type == SDL_MOUSEBUTTONDOWN ? Kind::KeyDown : Kind::KeyUp, key});
        break;
      }
      case SDL_MOUSEWHEEL:
        // The precise values keep parts of a notch, which touchpads send. They travel in the field
        // that holds the position for touches.
        Input::post({Kind::Wheel, KeyCode::None, {event.wheel.preciseX, event.wheel.preciseY}});
        break;
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP: readTouch(event.tfinger); break;
      default: break;
    }
  }
}

}  // namespace Tolvaran::Engine
