/*
 * Grants understanding by chance and estimates how long it takes to gather enough. Both use the
 * same mean gain and the same base rate, so a change to one side must be made to the other, or the
 * forecast drifts.
 */
#include "practice/understanding.h"

#include "core/text/name_hash.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/value_with.h"
#include "practice/enums/practice_resource_type.h"
#include "practice/npc_practice.h"
#include "story/modifiers/modifier_def.h"
#include "story/modifiers/modifier_mgr.h"

namespace Tolvaran {

constexpr float InsightMean = 3, InsightSpread = 1;

constexpr int Inspiration = u"InspirationCoefficient"_hash;

// That of his life as a mortal included, which he begins with the breakthrough
static float inspirationToCome(Npc& npc) {
  // Once he has begun, his property is taken as it stands; adding the modifier's share again would
  // count it twice.
  const bool hasBegun = npc.HasSpecialFlag(g_emNpcSpecailFlag::WorkBroken);
  ModifierDef* life = hasBegun ? nullptr : ModifierMgr::Instance->GetDef("Sys_WorkBroken");
  if (!life) return npc.GetProperty(Inspiration);
  ModifierPropertyData more;
  for (auto& change : life->Properties)
    if (change->Name == "InspirationCoefficient") add(more, *change);
  return valueWith(npc, Inspiration, more);
}

void gatherUnderstanding(Npc& npc) {
  if (World::RandomRate(npc.GetPropertySecond(Inspiration) * GameDefine::PRACTICE_UNDERSTAND_BASERATE))
    npc.get_Practice()->AddResource(g_emPracticeResourceType::Understand,
                                    std::ceil(World::RandomNumberInNormalDistribution(InsightMean, InsightSpread)));
}

float secondsOfMortalLife(Npc& npc) {
  constexpr float RoundedUp = 0.5f;
  // The lower bound keeps the division below from reaching zero, and a chance above 1 gains
  // nothing.
  const float rate = std::clamp(inspirationToCome(npc) * GameDefine::PRACTICE_UNDERSTAND_BASERATE, 0.001f, 1.f);
  const float gained = npc.HasSpecialFlag(g_emNpcSpecailFlag::WorkBroken) ? npc.get_Practice()->UnderstandV : 0;
  const float missing = std::max(GameDefine::PRACTICE_UNDERSTAND_COST - gained, 0.f);
  // Rounding up adds about 0.5 to the mean of 3. With 70 missing and a rate of 0.1 that is 70 /
  // (3.5 * 0.1) = 200 intervals.
  return missing / ((InsightMean + RoundedUp) * rate) * GameDefine::NPC_FEELING_INTERVAL;
}

}  // namespace Tolvaran
