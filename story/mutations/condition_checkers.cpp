/*
 * Tests a single deed against the limits of a condition. Each check goes through its limits and
 * refuses at the first that fails, while a limit left at its neutral value is passed over. Realms
 * are read through realmOf, so persons without a practice are compared as None. Lists written as
 * text are turned into sets, by Parse for ranks and on first use for elements and races.
 */
#include "story/mutations/condition_checkers.h"

#include "core/text/string_util.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/game_ult.h"
#include "npc/enums/damage_lable.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_defs.h"
#include "practice/enums/body_part_kind.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/npc_practice.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/tag_data.h"

namespace Tolvaran {
namespace {

// PropertyMgr is tested before get_Practice is called, so a null person or one without properties
// ends up as None.
g_emGongStageLevel realmOf(Npc* npc) {
  NpcPractice* practice = npc && npc->PropertyMgr ? npc->get_Practice() : nullptr;
  return practice ? practice->get_GongStateLevel() : g_emGongStageLevel::None;
}

// None and Skip on the wanted side both mean that it doesn't matter; on the found side they are
// ordinary values.
template <class E>
bool fits(E wanted, E found) {
  return wanted == E::None || wanted == E::Skip || wanted == found;
}

}  // namespace

void ConditionChecker_NpcRank::Parse() {
  // Starts afresh, so a second Parse doesn't add to the ranks of the first.
  ranks = nullptr;
  if (trimmed(Rank).empty()) return;
  for (g_emNpcRank rank : KStringUtl::SplitArray<g_emNpcRank>(Rank, ",")) ranks.Add(rank);
}

bool ConditionChecker_NpcRank::CheckRank(Npc* npc) const {
  // Without ranks even a null person passes; with ranks, null is refused.
  return ranks.Count() == 0 || (npc && ranks.Contains(npc->Rank));
}

bool ConditionChecker_Item::CheckItem(ItemThing* thing) {
  if (!thing || (!DefName.empty() && DefName != thing->def->Name)) return false;
  if (!Tag.empty() && !(thing->TagData && thing->TagData->CheckTag(Tag) >= 1)) return false;
  if (Label != g_emItemLable::None && Label != thing->def->Item->Lable) return false;
  // Split once and kept, so a change to ElementKind after the first check that filled the set has
  // no effect.
  if (!hsElementKind) hsElementKind = GameUlt::SplitString2Enum<g_emElementKind>(ElementKind);
  if (hsElementKind && !hsElementKind.Contains(thing->get_ElementKind())) return false;
  return thing->get_Rate() >= MinRate;
}

bool ConditionChecker_BrokenNeck::CheckLevel(int oldLevel, int newLevel) const {
  // The realm must be crossed by this very step: for stage 3, going from 2 to 5 counts, but from 3
  // to 4 doesn't, as it was reached before.
  return StageLevel == g_emGongStageLevel::None || (oldLevel < int(StageLevel) && int(StageLevel) <= newLevel);
}

bool ConditionChecker_Love::CheckLove(bool declaration, bool success) const {
  return (Declaration == 0 || declaration == (Declaration > 0)) && (Result == 0 || success == (Result > 0));
}

bool ConditionChecker_Kill::CheckKill(g_emKillKind killKind, Npc* npc) {
  if (!npc || !fits(Kind, killKind)) return false;
  if (!RaceType.empty()) {
    if (!hsRaceType) hsRaceType = GameUlt::SplitString2Enum<g_emNpcRaceType>(RaceType);
    // An elite enemy passes as Monster besides its own race, so "Animal" still matches an elite
    // animal.
    bool asMonster = npc->get_IsEliteEnemy() && hsRaceType.Contains(g_emNpcRaceType::Monster);
    if (!asMonster && !hsRaceType.Contains(npc->get_RaceType())) return false;
  }
  if (realmOf(npc) < StageLevel) return false;
  return RaceDef.empty() || std::ranges::count(splitText(RaceDef, ","), npc->RaceDefName.sv()) > 0;
}

bool ConditionChecker_Sleep::CheckSleep(g_emSleepPlace place, g_emSleepQuality quality, float time) const {
  return fits(Place, place) && fits(Quality, quality) && time >= float(MinTime);
}

bool ConditionChecker_Talk::Check(Npc* talkTarget) const { return realmOf(talkTarget) >= StageLevel; }

bool ConditionChecker_School::Check(int prevlevel, int nowlevel, float preScore, float nowScore) const {
  // Level and score are judged after the change, the two rises by the difference. With MinLevel 3
  // and MinLevelUp 1, going from 2 to 3 passes and staying at 3 fails.
  return nowlevel >= MinLevel && nowScore >= MinScore && nowlevel - prevlevel >= MinLevelUp &&
         nowScore - preScore >= MinScoreUp;
}

bool ConditionChecker_Damage::CheckDamage(NpcDamage* npcDamage) const {
  if (!npcDamage) return false;
  BodyPartDef* part = npcDamage->Part ? npcDamage->Part->def.get() : nullptr;
  bool anyPart = PartKind == g_emBodyPartKind::Virtual || PartKind == g_emBodyPartKind::Any;
  // A wound that names no part is let through here whatever PartKind asks; the same goes for a
  // missing def and DamageLable below.
  if (!anyPart && part && part->Kind != PartKind) return false;
  if (DamageLable != g_emDamageLable::None && npcDamage->def && npcDamage->def->Lable != DamageLable) return false;
  return Integrity <= 0 || npcDamage->GetValue() >= Integrity;
}

}  // namespace Tolvaran

#include "story/mutations/condition_checkers.inc"
