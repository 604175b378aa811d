#pragma once

namespace Tolvaran {

class Wnd_Message;

// The ways in which a window has a word with the player. Texts come translated.
struct Prompt {
  static void tell(const Str& text, const Str& title = {});
  static void confirm(const Str& question, const Action<>& yes, const Str& title = {});
  static void confirmOnHold(const Str& question, const Action<>& yes);  // the game waits for the answer
  // An empty answer is none.
  static Wnd_Message* askText(const Str& title, const Str& hint, const Action<Str>& use, const Str& proposal = {});
  static void tip(const Str& text);  // floats away by itself
};

}  // namespace Tolvaran
