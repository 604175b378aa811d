#pragma once
// Lengths as servers and typing limits count them: in UTF-16 units.
#include <string_view>

namespace Tolvaran {

size_t unitCount(std::string_view text);
std::string_view firstUnits(std::string_view text, size_t count);  // never half a character

}  // namespace Tolvaran
