/*
 * Hashes a name byte by byte while it is ASCII, and starts again over its UTF-16 units at any
 * other byte.
 */
#include "core/text/name_hash.h"

#include "core/text/unicode.h"

namespace Tolvaran {

int nameHash(std::string_view name) {
  unsigned even = 5381, odd = 5381;
  for (size_t i = 0; i < name.size() && name[i]; ++i) {
    if (name[i] & 0x80) return nameHash(std::u16string_view(toUtf16(name)));
    unsigned& sum = i % 2 ? odd : even;
    sum = (sum * 33) ^ unsigned(name[i]);
  }
  return int(even + odd * 1566083941u);
}

}  // namespace Tolvaran
