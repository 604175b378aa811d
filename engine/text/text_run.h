#pragma once
#include "engine/text/font.h"

namespace Tolvaran::Engine {

struct TextStyle {
  std::string font;  // families, separated by commas; the usual ones when empty
  float size = 17;
  bool bold = false, italic = false;
  bool operator==(const TextStyle&) const = default;
};

// One line of text in one style, shaped once. All measures are in the units of the style's size.
class TextRun {
 public:
  struct Glyph {
    const Face* face;
    uint32_t number;
    float x, y;     // of its origin, from the start of the line; y points up
    float advance;  // width on the line
    uint32_t byte;  // where its character starts in the text
  };

  TextRun() = default;
  TextRun(std::string_view text, const TextStyle& style);

  float width() const { return width_; }
  float ascent() const { return ascent_; }    // above the base line
  float descent() const { return descent_; }  // below it
  float height() const { return ascent_ + descent_; }
  const TextStyle& style() const { return style_; }
  const std::vector<Glyph>& glyphs() const { return glyphs_; }

  float positionOf(size_t byte) const;  // left edge of the character at this byte; the width for the end
  size_t byteAt(float x) const;         // the nearest gap between characters

 private:
  void shape(std::string_view text, size_t from, size_t to, const Face* face);
  bool makeRoom(const Face* face, uint32_t accent, float y);

  TextStyle style_;
  std::vector<Glyph> glyphs_;
  float width_ = 0, ascent_ = 0, descent_ = 0;
  size_t length_ = 0;
};

}  // namespace Tolvaran::Engine
