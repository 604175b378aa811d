/*
 * Two ordered jobs that bring something to their owner: an offering for a wish, and an item for a
 * spirit to devour. The wish gathers its offering from as many stacks as it takes, chosen before
 * the start, and consumes it on leaving. The devouring happens earlier, in the act at the end of
 * the toil list. Both finish their command only when the job was done, so an interrupted one
 * leaves it open.
 */
#include "work/jobs/ritual_jobs.h"

#include "assets/tf_mgr.h"
#include "defs/command_type_def.h"
#include "game/stage/stage.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/npc_body_data.h"
#include "npc/population/sp_npc_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "story/biographies/npc_biography_mgr.h"
#include "story/events/map_story_mgr.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/orders/ritual_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

// Looked up by id at every call, so a pick holds no pointer to its item.
ItemThing* JobDiMuWish::Pick::get_item() const { return thingOf<ItemThing>(thingid); }

// --- Rituals ---

void JobDiMuWish::OnPreStart(Npc* npc) {
  picks = List<Ref<Pick>>::make();
  int need = CMD->def->Param;
  for (auto& item : npc->get_map()->Things->FindItems(npc, 9999, need, CMD->def->SParam)) {
    // Takes from each stack what is free until the need is met. For a need of 10 and stacks with 4
    // and 8 free, the picks are 4 and 6; after that count is 0 and further stacks are skipped.
    int count = std::min(need, item->get_FreeCount());
    if (count <= 0) continue;
    auto pick = make<Pick>();
    pick->thingid = item->ID;
    pick->count = count;
    picks.Add(pick);
    need -= count;
  }
}

JobBase::Toils JobDiMuWish::GetToilList() {
  auto toils = Toils::make();
  // All picks are locked before the first walk, so that the later stacks stay reserved while he
  // fetches the earlier ones.
  for (auto& pick : picks) toils.Add(new ToilLockThing(pick->get_item(), pick->count));
  for (auto& pick : picks) {
    toils.Add(ToilGoto::GotoThing(pick->get_item()));
    toils.Add(new ToilLockThing(pick->get_item(), pick->count, true));
    toils.Add(new ToilPickUp(pick->get_item(), pick->count));
  }
  toils.Add(ToilGoto::GotoThing(owner()));
  toils.Add(new ToilIdle(3, false, TFMgr::Get("许愿"), "ketou"));
  return toils;
}

void JobDiMuWish::OnLeaveJob(KStateQUnit*) {
  if (!Did) return;
  // The offering goes before the story is triggered, and only if the wish was completed.
  if (auto offering = Worker->PutDownItem()) ThingMgr::Instance->RemoveThing(offering);
  MapStoryMgr::Instance->TriggerStorySelection("DiMuWish", Worker, {}, nullptr, {}, owner());
  if (CMD) CMD->FinishCommand();
}

JobBase::Toils JobJGTunShi::GetToilList() {
  auto item = as<CommandJGTunShi>(CMD.get())->get_target();
  return {new ToilLockThing(owner(), 1),       ToilGoto::GotoThing(item),
          new ToilLockThing(owner(), 1, true), new ToilPickUp(item, 1),
          ToilGoto::GotoThing(owner()),        new ToilDo("devour", 0.2f, TFMgr::Get("精怪吞噬"), "shuhua1")};
}

bool JobJGTunShi::onAct(const Str& act, ToilDo*, bool did) {
  if (act != "devour") return false;
  // True says that the act was this job's, not that it succeeded; a broken-off one has no effect.
  if (!did) return true;
  auto item = Worker->PutDownItem();
  if (!item || !owner()) return true;
  // The item gets the worker's cell before it is handed on for devouring.
  item->SetPostion(Worker->Key);
  TongLingMgr::Instance->JGTunShi(owner()->ID, item);
  return true;
}

void JobJGTunShi::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/ritual_jobs.inc"
