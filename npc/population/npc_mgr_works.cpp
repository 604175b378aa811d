// Distributes the works among the workers for the player, and tells him which work nobody does.
#include <unordered_set>

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/work_skills.h"
#include "things/thing_mgr.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/job_npc_engine.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

namespace {

using Work = g_emBehaviourWorkKind;
using People = List<Ref<Npc>>;

void enable(Npc* npc, Work work, bool on) { npc->JobEngine->ChangeBehaviourEnable(work, on); }

// Distributes the works by the number of open orders.
struct Saturation {
  std::unordered_map<int, std::vector<Npc*>> candidates;
  // How many works the plan has given each person so far; someone not yet in the map counts as 0.
  std::unordered_map<Npc*, int> given;
  std::unordered_set<Npc*> busy;

  // Prefers the person with the fewest works given, then the higher skill score; on a full tie the
  // earlier in the list stays. With A at 1 work and B at 0, B is chosen even if A scores higher.
  // Returns null when nobody is left.
  Npc* choose(Work work, bool alsoBusy) {
    Npc* chosen = nullptr;
    for (Npc* npc : candidates[int(work)]) {
      if (!npc->get_CanDoAction() || (!alsoBusy && busy.contains(npc))) continue;
      if (!chosen || given[npc] < given[chosen] ||
          (given[npc] == given[chosen] && WorkSkills::score(npc, work) > WorkSkills::score(chosen, work)))
        chosen = npc;
    }
    return chosen;
  }
  // Whoever has much to do takes on all lesser work as well.
  void employ(Npc* npc, Work work) {
    // Relies on the order of the enum: everything from this work up to and including Carry is
    // switched on.
    for (int kind = int(work); kind <= int(Work::Carry); ++kind) enable(npc, Work(kind), true);
    ++given[npc];
    busy.insert(npc);
  }
};

}  // namespace

void NpcMgr::DoCheckWorkFree() {
  std::unordered_set<int> covered;
  auto counts = [](Work work) { return work != Work::Rest && work != Work::Xiulian; };
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs()) {
    for (int kind = 1; kind < int(Work::Count); ++kind) {
      auto work = Work(kind);
      if (counts(work) && npc->JobEngine->isAvailableFor(work)) covered.insert(kind);
    }
  }
  std::string tip;
  // Kinds from Clean on stay out of the tip, though the loop above gathers them too.
  for (int kind = 1; kind < int(Work::Clean); ++kind) {
    if (counts(Work(kind)) && !covered.contains(kind))
      tip += formatText(TFMgr::Get("[{0}]缺少人手\n"), GameDefine::GetWorkName(Work(kind)));
  }
  worktip = tip;
  Stage::Get().Changed("work tip", worktip);
}

void NpcMgr::UpdateWorkNpcList() {
  WorkNpcList.Clear();
  for (auto& npc : ThingMgr::Instance->NpcList) {
    if (npc->AtG && npc->Rank == g_emNpcRank::Worker && !npc->get_IsVistor() && !npc->get_IsPuppet() &&
        !npc->get_IsZombie())
      WorkNpcList.Add(npc);
  }
}

void NpcMgr::AutoDistributionWorks() {
  NpcJobDirty = false;
  LastAutoJobTime = World::Instance->get_TolSecond();
  UpdateWorkNpcList();
  // Any other AutoJobType leaves the works as they are; the list is still rebuilt and the event
  // still sent.
  if (AutoJobType == 1) AutoDistributionWorksDedicated(WorkNpcList);
  if (AutoJobType == 2) AutoDistributionWorksSaturation(WorkNpcList);
  EventMgr::Instance->EventTrigger(g_emEvent::DoAutoJob, nullptr);
}

void NpcMgr::AutoDistributionWorksDedicated(const People& npcs) {
  WorkSkills::shareOut(npcs, NeedFix);
  for (Work work : NeedFix2)
    for (auto& npc : npcs)
      if (npc->get_CanDoAction() && !npc->PropertyMgr->IsJobBan(work)) enable(npc, work, true);
}

void NpcMgr::AutoDistributionWorksSaturation(const People& npcs) {
  Saturation plan;
  for (Work work : AllNeed) {
    for (auto& npc : npcs) {
      // Whoever can't act now keeps the settings he has and is no candidate.
      if (!npc->get_CanDoAction()) continue;
      enable(npc, work, false);
      if (WorkSkills::mayDo(npc, work)) plan.candidates[int(work)].push_back(npc);
    }
  }
  auto orders = [](Work work) { return CommandMgr::Instance->GetWorkTaskCount(work); };
  // First round: one person for each work that has a candidate, even a busy one. Without open
  // orders the work counts in given, but he doesn't become busy through it and stays free for the
  // second round.
  for (Work work : AllNeed) {
    Npc* npc = plan.choose(work, true);
    if (!npc) continue;
    if (orders(work) < 1) {
      enable(npc, work, true);
      ++plan.given[npc];
    } else {
      plan.employ(npc, work);
    }
  }
  for (Work work : AllNeed) {
    // Second round: the first person is already on it, hence the minus one. With 4 orders and 2
    // candidates this makes min(3, 2) = 2 tries. employ marks each one busy, so only the other
    // candidate is left to choose. OutFire alone may call on the busy again.
    int more = std::min(orders(work) - 1, int(plan.candidates[int(work)].size()));
    for (; more > 0; --more)
      if (Npc* npc = plan.choose(work, work == Work::OutFire)) plan.employ(npc, work);
  }
}

}  // namespace Tolvaran
