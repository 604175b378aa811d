/*
 * Moves NPCs on an adventure map: its own people by their move type, the leader by orders, and the
 * rest behind the leader. The jobs for staying, patrolling and roaming have no fixed list:
 * whenever the last toil finishes they append another, until the NPC's move type changes. The
 * leader's job waits briefly for a move order and hands it to a child job. A follower idles in
 * short toils, while each step decides anew whether to chase a moving leader or take a place
 * beside a resting one, then sets speed and flight.
 */
#include "work/jobs/adventure_moves.h"

#include "assets/tf_mgr.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "game/world.h"
#include "map/enums/grid_dir.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/rpg_npc_ai_move_type.h"
#include "npc/npc.h"
#include "things/thing.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/orders/command.h"
#include "work/reach.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_base.h"
#include "work/toils/toil_goto.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

using Move = g_emRPGNpcAIMoveType;
using End = g_emPathEndMode;

// Marks the waiting toil that may still take an order; the flag is cleared once one is taken, so
// the same wait cannot take a second.
constexpr const char* WaitsForOrder = "RPGWaitMove";

// Guards every AddToil in OnToilFinish: the list grows only when its final toil has ended and the
// job itself still runs, so a job that is being stopped gets no new work.
bool isLast(const JobBase& job, ToilBase* toil) {
  return job.m_lisToils.last() == toil && job.State == g_emJobToilState::Runing;
}
bool isZero(Vec3 pos) { return pos.length() < 1e-5f; }

// Makes one walk per cell, in the order given; an empty list gives no toils.
JobBase::Toils through(const List<int>& cells, End mode) {
  auto toils = JobBase::Toils::make();
  for (int cell : cells) toils.Add(ToilGoto::GotoGrid(cell, mode));
  return toils;
}

}  // namespace

// --- The map's own people ---

JobBase::Toils JobAIPathMove::GetToilList() { return through(keys, End::Touch); }

// Pushed off its centre cell, the NPC first walks back; a CenterKey of 0 or less means there is no
// such cell, and it idles where it is.
ToilBase* JobRPGAIStay::NextToil() {
  if (Worker->CenterKey > 0 && Worker->Key != Worker->CenterKey) return ToilGoto::GotoGrid(Worker->CenterKey);
  return new ToilIdle(3, false, TFMgr::Get("停留"));
}

void JobRPGAIStay::OnToilFinish(ToilBase* toil, g_emJobToilState) {
  if (isLast(*this, toil) && Worker->RPGAiMoveType == Move::Stay) AddToil(NextToil());
}

// Rebuilds the list from nothing, keeping only cells around the centre to which this NPC has a
// path. It may end up empty, which NextToil() answers with idling.
void JobRPGAIPatrol::ResetPartolKey(Npc* npc) {
  constexpr int Radius = 5;
  partolkeys = nullptr;
  for (int cell : GridMgr::Inst->GetAroundGrid(npc->CenterKey, Radius).copy())
    if (npc->get_map()->CheckPath(npc, cell, End::OnPos, {.seen = false}) > 0) partolkeys.Add(cell);
}

ToilBase* JobRPGAIPatrol::NextToil() {
  if (World::RandomRate(0.5f)) return new ToilDoJob(newJob<JobFree>());
  if (partolkeys.empty()) return new ToilIdle(1);
  return ToilGoto::GotoGrid(partolkeys[World::RandomRange(0, partolkeys.Count())]);
}

// A child job's toil is kept for saves, so the job ends after it and the behaviour begins another.
void JobRPGAIPatrol::OnToilFinish(ToilBase* toil, g_emJobToilState) {
  if (isLast(*this, toil) && !toil->get_AlwaysSave() && Worker->RPGAiMoveType == Move::Patrol) AddToil(NextToil());
}

JobBase::Toils JobRPGAIRoute::GetToilList() { return through(Worker->RoutePath, End::OnPos); }

