// What scripts may add to what the game sums up. A strength that is divided by a distance of nought, or a share of
// nothing, would stay in the sum for good: whoever has it never walks again.
#include "core/script/before_call.h"

namespace Tolvaran {

namespace {

// Whoever adds without end mostly wants all that there is room for. But what these add is taken away again when an
// effect ends, and endless less endless is no number.
struct Sum {
  std::string_view operation;
  int first, last;  // the places of what is added
};
constexpr Sum TakenBack[] = {
    {"AddAddion", 1, 2},   {"AddBaseAddion", 1, 1}, {"AddMapProperty", 1, 1},   {"AddMaxAge", 0, 0},
    {"AddModifier", 1, 1}, {"Addv2Addion", 1, 1},   {"ModifierProperty", 1, 4},
};

bool isTakenBack(std::string_view operation, int place) {
  return std::ranges::any_of(
      TakenBack, [&](const Sum& sum) { return sum.operation == operation && place >= sum.first && place <= sum.last; });
}

// Others only answer or show something, and may be asked with anything.
bool isKept(std::string_view operation) {
  constexpr std::string_view Begins[] = {
      "Add", "Change", "Cost", "Modifier", "Reduce", "SetMapProperty", "SetPropertyOverwrite", "SetQuality"};
  return std::ranges::any_of(Begins, [&](std::string_view begin) { return operation.starts_with(begin); });
}

[[maybe_unused]] const auto Told = takesEndless = [](std::string_view operation, int place, double number) {
  return !(std::isnan(number) ? isKept(operation) : isTakenBack(operation, place));
};

}  // namespace

}  // namespace Tolvaran
