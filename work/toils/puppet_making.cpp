/*
 * Binds one puppet to one maker, with the link kept as IDs in special flags on both sides. dropOld
 * kills whatever puppet the maker's flag still leads to, so it has to run before awaken overwrites
 * that flag; called afterwards, it would kill the new one.
 */
#include "work/toils/puppet_making.h"

#include "assets/tf_mgr.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "things/thing_by_id.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/new_job.h"

namespace Tolvaran {

using Flag_ = g_emNpcSpecailFlag;

void PuppetMaking::dropOld(Npc* maker) {
  if (auto old = thingOf<Npc>(maker->CheckSpecialFlag(Flag_::NpcBindPuppet)))
    old->get_BodyData()->Kill(TFMgr::Get("被替换"));
}

void PuppetMaking::awaken(Npc* puppet, Npc* maker) {
  Stage::Get().ShowEffect(EffectId::PuppetRises, puppet->Pos, 5);
  if (auto job = newJob<JobIdle>(20.f, "Bodybuilding", TFMgr::Get("激活中"))) puppet->JobEngine->BeginJob(job);
  maker->SetSpecialFlag(Flag_::NpcBindPuppet, puppet->ID);
  puppet->SetSpecialFlag(Flag_::PuppetBindNpc, maker->ID);
  puppet->Author = maker->GetName();
}

}  // namespace Tolvaran
