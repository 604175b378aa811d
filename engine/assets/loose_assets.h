#pragma once
#include <functional>
#include <string_view>

namespace Tolvaran::Engine {

class AudioClip;
class Sprite;

// Where pictures and sounds are asked for that are not among the game's own. Whoever answers keeps what it gives.
struct LooseAssets {
  static inline std::function<Sprite*(std::string_view name)> picture;
  static inline std::function<AudioClip*(std::string_view name)> sound;

  // The game's own pictures have no extension in their names.
  static bool namesAFile(std::string_view name) { return name.find('.', 1) != std::string_view::npos; }
};

}  // namespace Tolvaran::Engine
