/*
 * A worker fetches one sheet of paper and paints on it where it was picked up. The talisman exists
 * before the painting starts: the command holds its id, and charm() looks it up from there. The
 * paper is used up as soon as it has been picked up, and the story is told when the painting
 * begins. What becomes of the talisman is settled on leaving, by whether the job was done.
 */
#include "work/jobs/paint_charm_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/population/npc_mgr.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/orders/making_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "world/enums/school_data.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;

ItemThing* JobPaintCharm::charm() const {
  // Null without a command, and callers also allow for an id that finds nothing.
  return CMD ? thingOf<ItemThing>(as<CommandPaintCharm>(CMD.get())->CharmItemId) : nullptr;
}
void JobPaintCharm::OnEnterJob(KStateQUnit*) {
  // The command holds its locks under its negated id, so command 57 locks as -57. They are
  // released first, so that the toils can lock the same paper for the job.
  if (auto paper = as<CommandPaintCharm>(CMD.get())->get_item()) paper->Lock->UnLockAllByOwner(-CMD->ID);
}
JobBase::Toils JobPaintCharm::GetToilList() {
  auto paper = as<CommandPaintCharm>(CMD.get())->get_item();
  GException::G_Assert(paper, "nothing to paint on");
  return {new ToilLockThing(paper, 1), ToilGoto::GotoGrid(paper->Key, Mode_::Touch), new ToilLockThing(paper, 1, true),
          (new ToilPickUp(paper, 1))->SetFlag("Pick"),
          (new ToilIdle(10, false, TFMgr::Get("绘制"), "shuhua1"))->SetFlag("Doing")};
}
void JobPaintCharm::OnToilBegin(ToilBase* toil) {
  if (toil && toil->Flag == "Doing" && charm())
    NpcMgr::Instance->TriggerNpcStory("PaintCharm", Worker, nullptr, charm()->GetName());
}
static void useUp(Npc* npc) {
  if (auto held = npc->PutDownItem()) ThingMgr::Instance->RemoveThing(held);
}
void JobPaintCharm::OnToilFinish(ToilBase* toil, Toil_ how) {
  // The paper is gone before the first stroke. An interruption while painting therefore doesn't
  // give it back.
  if (toil->Flag == "Pick" && how == Toil_::Succeeded) useUp(Worker);
}
void JobPaintCharm::OnLeaveJob(KStateQUnit*) {
  if (CMD && CMD->waitsForMod()) return;  // he goes on with the same talisman
  if (auto made = Did ? charm() : nullptr) {
    made->NeedClick = true;
    // Strictly above: a quality of exactly 0.95 doesn't count.
    if (made->GetQuality() > 0.95f) AchievementMgr::unlock(AchievementId::SureBrush);
    Worker->Bag->DropItem(made, 0);
    // The experience grows with the rate: a talisman of rate 3 brings 150.
    Worker->get_Practice()->AddTreeExp(50 * float(made->get_Rate()));
    SchoolMgr::Instance->AddSchoolData(g_emSchoolData::Fu, 1);
    AchievementMgr::count(g_emAchievementCountKind::Fu_Count);
    NpcMgr::Instance->TriggerNpcStory("PaintCharmSucceed", Worker, nullptr, made->GetName());
    EventMgr::Instance->EventTrigger(g_emEvent::PaintCharm, Worker, {made});
  } else if (Ref<ItemThing> unfinished = charm()) {
    // The unfinished talisman lay in the bag from the start: left there, it would count as what was ordered.
    if (Worker->Bag->ItemInBag(unfinished)) Worker->Bag->RemoveItem(unfinished);
    ThingMgr::Instance->RemoveThing(unfinished);
  }
  // This comes after both branches because charm() needs the command to find the talisman.
  if (CMD) CMD->FinishCommand();
  useUp(Worker);
}

}  // namespace Tolvaran

#include "work/jobs/paint_charm_jobs.inc"
