/*
 * Builds the record of where a damage came from and books damage done to bosses. The attacker is
 * kept as an ID and looked up again on each call, so a record can outlast the Npc it names.
 */
#include "fight/damage_info.h"

#include "npc/npc.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/progress/challenge_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// With no attacker FromID stays 0, which get_From answers with null.
DamageInfo::DamageInfo(Npc* from, g_emElementKind element, g_emDamageSource source, Vec3 hitpos, float penetration)
    : FromID(from ? from->ID : 0), Element(element), Source(source), Penetration(penetration), Hitpos(hitpos) {}

Npc* DamageInfo::get_From() const { return FromID > 0 ? Npc::byId(FromID) : nullptr; }

void DamageInfo::RecordBossDamage(Npc* from, Npc* target, float v, bool) {
  if (!from || !target || !from->get_IsRealPlayerThing() || !from->get_IsDisciple() || !ChallengeMgr::Instance) return;
  // The target goes through wholeOf first, and the boss test is made on its result rather than on
  // what was struck.
  Npc* boss = wholeOf(target);
  if (!boss || !boss->get_IsBoss()) return;
  GongDef* gong = from->get_Practice()->get_Gong();
  // An attacker without a gong is booked under an empty name.
  ChallengeMgr::Instance->RecordBossDamage(gong ? gong->Name : Str(), v);
}

}  // namespace Tolvaran

#include "fight/damage_info.inc"
