#pragma once
#include "engine/draw/texture.h"
#include "engine/text/face.h"

namespace Tolvaran::Engine {

// Letters as pictures, white, for any size they have been asked for.
class GlyphCache {
 public:
  struct Picture {
    Texture* page = nullptr;  // none for an empty one, such as a blank
    int x = 0, y = 0, width = 0, height = 0;
    int left = 0, top = 0;  // from the origin of the letter to the upper left corner
  };
  struct Look {
    float size;
    float outline = 0;  // width of a rim around the letter, which is then filled as well
    bool italic = false;
  };
  static const Picture& get(const Face& face, uint32_t glyph, const Look& look);
};

}  // namespace Tolvaran::Engine
