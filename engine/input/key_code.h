/*
 * Gives keyboard keys, mouse buttons and joystick buttons one shared range of numbers. Input uses
 * the numbers as bit positions in sets of KeyCodeEnd bits, so that constant must stay above the
 * highest key, now 349.
 */
#pragma once

namespace Tolvaran::Engine {

// Keys and buttons. Names and numbers are stored in settings and player data: never change them.
// clang-format off
enum class KeyCode {
  None = 0,
  Backspace = 8, Tab = 9, Clear = 12, Return = 13, Pause = 19, Escape = 27, Space = 32,
  Exclaim = 33, DoubleQuote, Hash, Dollar, Percent, Ampersand, Quote, LeftParen, RightParen, Asterisk, Plus, Comma,
  Minus, Period, Slash,
  // Codes from 32 to 126 equal the ASCII characters, so Alpha0 is 48, the character '0'.
  Alpha0 = 48, Alpha1, Alpha2, Alpha3, Alpha4, Alpha5, Alpha6, Alpha7, Alpha8, Alpha9,
  Colon = 58, Semicolon, Less, Equals, Greater, Question, At,
  LeftBracket = 91, Backslash, RightBracket, Caret, Underscore, BackQuote,
  // Letters take their lowercase codes; 65 to 90 stay unused.
  A = 97, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  LeftCurlyBracket = 123, Pipe, RightCurlyBracket, Tilde, Delete,
  Keypad0 = 256, Keypad1, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8, Keypad9,
  KeypadPeriod, KeypadDivide, KeypadMultiply, KeypadMinus, KeypadPlus, KeypadEnter, KeypadEquals,
  UpArrow = 273, DownArrow, RightArrow, LeftArrow, Insert, Home, End, PageUp, PageDown,
  F1 = 282, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, F13, F14, F15,
  Numlock = 300, CapsLock, ScrollLock,
  // Only the first name has a number and the others count on from it, so AltGr is 313. A name
  // inserted between them would shift those after it.
  RightShift = 303, LeftShift, RightControl, LeftControl, RightAlt, LeftAlt,
  RightMeta = 309, LeftMeta, LeftWindows, RightWindows, AltGr,
  Help = 315, Print, SysReq, Break, Menu,
  // Pointer subtracts Mouse0 to get the button index, so these must stay consecutive.
  Mouse0 = 323, Mouse1, Mouse2, Mouse3, Mouse4, Mouse5, Mouse6,
  JoystickButton0 = 330, JoystickButton1, JoystickButton2, JoystickButton3, JoystickButton4, JoystickButton5,
  JoystickButton6, JoystickButton7, JoystickButton8, JoystickButton9, JoystickButton10, JoystickButton11,
  JoystickButton12, JoystickButton13, JoystickButton14, JoystickButton15, JoystickButton16, JoystickButton17,
  JoystickButton18, JoystickButton19,
};
// clang-format on
constexpr int KeyCodeEnd = 350;

}  // namespace Tolvaran::Engine
