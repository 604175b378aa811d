/*
 * Works out how full a spirit beast's needs are against a maximum that rises with its growth, and
 * how much food, water and rest each deduction takes.
 */
#include "practice/beasts/ls_needs.h"

#include "core/text/name_hash.h"
#include "defs/enums/npc_specail_flag.h"
#include "npc/npc.h"

namespace Tolvaran {

float LsNeedBase::get_MaxValue() const {
  int grown = npc->GetLsGrowLevel();
  return grown > 1 ? 100 : grown == 1 ? 50 : 25;
}

// At grow level 1 the maximum is 50, so a value of 12 is a share of 0.24 and gives level 2.
int LsNeedBase::GetLevel() const {
  float share = get_RealValue() / get_MaxValue();
  return share >= 0.3f ? 1 : share >= 0.2f ? 2 : share >= 0.01f ? 3 : 4;
}

void LsNeedBase::start() {
  ChangeValue(first_);
  Level = GetLevel();
}

float LsFoodNeed::GetSubValue() {
  return npc->get_LsGrowthFactor() * 0.15f * npc->GetPropertySecond(u"LsFoodNeedAddP"_hash);
}
float LsWaterNeed::GetSubValue() {
  return npc->get_LsGrowthFactor() * 0.1f * npc->GetPropertySecond(u"LsWaterNeedAddP"_hash);
}
float LsRestNeed::GetSubValue() {
  return npc->IsSleeping || npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_NONEED) ? 0 : 0.15f;
}

}  // namespace Tolvaran

#include "practice/beasts/ls_needs.inc"
