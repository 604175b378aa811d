// Adventures: the party walks in the leader's steps, enemies guard and attack.
#include "defs/enums/gong_kind.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "game/kinds_of_game.h"
#include "game/stage/stage.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "npc/leap_modifier.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/adventure_moves.h"
#include "work/jobs/new_job.h"
#include "work/orders/command.h"
#include "world/rpg/guard_distance.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

constexpr int LongestTrail = 20;
constexpr float WholeLeap = 2 * Npc::JUMP_HALF_T;

}  // namespace

bool Npc::get_IsSelectInRPG() { return RPGMapMgr::leader() == this; }

void Npc::RPGStep(float dt) {
  if (!inAdventure()) return;
  Npc* leader = RPGMapMgr::leader();
  GuardStep(leader, dt);
  AutoAttackStep(dt);
  LeaveRangeFightStep(dt);
  if (float drain = RPGMapMgr::rules().LingSubp; drain > 0 && get_IsPlayerThing()) AddLing(-drain * get_MaxLing() * dt);
  infightt = isFighting() ? infightt + dt : 0;
  if (NoSwitchFlyS > 0) --NoSwitchFlyS;
}

void Npc::GuardStep(Npc* leader, float dt) {
  if (!leader || !get_IsEnemyThing() || RPGGuardRange < 1 || !leader->get_CanDoActionNoMagic() || FightBody->IsFighting)
    return;
  // The wait runs down only while the checks above pass, so the distance is looked up at most once
  // per 0.5 of dt.
  waitgs -= dt;
  if (waitgs > 0) return;
  waitgs = 0.5f;
  if (guardDistance(leader->Key, Key) <= RPGGuardRange) FightWith(leader);
}
void Npc::AutoAttackStep(float dt) {
  if (!get_IsEnemyThing() || FightBody->IsFighting || RPGAttackWait <= 0) return;
  // Below -100 means not yet set and loads the full wait. Zero means spent, so the attack is tried
  // once; a fight only pauses the count.
  if (atkwait < -100) atkwait = RPGAttackWait;
  if (atkwait <= 0) return;
  atkwait -= dt;
  if (atkwait > 0) return;
  atkwait = 0;
  if (Npc* leader = RPGMapMgr::leader()) FightWith(leader);
}
void Npc::LeaveRangeFightStep(float) {
  Npc* leader = RPGMapMgr::leader();
  // Measured from CenterKey, which SetAIMoveType sets, and not from Key, so chasing the leader
  // doesn't stretch the range.
  if (leader && RPGLeaveFightRange >= 1 && FightBody->IsFighting &&
      guardDistance(leader->Key, CenterKey) >= RPGLeaveFightRange)
    FightBody->InterruptFight();
}

// --- The trail ---

void Npc::OnMoved_RPG() {
  if (!inAdventure() || !get_IsPlayerThing() || LastWalkable == LastMovedGridK) return;
  if (!MovedGrid) {
    MovedGrid = List<Vec3>::make();
    MovedDistance = List<float>::make();
  }
  // Entry i is the length from point i to point i + 1, one entry fewer than there are points.
  // Trimming drops the oldest of both to keep them in line.
  if (LastMovedGridK > 0 && !MovedGrid.empty()) MovedDistance.Add((Pos - MovedGrid.last()).length());
  MovedGrid.Add(Pos);
  LastMovedGridK = LastWalkable;
  while (MovedGrid.Count() > LongestTrail) {
    MovedGrid.RemoveAt(0);
    MovedDistance.RemoveAt(0);
  }
}

