#pragma once
#include <functional>
#include <string_view>

namespace Tolvaran::Engine {

class AudioClip;
class Sprite;

// Functions that find pictures and sounds outside the game's own assets. They must keep what they return.
struct LooseAssets {
  static inline std::function<Sprite*(std::string_view name)> picture;
  static inline std::function<AudioClip*(std::string_view name)> sound;

  // The game's own pictures have no extension in their names.
  static bool namesAFile(std::string_view name) { return name.find('.', 1) != std::string_view::npos; }
};

}  // namespace Tolvaran::Engine
