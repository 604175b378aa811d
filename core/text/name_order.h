#pragma once
#include <string>
#include <string_view>

namespace Tolvaran {

// Sorts names as readers look for them: Chinese ones by their sound, others by their letters, in capitals or not.
std::string placeAmongNames(std::string_view name);

}  // namespace Tolvaran
