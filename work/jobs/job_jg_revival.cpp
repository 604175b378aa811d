/*
 * Keeps an NPC asleep for a given time, which becomes the length of the job's only toil; the
 * worker carries a special flag from entering to leaving.
 */
#include "work/jobs/job_jg_revival.h"

#include "assets/tf_mgr.h"
#include "defs/enums/npc_specail_flag.h"
#include "work/toils/idle_toils.h"

namespace Tolvaran {

void JobJGRevival::given(float seconds) {
  // Holds only if set from OnInit, since Init clears it just before.
  CantInterruptJob = true;
  keep = seconds;
}

void JobJGRevival::OnEnterJob(KStateQUnit*) { Worker->AddSpecialFlag(g_emNpcSpecailFlag::FLAG_NONEED); }
void JobJGRevival::OnLeaveJob(KStateQUnit*) { Worker->SubSpecialFlag(g_emNpcSpecailFlag::FLAG_NONEED); }
JobBase::Toils JobJGRevival::GetToilList() { return {new ToilIdle(keep, false, {}, "sleep002")}; }
Str JobJGRevival::GetDesc() { return TFMgr::Get("正在苏醒..."); }

}  // namespace Tolvaran

#include "work/jobs/job_jg_revival.inc"
