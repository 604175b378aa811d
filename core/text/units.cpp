/*
 * Measures UTF-8 in UTF-16 units without converting it; a character above U+FFFF counts as two, a
 * broken byte as one.
 */
#include "core/text/units.h"

#include "core/text/unicode.h"

namespace Tolvaran {

static size_t unitsOf(char32_t c) { return c > 0xFFFF ? 2 : 1; }

size_t unitCount(std::string_view text) {
  size_t count = 0;
  for (size_t at = 0; at < text.size();) count += unitsOf(nextChar(text, at));
  return count;
}

std::string_view firstUnits(std::string_view text, size_t count) {
  size_t end = 0;
  // `end` lags one character behind, so a character that would pass the limit is left out whole.
  for (size_t at = 0, units = 0; at < text.size(); end = at)
    if ((units += unitsOf(nextChar(text, at))) > count) break;
  return text.substr(0, end);
}

}  // namespace Tolvaran
