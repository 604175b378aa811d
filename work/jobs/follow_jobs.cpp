/*
 * Keeps followers walking behind somebody, and lets the head of a group roam. The jobs here start
 * with a short idle toil, and each time a toil ends OnToilFinish chooses the next one, so targets
 * are looked at afresh between toils. JobFollow asks the worker's group for a leader, while
 * JobFreeFollow hangs itself on the end of a chain of Modifier_Link.
 */
#include "work/jobs/follow_jobs.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc_property_mgr.h"
#include "story/modifiers/modifier_kinds.h"
#include "things/thing_mgr.h"
#include "work/enums/job_toil_state.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;
using Flag_ = g_emNpcSpecailFlag;

static bool followable(Npc* npc) { return npc && npc->IsValid && !npc->get_IsDeath() && npc->get_CanDoAction(); }
static ToilGoto* walkBehind(Npc* npc) {
  return ToilGoto::GotoThing(npc, Mode_::OnPos, 0, true)->SetMinDis(0.7f)->SetFogFind(false);
}

JobBase::Toils JobFollow::GetToilList() { return {new ToilIdle(0.1f)}; }
void JobFollow::OnEnterJob(KStateQUnit*) { Worker->StartFollowing(); }
void JobFollow::OnLeaveJob(KStateQUnit*) { Worker->StopFollowing(); }
void JobFollow::FindFollow() { Follow = Worker->followNpc ? Worker->followNpc->FindFollowTarget(Worker->ID) : nullptr; }

void JobFollow::OnToilFinish(ToilBase*, Toil_) {
  if (!followable(Follow)) FindFollow();
  // With no leader, or no way to him, no further toil is added here.
  if (!Follow || Worker->get_map()->CheckPath(Worker, Follow->Key) <= 0) return;
  // Near means within one GetSpeed of the leader: at speed 3, a distance of 2 is near and 4 is
  // not. Only a near leader who stands still lets the worker rest; a moving one is followed at
  // once.
  bool near = GridMgr::Inst->Distance(Worker->Key, Follow->Key) <= Worker->GetSpeed();
  if (near && !Follow->IsMoving)
    AddToil(new ToilIdle(World::RandomRange(1.f, 3.f)));
  else
    AddToil(walkBehind(Follow));
}
Str JobFollow::GetDesc() {
  return formatText(TFMgr::Get("跟随{0}"), Worker->followNpc ? Worker->followNpc->GetName() : Str());
}

JobBase::Toils JobFreeFollow::GetToilList() { return {new ToilIdle(0.1f)}; }
void JobFreeFollow::OnStepJob(float dt, KStateQUnit*) {
  if ((keep += dt) > 300) Follow = nullptr;
}

// Whom it walked behind before, while he lives; else the last one behind the head.
void JobFreeFollow::FindFollow() {
  Follow = nullptr;
  Modifier_Link* own = Modifier_Link::of(Worker);
  if (!own) return;
  // The link is kept as an id, so the Npc is looked up and tested again before use.
  if (Npc* before = Npc::byId(own->Follow); before && before->IsValid && !before->get_IsDeath()) {
    Follow = before;
    return;
  }
  for (auto& head : Worker->get_map()->Things->GetActiveNpcs()) {
    if (!head->get_CanDoAction() || !head->HasSpecialFlag(Flag_::FLAG_NYFOLLOW)) continue;
    Modifier_Link* first = Modifier_Link::of(head);
    Npc* tail = first ? first->GetLastLink() : nullptr;
    Modifier_Link* last = tail ? Modifier_Link::of(tail) : nullptr;
    // The first head that can act decides: if its chain has no usable end, no other head is tried.
    if (!last) return;
    // The old tail is linked to the worker, and the worker walks behind that tail, not behind the
    // head.
    last->SetLink(Worker);
    Follow = tail;
    return;
  }
}

void JobFreeFollow::OnToilFinish(ToilBase*, Toil_) {
  if (!followable(Follow)) FindFollow();
  if (Follow) AddToil(walkBehind(Follow));
}
void JobFreeFollow::OnLeaveJob(KStateQUnit*) {
  if (Did && !Worker->get_IsRealPlayerThing()) ThingMgr::Instance->RemoveThing(Worker);
}

JobBase::Toils JobFreePatrol::GetToilList() { return {new ToilIdle(1.5f)}; }
void JobFreePatrol::OnToilFinish(ToilBase*, Toil_) {
  if (!Worker->HasSpecialFlag(Flag_::FLAG_NYFOLLOW)) return;
  auto map = Worker->get_map();
  auto scope = map->GetActivityScope();
  // 0 stands for no target, which ends in the idle toil below.
  int target = scope.empty() ? 0 : scope[World::RandomRange(0, scope.Count())];
  if (target)
    GridMgr::Inst->DoAroundKey(target, 25, [&](int, int key) {
      // True goes on to the next cell, false stops at the first one outside a room that can be
      // reached. If none fits, target stays the random cell drawn above.
      if (AreaMgr::Instance->roomAt(key) || map->CheckPath(Worker, key, Mode_::OnPos, {.seen = false}) <= 0)
        return true;
      target = key;
      return false;
    });
  if (target)
    AddToil(ToilGoto::GotoGrid(target)->SetFogFind(false));
  else
    AddToil(new ToilIdle(2));
}

}  // namespace Tolvaran

#include "work/jobs/follow_jobs.inc"
