#pragma once
#include <string_view>

namespace Tolvaran {

// The number that saves use for a name. Counted over 16-bit units, up to the first 0.
constexpr int nameHash(std::u16string_view units) {
  unsigned even = 5381, odd = 5381;
  for (size_t i = 0; i < units.size() && units[i]; ++i) {
    unsigned& sum = i % 2 ? odd : even;
    sum = (sum * 33) ^ units[i];
  }
  return int(even + odd * 1566083941u);
}
int nameHash(std::string_view name);

}  // namespace Tolvaran
