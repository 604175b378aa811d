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
// For names that are asked for in every step: u"MoveSpeed"_hash is a number in the program.
consteval int operator""_hash(const char16_t* units, size_t length) { return nameHash({units, length}); }

}  // namespace Tolvaran
