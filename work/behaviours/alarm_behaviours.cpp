/*
 * Decides whether an NPC turns to a fire or to the alarm bell. Each check looks for the nearest
 * fitting order and makes a job for it, or returns null so that the next behaviour is asked.
 */
#include "work/behaviours/alarm_behaviours.h"

#include "game/world.h"
#include "map/enums/spread_kind.h"
#include "map/map.h"
#include "map/spread_map_data.h"
#include "npc/enums/npc_rank.h"
#include "work/behaviours/find.h"
#include "work/behaviours/haul_behaviours.h"
#include "work/jobs/alarm_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"

namespace Tolvaran {

// --- Alarms, animals ---

Ref<JobBase> BehaviourOutFire::Check(Npc* npc, int seachr, bool) {
  auto map = npc->get_map();
  // The large number ranks fires outside the activity scope behind those inside it.
  auto home = [map](Command* c) { return map->IsInActivityScope(c->get_GridKey()) ? 0 : 100000; };
  // Disciples put out large fires only, and then go on for a while.
  bool burning = map->Spread->GetSpreadCount(g_emSpreadKind::Fire) > 39;
  // DOutFire is a moment in TolSecond; until then a disciple carries on, even with 39 fires or
  // fewer.
  bool atIt = npc->DOutFire > 0 && npc->DOutFire > World::Instance->get_TolSecond();
  if (npc->Rank == g_emNpcRank::Disciple && !burning && !atIt) return nullptr;
  Command* cmd = nearestOrder(npc, seachr, "OutFire", {.sort = home});
  return cmd ? newJobFor<JobOutFire>(cmd) : nullptr;
}

Ref<JobBase> BehaviourAlarmbell::Check(Npc* npc, int, bool) {
  // Visitors ignore the bell, and a fixed 9999 replaces the given range.
  Command* cmd = npc->get_IsVistor() ? nullptr : nearestOrder(npc, 9999, "Alarmbell", {.inStories = true});
  return cmd ? newJobFor<JobAlarmbell>(cmd) : nullptr;
}

}  // namespace Tolvaran

#include "work/behaviours/alarm_behaviours.inc"
