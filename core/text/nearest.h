#pragma once
#include <algorithm>
#include <string>
#include <string_view>
#include <tuple>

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
  const int most = std::min<int>(3, int(own) / 3);
  std::string_view nearest;
  // Flower means Item_Flower rather than Safflower: such a beginning is forgotten more easily than any letter.
  for (std::string_view name : known)
    if (name.substr(name.find('_') + 1) == unknown && (nearest.empty() || name < nearest)) nearest = name;
  if (!nearest.empty()) return "; did you mean " + std::string(nearest) + "?";
  // MovingSpeed means MoveSpeed rather than MiningSpeed: hardly anybody mistakes the first letters.
  const std::string letters = lowerCase(unknown);
  std::tuple<int, int, std::string_view> least;
  for (std::string_view name : known) {
    if (std::abs(int(charCount(name)) - int(length)) > most) continue;
    const int apart = lettersApart(unknown, name);
    if (apart > most) continue;
    const std::string others = lowerCase(name);
    const int alike = int(std::ranges::mismatch(letters, others).in1 - letters.begin());
    if (const std::tuple rank(apart - alike, apart, name); nearest.empty() || rank < least) {
      least = rank;
      nearest = name;
    }
  }
  constexpr size_t Telling = 4;  // letters; fewer begin too many names
  if (nearest.empty() && own >= Telling) {
    const auto isBegun = [&](std::string_view name) { return name.starts_with(unknown); };
    if (std::ranges::count_if(known, isBegun) == 1) nearest = *std::ranges::find_if(known, isBegun);
  }
  return nearest.empty() ? std::string() : "; did you mean " + std::string(nearest) + "?";
}

}  // namespace Tolvaran
