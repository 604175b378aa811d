/*
 * Lets the runner's formation take damage first and charges the runner's ling for what is left.
 * Just the runner's id is saved, so OnAfterLoad must find the person again.
 */
#include "map/areas/area_sheild.h"

#include "fight/damage_info.h"
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"
#include "things/enums/damage_source.h"

namespace Tolvaran {

void AreaSheild::set_Runner(Npc* npc) {
  _RawRunner = npc;
  nNpcID = npc ? npc->ID : 0;
}

float AreaSheild::ReduceDamage(float v, DamageInfo* damageinfo) {
  // Without a runner, or against thunder, the damage stays whole and costs nothing.
  if (!_RawRunner || (damageinfo && damageinfo->Source == g_emDamageSource::Thunder)) return v;
  Zhen* formation = ZhenMgr::Instance->GetZhen(_RawRunner);
  float left = formation ? ZhenMgr::Instance->HitZhen(formation, v, damageinfo, _RawRunner) : v;
  _RawRunner->CostLingFromDamage(left, damageinfo, left);
  return left;
}

void AreaSheild::OnAfterLoad() { _RawRunner = Npc::byId(nNpcID); }

}  // namespace Tolvaran

#include "map/areas/area_sheild.inc"
