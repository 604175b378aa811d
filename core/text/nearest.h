#pragma once
#include <algorithm>
#include <string>
#include <string_view>
#include <utility>

#include "core/text/unicode.h"

namespace Tolvaran {

// How many letters must be changed, added, left out or swapped with the next one. Upper and lower case are the same.
int lettersApart(std::string_view a, std::string_view b);

// "; did you mean Desc?" behind an unknown name that is nearly one of the known ones or begins a single one, else
// nothing. Item_A isn't meant by Item_Z: what stands before the last "_" is the same for many.
template <class Names>
std::string didYouMean(std::string_view unknown, const Names& known) {
  constexpr size_t Longest = 100;  // longer ones are no slip of the hand
  if (unknown.size() > Longest) return {};
  const size_t own = charCount(unknown.substr(unknown.rfind('_') + 1)), length = charCount(unknown);
  int least = std::min<int>(3, int(own) / 3) + 1;
  // Of equally near ones, that which begins alike: hardly anybody mistakes the first letter.
  const auto beginsOtherwise = [&](std::string_view name) {
    return lettersApart(firstChars(unknown, 1), firstChars(name, 1));
  };
  std::string_view nearest;
  for (std::string_view name : known) {
    if (std::abs(int(charCount(name)) - int(length)) > least) continue;
    const int apart = lettersApart(unknown, name);
    if (apart > least || (apart == least && nearest.empty())) continue;
    if (apart == least && std::pair(beginsOtherwise(nearest), nearest) < std::pair(beginsOtherwise(name), name))
      continue;
    least = apart;
    nearest = name;
  }
  constexpr size_t Telling = 4;  // letters; fewer begin too many names
  if (nearest.empty() && own >= Telling) {
    const auto isBegun = [&](std::string_view name) { return name.starts_with(unknown); };
    if (std::ranges::count_if(known, isBegun) == 1) nearest = *std::ranges::find_if(known, isBegun);
  }
  return nearest.empty() ? std::string() : "; did you mean " + std::string(nearest) + "?";
}

}  // namespace Tolvaran
