#pragma once
#include "core/text/convert.h"
#include "core/text/string_util.h"

namespace Tolvaran {

// One item of a list such as "Shallow,3; Middle,1; Deep".
struct WeightedName {
  Str name;
  std::optional<int> number;  // none if it is missing or no number
};

inline std::vector<WeightedName> readWeightList(std::string_view text) {
  std::vector<WeightedName> items;
  for (std::string_view item : splitText(text, ";")) {
    if (trimmed(item).empty()) continue;
    auto parts = splitText(item, ",");
    items.push_back({trimmed(parts[0]), parts.size() > 1 ? parseNumber<int>(parts[1]) : std::nullopt});
  }
  return items;
}

}  // namespace Tolvaran
