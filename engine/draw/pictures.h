#pragma once
#include "engine/draw/sprite.h"

namespace Tolvaran::Engine {

// The game's pictures by name, from sheets: NAME.png with the list NAME.txt. Names are told apart without regard to
// case.
class Pictures {
 public:
  // Reads the lists. A sheet is loaded when one of its pictures is first wanted.
  static void open(const std::string& folder);
  // Other threads begin to load these sheets, so that nobody has to wait for them later.
  static void prepare(std::initializer_list<std::string_view> sheets);
  static void close();

  static bool exists(std::string_view name);
  static Sprite* find(std::string_view name);  // null when there is none
  // A plate with a character when there is none; this is noted once.
  static Sprite* get(std::string_view name);
  // A texture of its own, with pixels that code can read: grounds that repeat, stamps. It belongs to the caller.
  static Ref<Texture> texture(std::string_view name);
  // White where a picture takes the colour of its material; laid out like its sheet. Null when there is none.
  static Texture* maskOf(std::string_view name);
  static std::string sheetOf(std::string_view name);
  static std::vector<std::string> names(std::string_view start = {});

  // The first character of the text on a coloured plate.
  static Sprite* plate(std::string_view text);
  // Sets how missing pictures are labelled. Without a caption, the last part of the picture's name is used.
  static void setCaptions(std::function<std::string(std::string_view name)> captionOf);
};

}  // namespace Tolvaran::Engine
