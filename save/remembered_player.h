#pragma once

namespace Tolvaran {

// A replay is played with what was remembered of the player when it was recorded: hidden panels, hints that he knows,
// keys. His own data wait meanwhile, untouched.
class RememberedPlayer {
 public:
  static Str asText();
  static void replaceBy(const Str& text);
  static void putBack();
};

}  // namespace Tolvaran
