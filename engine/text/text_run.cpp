#include "engine/text/text_run.h"

#include <utility>

#include "core/text/unicode.h"
#include "engine/text/face.h"

namespace Tolvaran::Engine {
namespace {

// Spaces and variation selectors look the same in all fonts, so they never change the font in use.
bool isNeutral(char32_t character) {
  return character == ' ' || character == 0x3000 || character == 0x200b || (character >= 0xfe00 && character <= 0xfe0f);
}

}  // namespace

TextRun::TextRun(std::string_view text, const TextStyle& style) : style_(style), length_(text.size()) {
  const FontList* fonts = FontList::of(style.font, style.bold);
  if (fonts->faces().empty()) return;
  const Face* first = fonts->faces()[0];
  ascent_ = first->ascent * style.size;
  descent_ = first->descent * style.size;

  // The library looks back from each mark for its letter: thousands of them at a stretch take seconds.
  constexpr size_t Longest = 600;
  const Face* face = nullptr;
  size_t start = 0;
  for (size_t at = 0; at < text.size();) {
    size_t here = at;
    char32_t character = nextChar(text, at);
    if (face && here - start >= Longest) shape(text, std::exchange(start, here), here, face);
    if (face && isNeutral(character)) continue;
    const Face* wanted = fonts->faceFor(character);
    if (!wanted) wanted = face ? face : first;
    if (face && wanted != face) {
      shape(text, start, here, face);
      start = here;
    }
    face = wanted;
  }
  if (face) shape(text, start, text.size(), face);
}

// Of accents upon accents, too, the ink stays within the line. Arabic with all its signs needs nearly half a letter
// more than its font has; whoever piles up more wants to write over his neighbours, and it isn't shown.
bool TextRun::makeRoom(const Face* face, uint32_t accent, float y) {
  constexpr float Most = 0.5f, Usual = 0.12f;  // parts of the size; capital letters with one accent reach so far
  hb_glyph_extents_t ink;
  if (!hb_font_get_glyph_extents(face->shaping, accent, &ink)) return true;
  const float scale = style_.size / face->unitsPerSize;
  const float above = y + float(ink.y_bearing) * scale, below = -above - float(ink.height) * scale;
  if (above > (face->ascent + Most) * style_.size || below > (face->descent + Most) * style_.size) return false;
  ascent_ = std::max(ascent_, above - Usual * style_.size);
  descent_ = std::max(descent_, below - Usual * style_.size);
  return true;
}

void TextRun::shape(std::string_view text, size_t from, size_t to, const Face* face) {
  static hb_buffer_t* const buffer = hb_buffer_create();
  hb_buffer_reset(buffer);
  hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(from), int(to - from));
  hb_buffer_guess_segment_properties(buffer);
  hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
  hb_shape(face->shaping, buffer, nullptr, 0);

  float scale = style_.size / face->unitsPerSize;
  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
  for (unsigned i = 0; i < count; i++) {
    float advance = float(places[i].x_advance) * scale;
    const bool isRaised = places[i].x_advance == 0 && places[i].y_offset != 0;
    if (isRaised && !makeRoom(face, infos[i].codepoint, float(places[i].y_offset) * scale)) continue;
    glyphs_.push_back({face, infos[i].codepoint, width_ + float(places[i].x_offset) * scale,
                       float(places[i].y_offset) * scale, advance, infos[i].cluster});
    width_ += advance;
  }
}

float TextRun::positionOf(size_t byte) const {
  float x = 0;
  for (const Glyph& g : glyphs_) {
    if (g.byte >= byte) return x;
    x += g.advance;
  }
  return width_;
}

size_t TextRun::byteAt(float x) const {
  float left = 0;
  for (const Glyph& g : glyphs_) {
    if (x < left + g.advance / 2) return g.byte;
    left += g.advance;
  }
  return length_;
}

}  // namespace Tolvaran::Engine
