#pragma once
#include "core/state/puts_back.h"

namespace Tolvaran {

// A replay is played with what was remembered of the player when it was recorded: hidden panels, hints that he knows,
// keys. His own data wait meanwhile, untouched.
class RememberedPlayer {
 public:
  static Str asText();
  static void replaceBy(const Str& text);
  static void putBack();

  // While one lives, the player himself changes settings, not the replay: his own data get them, too.
  class Choosing {
   public:
    Choosing();

   private:
    void handOn() const;

    std::map<std::string, float> values_;
    std::string keys_;
    AtEnd<> end_{[this] { handOn(); }};
  };
};

}  // namespace Tolvaran
