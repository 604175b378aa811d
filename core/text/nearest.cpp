/*
 * Counts the fewest edits that turn one text into another, filling a table row by row of which
 * three rows are kept.
 */
#include "core/text/nearest.h"

#include "core/text/unicode.h"

namespace Tolvaran {

int lettersApart(std::string_view a, std::string_view b) {
  const std::u32string from = toChars(lowerCase(a)), to = toChars(lowerCase(b));
  std::vector<int> beforeLast, last(to.size() + 1), row(to.size() + 1);  // for ever longer beginnings of both
  for (size_t j = 0; j <= to.size(); ++j) last[j] = int(j);
  for (size_t i = 1; i <= from.size(); ++i) {
    row[0] = int(i);
    for (size_t j = 1; j <= to.size(); ++j) {
      row[j] = std::min({last[j] + 1, row[j - 1] + 1, last[j - 1] + (from[i - 1] != to[j - 1])});
      // Two swapped neighbours cost one edit: "ab" and "ba" are 1 apart, not 2.
      if (i > 1 && j > 1 && from[i - 1] == to[j - 2] && from[i - 2] == to[j - 1])
        row[j] = std::min(row[j], beforeLast[j - 2] + 1);
    }
    beforeLast = std::exchange(last, row);
  }
  return last[to.size()];
}

}  // namespace Tolvaran
