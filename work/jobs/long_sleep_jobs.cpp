/*
 * Keeps a sleeper in one idle toil for a given number of seconds, with a no-need flag raised from
 * entering to leaving, and may set off an event at the end.
 */
#include "work/jobs/long_sleep_jobs.h"

#include "assets/tf_mgr.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/stage/stage.h"
#include "map/areas/area_room.h"
#include "story/events/game_event_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/orders/base_commands.h"
#include "work/orders/people_commands.h"
#include "work/orders/ritual_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Flag_ = g_emNpcSpecailFlag;

void JobYSSleep::given(float seconds, int wakes) {
  keep = seconds;
  finishevent = wakes;
}
JobBase::Toils JobYSSleep::GetToilList() { return {new ToilIdle(keep, false, {}, "Sleep")}; }
void JobYSSleep::OnEnterJob(KStateQUnit*) { Worker->SetSpecialFlag(Flag_::FLAG_NONEED, 1); }
void JobYSSleep::OnLeaveJob(KStateQUnit*) {
  // Lowered even when the sleep is broken off, or the flag would outlive the job.
  Worker->SetSpecialFlag(Flag_::FLAG_NONEED, 0);
  // Only a sleep that ran to its end sets off the event.
  if (Did && finishevent > 0) GameEventMgr::Instance->TriggerEvent(finishevent);
}
Str JobYSSleep::GetDesc() { return TFMgr::Get("沉睡"); }

}  // namespace Tolvaran

#include "work/jobs/long_sleep_jobs.inc"
