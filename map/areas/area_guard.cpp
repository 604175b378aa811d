/*
 * Keeps the guards of a piece of ground and sends them against intruders. Membership is held
 * twice, in GuardIds and in the guard's own GuardAreaId, and AddGuard and RemoveGuard change both
 * together. An npc that enters is first sorted by side, then each guard may overlook it, sleep on
 * or attack. A guard that leaves the ground breaks off its fight, and AttackIntruder starts fights
 * without anyone having entered.
 */
#include "map/areas/area_guard.h"

#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "game/difficulty_mgr.h"
#include "game/world.h"
#include "map/running.h"
#include "npc/npc.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

static bool isInJob(Npc* npc, const char* job) { return npc->JobEngine && npc->JobEngine->IsInJob(job); }

void AreaGuard::AddGuard(Npc* npc) {
  if (!npc) return;
  GuardIds.Add(npc->ID);
  npc->GuardAreaId = ID;
}

void AreaGuard::RemoveGuard(Npc* npc) {
  // A guard that by now belongs to another area is left alone.
  if (!npc || npc->GuardAreaId != ID) return;
  GuardIds.Remove(npc->ID);
  npc->GuardAreaId = 0;
  // The area lives only as long as it has guards: when the last one goes, its cells go too.
  if (!GuardIds.empty()) return;
  if (BornYs && DifficultyMgr::Instance) DifficultyMgr::Instance->AddBornYsDie();
  RemoveAllGrid();
}

// Whether the guard misses a sneaking intruder: the likelier, the higher the intruder's stage is above the guard's.
bool AreaGuard::overlooks(Npc* guard, Npc* intruder) const {
  if (!intruder->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_CONCEALMENT)) return false;
  int ahead = intruder->get_LogicStage() - guard->get_LogicStage();
  // A lead of 3 stages multiplies the sneak value by 3, equal stages by 1, and 2 stages behind by
  // 0.25.
  float skill = (ahead >= 1 ? float(ahead) : std::exp2(float(ahead))) * intruder->GetProperty("NpcFight_SneakValue");
  // The rate is that of noticing: a skill of 10 gives 0.6, and from 70 on it is 0 or less.
  return !World::RandomRate((40 - skill + 30) / 100);
}

void AreaGuard::OnNpcEnterArea(Npc* npc, int) {
  if (isLoading() || IsLock || npc->get_IsVistor() || isInJob(npc, "JobLeave2Explore")) return;
  if (!(IsEnemyArea ? npc->get_IsPlayerThing() : npc->get_IsEnemyThing())) return;
  Set<int> guards = GuardIds;
  for (int id : guards) {
    Npc* guard = Npc::byId(id);
    if (!guard || overlooks(guard, npc)) continue;
    if (guard->IsSleeping) {
      if (World::RandomRate(0.2f)) continue;
      guard->JobEngine->InterruptJob("Enter Guard Wakeup");
    }
    // A guard that is already fighting keeps its opponent.
    if (!isInJob(guard, "JobYSSleep") && guard->FightBody && !guard->FightBody->IsFighting) guard->FightWith(npc);
  }
}

void AreaGuard::OnNpcLeaveArea(Npc* npc, int) {
  if (!GuardIds.Contains(npc->ID) || !isInJob(npc, "JobFighting") || !npc->FightBody) return;
  auto target = as<Npc>(npc->FightBody->get_Target());
  // A disciple is pursued beyond the edge of the area; for other targets the fight ends here.
  if (target && target->get_IsDisciple()) return;
  npc->JobEngine->ClearJob();
  npc->FightWith(nullptr);
}

void AreaGuard::AttackIntruder() {
  for (int id : GuardIds) {
    Npc* guard = Npc::byId(id);
    if (!guard || !guard->FightBody || guard->FightBody->IsFighting) continue;
    if (Thing* target = guard->FightBody->FindNextTarget()) {
      guard->JobEngine->InterruptJob("GuardArea Unlock");
      guard->FightWith(target);
    }
  }
}

}  // namespace Tolvaran

#include "map/areas/area_guard.inc"
