/*
 * Has a character sit and lecture for a fixed time while others are offered a way to listen. If he
 * stands at a practice seat he takes it first; then come a short preparation and the long sitting
 * flagged Begin. Entering the job puts a simple action on him for the listeners, and leaving takes
 * it off again.
 */
#include "work/jobs/lecture_jobs.h"

#include "assets/tf_mgr.h"
#include "defs/enums/thing_type.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc_property_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/tag_data.h"
#include "work/orders/base_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

// Listeners find a simple action on the lecturer.
JobBase::Toils JobJiangdao::GetToilList() {
  auto toils = Toils::make();
  // Only the building on his own grid counts; anywhere else he lectures where he is.
  auto seat = as<BuildingThing>(Worker->get_map()->Things->GetThingAtGrid(Worker->Key, g_emThingType::Building));
  if (seat && seat->TagData && seat->TagData->CheckTag("Practice")) {
    int place = seat->CheckWorkSpace();
    // Without a free place he still walks up to the seat, but neither locks it nor jumps on.
    if (place > 0) toils.Add(new ToilLockWorkSpace(seat, place));
    toils.Add(ToilGoto::GotoThing(seat, Mode_::Touch, place));
    if (place > 0) toils.Add(new ToilJump2Building(seat, place));
  }
  toils.Add(new ToilIdle(1, false, TFMgr::Get("准备讲道"), "dazuo"));
  toils.Add((new ToilIdle(600, false, TFMgr::Get("讲道"), "dazuo"))->SetFlag("Begin"));
  return toils;
}
static void faceListeners(Npc* npc) { npc->Face2Ang(180, true); }
void JobJiangdao::OnAfterLoad(SL_Job*) { faceListeners(Worker); }
void JobJiangdao::OnEnterJob(KStateQUnit*) {
  faceListeners(Worker);
  auto offer = Worker->AddSimpleActionCommand(600, "dazuo", TFMgr::Get("听讲"), "TingJiang");
  if (!offer) return;
  offer->Rank = g_emNpcRank::Disciple;
  offer->NotOnce = true;
}
void JobJiangdao::OnLeaveJob(KStateQUnit*) {
  // Taken off on every way out, or listeners could still answer a lecture that is over.
  Worker->RemoveCommand("SimpleAction");
  Worker->RemoveModifier("Sys_Jianglingjiangdao");
}

}  // namespace Tolvaran

#include "work/jobs/lecture_jobs.inc"
