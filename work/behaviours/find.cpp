/*
 * Shared helpers with which behaviours find orders, turn them into jobs and judge whether an NPC
 * or an order qualifies. The finders return null when nothing fits, and the job makers pass that
 * null on, so a behaviour can return their result as it is.
 */
#include "work/behaviours/find.h"

#include "defs/enums/npc_specail_flag.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc_equip_data.h"
#include "things/item_thing.h"
#include "work/jobs/bringing_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/orders/give.h"
#include "work/orders/haul_commands.h"

namespace Tolvaran {

Command* nearestOrder(Npc* npc, int range, const Str& type, const OrderSearch& search) {
  // inStories is turned round here, because the last argument asks for the opposite.
  return CommandMgr::Instance->FindCommand(type, npc->Key, range, npc, search.test, search.sort, search.sameCamp, false,
                                           !search.inStories);
}

Ref<JobBase> jobForNearest(Npc* npc, int range, const Str& type, const Str& job, const Fn<bool(Command*)>& con) {
  Command* cmd = nearestOrder(npc, range, type, {.test = con});
  return cmd ? newJob(job, cmd) : nullptr;
}

Command* ownOrder(Npc* npc, const Str& type) { return CommandMgr::Instance->FindCommandAtThing(type, npc, npc); }

Ref<JobBase> jobForOwn(Npc* npc, std::initializer_list<OrderJob> orders) {
  // The list is in order of priority: the first order found decides the job.
  for (auto& [order, job] : orders)
    if (Command* cmd = ownOrder(npc, order)) return newJob(job, cmd);
  return nullptr;
}

Ref<JobBase> fetchTool(Npc* npc, const Str& name, int range) {
  // Null does not tell whether the NPC already has the tool or can't get one, so callers simply go
  // on with their work.
  if (!npc->Equip || npc->Equip->FindTool(name)) return nullptr;
  auto tool = npc->get_map()->Things->FindItem(npc, range, name);
  // Checked before the order is given, so no equip order arises for a tool that the NPC can't
  // carry.
  if (!tool || !npc->CheckEquipCell(tool)) return nullptr;
  Command* cmd = give<CommandEquipItem>(npc, tool);
  return cmd ? newJobFor<JobEquipItem>(cmd) : nullptr;
}

// The limit itself counts: with 60 seconds, an order given at 100 is old enough from 160 on.
bool oldEnough(Command* cmd, float seconds) { return World::Instance->get_TolSecond() - cmd->CreateTime >= seconds; }
bool healthy(Npc* npc) { return npc->HealthState == g_emNpcHealthState::Normal; }
bool ofDisciple(Command* cmd) {
  auto owner = as<Npc>(cmd->get_OwnerThing());
  return owner && owner->Rank == g_emNpcRank::Disciple;
}
// A value of 1 is not enough, so an NPC with that still works.
bool lostHands(Npc* npc) { return npc->CheckSpecialFlag(g_emNpcSpecailFlag::LostHand) > 1; }

}  // namespace Tolvaran