// Walks back along the trail from Pos. With points at x = 0, 1, 2 and Pos at 2.3, a distance of
// 1.8 spends 1.3 to reach 1, then half of the next leg: pos is 0.5 and face is 1, the point ahead.
void Npc::GetMoveDistancePosition(float distance, Out<Vec3> pos, Out<Vec3> face) {
  int count = MovedGrid.Count();
  pos = face = Pos;
  if (count == 0) return;
  Vec3 from = Pos;
  // The newest point is left out because Pos stands in for it. The first leg therefore changes as
  // this one moves and is measured, not read from MovedDistance.
  for (int i = count - 2; i >= 0; --i) {
    Vec3 to = MovedGrid[i], way = to - from;
    float length = i == count - 2 ? way.length() : MovedDistance[i];
    if (length >= distance) {
      float whole = way.length();
      pos = whole <= distance || whole == 0 ? to : from + way * (distance / whole);
      face = from;
      return;
    }
    distance -= length;
    from = to;
  }
  pos = MovedGrid[0];
  face = count > 1 ? MovedGrid[1] : Pos;
}
void Npc::GetMoveDistancePosition(Npc* worker, Out<Vec3> pos, Out<Vec3> face) {
  GetMoveDistancePosition(GetRPGMoveDistance(worker), pos, face);
}
// Places wrap round: from index 2 to index 0 among 4 is -2 + 4 = 2 places. Walking gives 0.5 * 2 *
// 0.7 = 0.7, raised to 1; flying gives 1.4.
float Npc::GetRPGMoveDistance(Npc* worker) {
  int places = worker->RPGIdx - RPGIdx;
  if (places <= 0) places += RPGIdxC;
  return std::max((IsFlying ? 1 : 0.5f) * places * 0.7f, 1.f);
}
float Npc::GetMaxMoveDistancePosition() { return std::max((IsFlying ? 1 : 0.5f) * RPGIdxC * 0.7f, 1.f); }

// --- Ways and flight by choice ---

bool Npc::get_MayMoveInRPG() { return CheckCommandSingle("MoveTo") != nullptr; }
bool Npc::get_CustomFly() {
  if (!get_IsPlayerThing() || !inAdventure()) return false;
  bool fights = isFighting();
  return !fights || (get_IsSelectInRPG() && get_GongKind() != g_emGongKind::Body);
}
void Npc::SetAIMoveType(g_emRPGNpcAIMoveType type) {
  RPGAiMoveType = type;
  CenterKey = Key;
}
void Npc::SetMovePath(const List<int>& keys) {
  if (keys.empty()) return;
  // All keys are tested before the current job is cleared, so one failing key leaves that job as
  // it was.
  for (int key : keys)
    if (get_map()->CheckPath(this, key, g_emPathEndMode::Touch) <= 0) return;
  JobEngine->ClearJob();
  JobEngine->BeginJob(newJob<JobAIPathMove>(keys));
}
void Npc::SetAIPathMove(const List<int>& keys) { JobEngine->BeginChildJob(newJob<JobAIPathMove>(keys)); }

// Body cultivators don't fly, they leap again and again.
void Npc::RPGJumpStep(float dt, bool fly) {
  if (!get_JumpMove() || !get_CustomFly()) return;
  if (IsFlying) {
    injumpt += dt;
    if (injumpt < WholeLeap) return;
    RemoveModifier(LeapModifier);
    LeaveFlying();
    PlayAnimation("Run");
    raise(g_emEvent::JumpFlyFinish);
    jumpwaitt = 0.1f;
    return;
  }
  if (get_IsSelectInRPG() && !IsMoving) return;
  // The wait must fall below zero: from 0.1 at a dt of 0.04 it goes 0.06, 0.02, -0.02, and the
  // third step may leap.
  if (jumpwaitt >= 0) jumpwaitt -= dt;
  if (jumpwaitt >= 0 || !fly || !get_CanFly()) return;
  EnterFlying();
  AddModifier(LeapModifier);
  PlayAnimation("jumpfly", false);
  if (view) {
    view->SendViewMessage("leap for", JUMP_HALF_T);
    view->PlayAnimation("jumpfly_begin");
  }
  injumpt = 0;
}

}  // namespace Tolvaran
