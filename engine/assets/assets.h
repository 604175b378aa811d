#pragma once
#include "engine/draw/sprite.h"
#include "engine/sound/audio_clip.h"

namespace Tolvaran::Engine {

// Pictures, sounds and files by address, such as "Assets/Dwy/res/Sprs/ui/cursor.png". Letter case doesn't count, and
// pictures and sounds are found whatever their extension. What was loaded stays. A missing or damaged asset is none.
class Assets {
 public:
  static void open();  // finds out which assets there are
  static void close();

  static bool exists(std::string_view address);
  static std::vector<std::string> pictures();  // the names of those that ship
  static Sprite* sprite(std::string_view address);
  static Texture* texture(std::string_view address);  // a picture as a texture of its own, with readable pixels
  static AudioClip* sound(std::string_view address);
  static std::optional<std::string> bytes(std::string_view address);
};

}  // namespace Tolvaran::Engine
