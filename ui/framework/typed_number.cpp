/*
 * Reads a number as typed: it decides whether a lone comma marks decimals or thousands, and leaves
 * the rest to parseFloat.
 */
#include "ui/framework/typed_number.h"

#include <cmath>

#include "core/text/convert.h"
#include "core/text/string_util.h"

namespace Tolvaran {

std::optional<float> parseTyped(std::string_view text) {
  constexpr size_t Thousand = 3;  // digits behind its comma
  std::string plain(trimmed(text));
  const size_t comma = plain.find(',');
  if (comma != plain.npos && plain.find_first_of(",.", comma + 1) == plain.npos) {
    // "0,125" has three digits behind its comma, but the 0 before it makes it 0.125.
    const bool isThousand =
        plain.size() - comma - 1 == Thousand && parseInteger(plain.substr(0, comma)).value_or(0) != 0;
    if (!isThousand) plain[comma] = '.';
  }
  auto number = parseFloat(plain);
  return number && std::isfinite(*number) ? number : std::nullopt;
}

}  // namespace Tolvaran
