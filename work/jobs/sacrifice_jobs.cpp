/*
 * Carries a person or a number of items to an altar and tells the altar's script about the
 * offering. The job's owner is what is offered, while the altar comes from the command. The toils
 * carry flags, and OnToilFinish acts on these: the pick-up removes the command's icon, the bow at
 * the altar hands the offering over. OnLeaveJob finishes the command or shows its icon again.
 */
#include "work/jobs/sacrifice_jobs.h"

#include "game/world.h"
#include "map/map.h"
#include "npc/npc_body_data.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/thing_class_base.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/orders/base_commands.h"
#include "work/orders/people_commands.h"
#include "work/orders/ritual_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Toil_ = g_emJobToilState;

Thing* JobSacrifice::altar() const { return as<CommandSacrifice>(CMD.get())->get_target(); }

JobBase::Toils JobSacrifice::GetToilList() {
  if (auto victim = ownerAs<Npc>())
    return {new ToilLockThing(victim),
            ToilGoto::GotoThing(victim),
            new ToilLockThing(victim, 0, true),
            (new ToilPickUpNpc(victim))->SetFlag("PickUp"),
            ToilGoto::GotoThing(altar()),
            new ToilPickUpNpc(victim, true),
            (new ToilIdle(5, false, {}, "ketou"))->SetFlag("PutDownNpc")};
  auto item = ownerAs<ItemThing>();
  // With nothing free to offer, the empty list leaves him without a step to do.
  if (!item || item->get_FreeCount() < 1) return {};
  // If 5 are needed and 3 are free, he brings 3.
  int count = std::min(as<CommandSacrifice>(CMD.get())->Need, item->get_FreeCount());
  return {new ToilLockThing(item, count),       ToilGoto::GotoThing(item),
          new ToilLockThing(item, count, true), (new ToilPickUp(item, count))->SetFlag("PickUp"),
          ToilGoto::GotoThing(altar()),         (new ToilIdle(5, false, {}, "ketou"))->SetFlag("Reach")};
}

void JobSacrifice::OnToilFinish(ToilBase* toil, Toil_ how) {
  // A toil that was broken off neither removes the icon nor reports an offering.
  if (how != Toil_::Succeeded || !CMD) return;
  if (toil->Flag == "PickUp") return CMD->RemoveIcon();
  Thing* offering = toil->Flag == "PutDownNpc" ? owner() : nullptr;
  // Items are still in his hand after the bow and are dropped here. A person was dealt with by the
  // toil before it, so the owner himself is passed on.
  if (toil->Flag == "Reach")
    if (auto item = Worker->PutDownItem()) offering = Worker->get_map()->DropItem(item, Worker->Key);
  if (offering && altar() && altar()->luaclass)
    altar()->luaclass->tell("Sacrifice_Thing", {offering, toil->Flag == "Reach" ? Worker->Key : offering->Key});
}

void JobSacrifice::OnLeaveJob(KStateQUnit*) {
  if (!CMD) return;
  if (Did)
    CMD->FinishCommand();
  else
    CMD->SetIcon();
}

}  // namespace Tolvaran

#include "work/jobs/sacrifice_jobs.inc"
