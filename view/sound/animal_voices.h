#pragma once

namespace Tolvaran {

// Now and then an animal that the player sees is heard too.
struct AnimalVoices {
  static void update();  // each frame
  // What a kind of figure sounds like; empty: it is silent.
  static Str of(std::string_view kind);
};

}  // namespace Tolvaran
