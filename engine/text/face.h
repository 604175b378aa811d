#pragma once
#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H

#include "core/prelude.h"

namespace Tolvaran::Engine {

struct Face {
  FT_Face outlines = nullptr;
  hb_font_t* shaping = nullptr;
  float unitsPerSize = 1000;
  float ascent = 0, descent = 0;  // parts of the size
  bool embolden = false;          // bold letters are wanted, and the family has none

  bool has(uint32_t character) const { return FT_Get_Char_Index(outlines, character) != 0; }
};

}  // namespace Tolvaran::Engine
