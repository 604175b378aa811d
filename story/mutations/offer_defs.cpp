/*
 * Turns the text of level weights into a list to draw from, and finds the weight correction for a
 * trigger.
 */
#include "story/mutations/offer_defs.h"

#include "core/text/string_util.h"
#include "story/enums/mutation_card_tag.h"
#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_trigger_type.h"
#include "story/enums/mutation_type.h"

namespace Tolvaran {

void MutationTypeDef::Parse() {
  lstWeights = List<Ref<LevelWeight>>::make();
  TotalWeight = 0;
  for (int level = 0; int weight : KStringUtl::SplitArray<int>(LevelRandomWeights, ",")) {
    ++level;
    // The level is counted before a weight is dropped, so "3,0,1" gives the levels 1 and 3 and a
    // total of 4.
    if (weight <= 0) continue;
    lstWeights.Add(make<LevelWeight>());
    lstWeights.last()->Level = level;
    lstWeights.last()->Weight = weight;
    TotalWeight += weight;
  }
}

CorrectInfo* WeightCorrectRuleInfo::GetCorrectInfo(g_emMutationTriggerType triggerType) const {
  // Goes from the back, so the last of several entries for a trigger wins.
  for (int i = CorrectInfo.Count() - 1; i >= 0; --i)
    if (CorrectInfo[i]->TriggerType == triggerType) return CorrectInfo[i];
  return nullptr;
}

}  // namespace Tolvaran

#include "story/mutations/offer_defs.inc"
