/*
 * Reads colours from six or eight hexadecimal digits and writes them back, with one byte for each
 * part of the colour.
 */
#include "core/text/color_text.h"

#include <charconv>

#include "core/text/format.h"

namespace Tolvaran {

bool ColorHelper::TryParseHtmlString(std::string_view text, Color& color) {
  color = Color(0, 0, 0, 1);
  if (text.starts_with('#')) text.remove_prefix(1);
  if (text.size() != 6 && text.size() != 8) return false;
  uint32_t value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  // Six digits carry no alpha, so FF8000 becomes FF8000FF, which is opaque.
  if (text.size() == 6) value = value << 8 | 255;
  auto part = [&](int shift) { return (value >> shift & 255) / 255.f; };
  color = Color(part(24), part(16), part(8), part(0));
  return true;
}

// Cuts the fraction off instead of rounding: 0.5 gives 127, written as 7F. A part of 1.2 is held
// at 255.
static int byteOf(float part) { return std::clamp(int(part * 255), 0, 255); }

std::string ColorHelper::ToHtmlStringRGB(const Color& c) {
  return formatText("{0:X2}{1:X2}{2:X2}", byteOf(c.r), byteOf(c.g), byteOf(c.b));
}

std::string ColorHelper::ToHtmlStringRGBA(const Color& c) {
  return ToHtmlStringRGB(c) + formatText("{0:X2}", byteOf(c.a));
}

}  // namespace Tolvaran