// Draws a neighbouring cell at random, favouring the heading. With all eight open the weights add
// up to 84, so straight ahead has 25 chances in 84 and straight back only 1. The own cell comes
// back when no neighbour can be reached, and callers take that as "stay".
int JobRPGAIFree::GetNextKey() {
  using enum g_emGridDir;
  constexpr g_emGridDir Clockwise[] = {Up, RightUp, Right, RightDown, Down, LeftDown, Left, LeftUp};
  constexpr int Headings = 8, WeightByTurn[] = {25, 16, 9, 4, 1, 4, 9, 16};
  // The heading is drawn only while it is negative, so later calls keep to it and the NPC drifts
  // one way instead of circling.
  if (heading_ < 0) heading_ = World::RandomRange(0, Headings);
  int chosen = Worker->Key, sum = 0;
  for (int turn = 0; turn < Headings; ++turn) {
    int cell = GridMgr::Inst->GetGrid(Worker->Key, Clockwise[(heading_ + turn) % Headings]);
    if (cell <= 0 || Worker->get_map()->CheckPath(Worker.get(), cell, End::OnPos, {.seen = false}) <= 0) continue;
    sum += WeightByTurn[turn];
    // Draws in a single pass: each open cell replaces the choice with its weight's share of the
    // sum so far. With only ahead and back open, ahead is taken at 25 of 25, then back replaces it
    // at 1 of 26.
    if (World::RandomRange(0, sum) < WeightByTurn[turn]) chosen = cell;
  }
  return chosen;
}

ToilBase* JobRPGAIFree::NextToil() {
  lastk = GetNextKey();
  if (lastk == Worker->Key) return new ToilIdle(1);
  return ToilGoto::GotoGrid(lastk);
}

// On reaching the cell, bends the present walk to the next one, so the NPC does not halt between
// cells. If there is no walk or no other cell, lastk becomes 0, which stops these checks until
// NextToil() sets it again.
void JobRPGAIFree::OnStepJob(float, KStateQUnit*) {
  if (lastk <= 0 || Worker->Key != lastk) return;
  int next = GetNextKey();
  auto walk = as<ToilGoto>(GetCurToil());
  lastk = walk && next != lastk ? next : 0;
  if (lastk == 0) return;
  walk->targetPos = GridMgr::Inst->Grid2Pos(next);
  walk->FindPathFlag();
}

void JobRPGAIFree::OnToilFinish(ToilBase* toil, g_emJobToilState) {
  if (isLast(*this, toil) && Worker->RPGAiMoveType == Move::Free) AddToil(NextToil());
}

// --- The leader ---

JobBase::Toils JobRPGPlayerMove::GetToilList() {
  if (!Worker->get_IsSelectInRPG()) return {new ToilDoJob(newJob<JobRPGPassiveMove>())};
  auto wait = new ToilDoNothing;
  wait->NeedTime = 0.5f;
  return {wait->SetFlag(WaitsForOrder)};
}

// The move is appended before the wait is told to finish, so the job has a toil to go on with.
// Jumping is stepped whether or not an order came.
void JobRPGPlayerMove::OnStepJob(float dt, KStateQUnit*) {
  if (!Worker->get_IsSelectInRPG()) return;
  auto wait = as<ToilDoNothing>(GetCurToil());
  if (Command* order = wait && wait->Flag == WaitsForOrder ? Worker->CheckCommandSingle("MoveTo") : nullptr) {
    wait->SetFlag({});
    AddToil(new ToilDoJob(newJobFor<JobRPGMoveTo>(order)));
    wait->FinishNextStep();
  }
  Worker->RPGJumpStep(dt, RPGMapMgr::Instance->JumpMove);
}

Str JobRPGPlayerMove::GetDesc() { return Worker->get_MayMoveInRPG() ? TFMgr::Get("移动") : TFMgr::Get("停留"); }

// Shifts the worker straight towards its place without a path. The step is capped by the way left,
// so it cannot overshoot: at speed 4 and dt 0.5 it covers 2, or 1.5 if that is all that remains.
void JobRPGPlayerMove::MovePassive(Npc* tofollow, float dt) {
  Vec3 place, face;
  tofollow->GetMoveDistancePosition(Worker.get(), place, face);
  Vec3 way = place - Worker->Pos;
  Worker->SetPostion(Worker->Pos + way.normalized() * std::min(way.length(), tofollow->GetSpeed() * dt));
  Worker->Face2Pos(face);
  int now = tofollow->get_MayMoveInRPG() ? 1 : -1;
  // The animation is started only when the state flips, not anew on each step.
  if (std::exchange(run, now) != now) Worker->PlayAnimation(now > 0 ? "Run" : "Idle");
}

