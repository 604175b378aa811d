/*
 * Works out how much stuff a recipe really takes, and which labels that stuff may have.
 */
#include "defs/making_data.h"

namespace Tolvaran {

int ThingBeMadeData::get_RealCostStuffCount() const {
  // Comes first, or the marker for a missing value would be scaled as if it were a count.
  if (CostStuffCount == UNSET) return 0;
  return NoScale > 0 ? CostStuffCount : int(std::ceil(CostStuffScale * CostStuffCount));
}

// Builds a new list at each call, so callers may change theirs freely.
List<g_emItemLable> ThingBeMadeData::lables() const {
  List<g_emItemLable> all;
  for (auto& stuff : StuffCategories) all.Add(stuff->name);
  return all;
}

}  // namespace Tolvaran

#include "defs/making_data.inc"
