/*
 * Answers the questions of the checking leaves from the beast's needs and properties, chance and
 * the other beasts. Nothing is changed here, so a check can be repeated.
 */
#include "practice/beasts/tree/check_nodes.h"

#include "game/world.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/tree/tree_thing_func.h"

namespace Tolvaran {

bool LsPropertyCheckNode::SuccessCheck() { return LingShouMgr::Instance->GetLsProperty(k, get_npc()) < v; }
bool RateCheckNode::SuccessCheck() { return World::RandomRate(rate); }
bool NeedCheckNode::SuccessCheck() { return get_npc()->Needs->GetNeedValue(needType) <= float(v); }
bool ShitCheckNode::SuccessCheck() { return get_npc()->IsNeedShit_LingShou(); }
bool HasRaceLsNode::SuccessCheck() { return LingShouMgr::Instance->GetRaceLs(race); }

// The target is the value named by the row's first parameter. No value, or one that isn't an Npc,
// fails; a target in a coma passes without CanAttack being asked.
bool CanFightWithNode::SuccessCheck() {
  TreeIntermediateData* value = GetLoadIData(1);
  Npc* target = value ? as<Npc>(value->thing()) : nullptr;
  return target && (TreeThingFunc::IsComa(target) || TreeThingFunc::CanAttack(get_npc(), target));
}

}  // namespace Tolvaran

#include "practice/beasts/tree/check_nodes.inc"