// --- Those who follow ---

JobBase::Toils JobRPGPassiveMove::GetToilList() { return {new ToilIdle(1)}; }

void JobRPGPassiveMove::OnToilFinish(ToilBase* toil, g_emJobToilState) {
  if (isLast(*this, toil) && !Worker->get_IsSelectInRPG()) AddToil(new ToilIdle(1));
}

// Null means that the follower is not walking, and the callers below then treat it as standing.
ToilGoto* JobRPGPassiveMove::walk() const {
  auto toil = as<ToilGoto>(GetCurToil());
  return toil && !toil->get_IsFinished() ? toil : nullptr;
}

// Queues the walk first and ends the present toil after it, so the job does not run dry. The
// reference keeps the old toil alive meanwhile, and the animation from before the switch is put
// back.
void JobRPGPassiveMove::setOff(ToilGoto* toil) {
  Ref<ToilBase> waiting = GetCurToil();
  const Str animation = Worker->CurAni;
  AddToil(toil)->SetFogFind(false);
  if (waiting && !waiting->get_IsFinished()) waiting->FinishToil(true);
  Worker->PlayAnimation(animation);
}

void JobRPGPassiveMove::OnStepJob(float dt, KStateQUnit*) {
  Npc* leader = RPGMapMgr::leader();
  ToilBase* toil = GetCurToil();
  if (!leader || !leader->AtG || !toil || toil->State != g_emJobToilState::Runing) return;
  // Whoever has become leader stops following; OnToilFinish adds no further idling for a selected
  // NPC.
  if (leader == Worker) return toil->FinishToil(true);
  Vec3 place, face, target;
  leader->GetMoveDistancePosition(Worker.get(), place, face);
  if (needdis == 0 || needdis == distance(leader->Pos, place))
    needdis = World::RandomRange(1.f, Worker->GetMaxMoveDistancePosition());
  bool moving = leader->get_MayMoveInRPG() ? chase(leader) : takePlace(leader, place, face, target);
  keepPace(leader);
  if (Worker->get_IsDisciple()) keepFlying(leader, moving, target, dt);
}

// Starting and stopping use different distances, which prevents jitter: with a maximum of 5 and
// needdis 2, a standing follower sets off beyond 4 and halts at 2. A leader who has not moved
// since the last planning needs no new path.
bool JobRPGPassiveMove::chase(Npc* leader) {
  needpos = {};
  if (isZero(leader->Pos - LastTarget)) return true;
  float apart = distance(leader->Pos, Worker->Pos), behind = leader->GetRPGMoveDistance(Worker);
  if (ToilGoto* toil = walk()) {
    if (apart <= needdis) return toil->FinishToil(true), false;
    toil->minDis = behind;
    toil->set_targetThing(leader);
    // Clears the fixed spot that takePlace() may have left in the same toil; that method in turn
    // clears the target thing set here.
    toil->targetPos = {};
    toil->FindPathFlag();
  } else {
    if (apart <= 0.8f * Worker->GetMaxMoveDistancePosition()) return false;
    setOff(ToilGoto::GotoThing(leader)->SetMinDis(behind));
  }
  LastTarget = leader->Pos;
  return true;
}

