/*
 * Undoes backslash escapes in a single pass, so \\n becomes a backslash and an n; a lone last
 * backslash stays.
 */
#include "core/text/escapes.h"

namespace Tolvaran {

std::string withoutEscapes(std::string_view written) {
  std::string text;
  for (size_t i = 0; i < written.size(); ++i) {
    if (written[i] != '\\' || i + 1 == written.size()) {
      text += written[i];
      continue;
    }
    const char sign = written[++i];
    text += sign == 'n' ? '\n' : sign == 't' ? '\t' : sign == 'r' ? '\r' : sign;
  }
  return text;
}

}  // namespace Tolvaran
