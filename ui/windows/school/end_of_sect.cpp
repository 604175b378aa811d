#include "ui/windows/school/end_of_sect.h"

#include "assets/tf_mgr.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/outspread_jobs.h"
#include "world/outer/outspread_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

// Whoever has set out for a region counts as one of the sect until he arrives. An agent whom he relieves comes back.
static bool isOnTheWayOut(Npc* npc) {
  JobBase* job = npc->get_IsOutsTypeNpc() && npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
  if (as<JobGoOutsMember>(job)) return true;
  auto journey = as<JobGoOutspread>(job);
  Region* region = journey ? OutspreadMgr::Instance->GetRegion(journey->GotoName) : nullptr;
  return journey && !(region && region->UnionData && region->UnionData->get_Agent());
}

Str withEndOfSect(const Str& question, const List<int>& leaving) {
  auto& school = *SchoolMgr::Instance;
  List<int> all = leaving.copy();
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (isOnTheWayOut(npc) || npc->get_IsDeath()) all.Add(npc->ID);  // the dead need somebody to raise them
  if (!school.Created || !school.endsWithout(all)) return question;
  const Str end = TFMgr::Get("门派中再无他人，此后门派将不复存在。");
  return question.empty() ? end : question + "\n" + end;
}

}  // namespace Tolvaran