// Returns true while there is still a way to go, and only then fills target, which keepFlying()
// reads as the landing spot.
bool JobRPGPassiveMove::takePlace(Npc* leader, Vec3 place, Vec3 face, Vec3& target) {
  Map& map = *Worker->get_map();
  auto isTaken = [&](int cell) {
    Thing* there = map.Things->GetThingAtGrid(cell, g_emThingType::Npc);
    return there && there != Worker && there->get_IsPlayerThing();
  };
  // Forgets the leader's last position, so chase() plans afresh when he sets off again.
  LastTarget = {};
  ToilGoto* toil = walk();
  auto isOn = [&](Vec3 spot) { return !toil && GridMgr::Inst->Pos2Grid(spot) == Worker->Key; };
  place = {std::round(place.x), std::round(place.y)};  // the trail runs between the cells, but a walk ends on one
  // Near enough or already on the spot, the follower stays, unless another of the player's NPCs
  // holds the cell.
  if (isZero(needpos) && (distance(leader->Pos, Worker->Pos) <= needdis || isOn(place))) {
    if (!isTaken(Worker->Key)) {
      if (toil)
        toil->FinishToil(true);
      else if (Worker->CurAni == "Run")
        Worker->PlayAnimation("Idle");
      Worker->Face2Pos(face);
      return false;
    }
    int aside = map.GetRandomGrid(Worker->Key, 1, 0, true, 0, [&](int cell) { return !isTaken(cell); });
    if (aside <= 0) return false;
    // Remembered so that later steps head for the same cell instead of drawing another; chase()
    // clears it.
    needpos = GridMgr::Inst->Grid2Pos(aside);
  }
  Vec3 goal = isZero(needpos) ? place : needpos;
  if (isOn(goal)) return Worker->Face2Pos(face), false;
  if (!toil) {
    // A path is sought again only when the goal differs from the one being walked to.
    setOff(ToilGoto::GotoPosition(goal));
  } else if (!isZero(toil->targetPos - goal)) {
    toil->minDis = 0;
    toil->set_targetThing(nullptr);
    toil->targetPos = goal;
    toil->FindPathFlag();
  }
  target = goal;
  return true;
}

// The farther behind, the faster.
void JobRPGPassiveMove::keepPace(Npc* leader) {
  constexpr float FarBehind = 10;
  ToilGoto* toil = walk();
  if (!toil) return;
  toil->stayInToil = leader->IsMoving;
  // During the leader's sprint the lock speed stays as it was last set.
  if (leader->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_INSPRINT)) return;
  float own = Worker->GetSpeed(), ahead = leader->GetSpeed(), share = distance(leader->Pos, Worker->Pos) / FarBehind;
  // With own speed 5 and the leader's 4, the pace rises from 3.6 when close to 4.2 at 5 apart, and
  // jumps to 7.5 from 10 on. A slower follower starts from its own speed.
  toil->lockspeed = share >= 1 ? 1.5f * own : std::lerp(own >= ahead ? 0.9f * ahead : own, 1.2f * ahead, share);
}

void JobRPGPassiveMove::keepFlying(Npc* leader, bool moving, Vec3 target, float dt) {
  Map& map = *Worker->get_map();
  bool fly = leader->IsFlying || (leader->get_JumpMove() && RPGMapMgr::Instance->JumpMove);
  // Without the jump move, flying is simply switched on and off, and it ends only above a walkable
  // cell.
  if (!Worker->get_JumpMove()) {
    if (fly && !Worker->IsFlying && Worker->get_CanFly()) Worker->EnterFlying();
    if (!fly && Worker->IsFlying && map.CheckGridWalkAble(Worker->Key, false)) Worker->LeaveFlying();
    return;
  }
  float apart = distance(leader->Pos, Worker->Pos);
  if (leader->IsMoving) {
    fly = fly && apart > 5;
  } else {
    float near = leader->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_INSPRINT) ? 6 : 4;
    // Beside a resting leader, a jump needs distance or the lack of a path on foot.
    fly = (fly || moving) && (apart > near || map.CheckPath(Worker.get(), leader->Key) < 1);
  }
  int landing = isZero(target) ? leader->Key : GridMgr::Inst->Pos2Grid(target);
  // Before take-off towards a cell that cannot be walked on, tests where the leap would end
  // instead. The leap is capped at the leader's distance: a reach of 8 with him 6 away tests the
  // cell at 6. If that is not walkable either, the follower stays down.
  if (fly && !Worker->IsFlying && !map.CheckGridWalkAble(landing, false)) {
    float leap = std::min((Worker->GetFlySpeed() + 10) * 2 * Npc::JUMP_HALF_T, apart);
    fly = map.CheckGridWalkAble(GridMgr::Inst->Pos2Grid(Worker->Pos + (leader->Pos - Worker->Pos).normalized() * leap),
                                false);
  }
  Worker->RPGJumpStep(dt, fly);
}

}  // namespace Tolvaran

#include "work/jobs/adventure_moves.inc"
