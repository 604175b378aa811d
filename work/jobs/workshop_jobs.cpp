/*
 * Builds the toil lists for making and melting, and settles what a melted item turns into. Making
 * is left wholly to its toils, whereas melting has its effect on leaving the job: only if the work
 * was done is the item taken away, replaced by spirit stones and the order finished.
 */
#include "work/jobs/workshop_jobs.h"

#include "assets/tf_mgr.h"
#include "defs/thing_def.h"
#include "game/stage/stage.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/population/npc_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_defs.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/orders/command_mgr.h"
#include "work/orders/workshop_commands.h"
#include "work/toils/build_toils.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

// --- Making and melting ---

JobBase::Toils JobMakeItem::GetToilList() {
  int place = Building->CheckWorkSpace();
  return {new ToilLockWorkSpace(Building, place), ToilGoto::GotoThing(Building, Mode_::Touch, place),
          new ToilJump2Building(Building, place), new ToilMakeItem(Building, as<CommandMakeItem>(CMD)->ProduceKind)};
}

JobBase::Toils JobMelting::GetToilList() {
  auto item = ownerAs<ItemThing>();
  TongLingMgr::storyIfSpirit("JGBreak", item, Worker, true);
  return {new ToilLockThing(item), ToilGoto::GotoThing(item),
          new ToilIdle(3, false, TFMgr::Get("熔炼中"), "chuangong1")};
}

void JobMelting::OnLeaveJob(KStateQUnit*) {
  // Without Did the item stays null and the method returns, so broken-off melting costs nothing
  // and does not finish the order here.
  Ref<ItemThing> item = Did ? ownerAs<ItemThing>() : nullptr;
  if (!item) return;
  Stage::Get().ShowMiniHelp("34");
  if (item->def->Item->Lable == g_emItemLable::FightFabao && item->get_Rate() > 11)
    AchievementMgr::unlock(AchievementId::WhatAWaste);
  // The cell is read before the item is picked up and removed, because the stones are dropped
  // there afterwards.
  int key = item->Key;
  item->PickUp();
  int grade = std::max(item->get_Rate() - 7, 1);
  // A FaBao of rate 10 has grade 3 and yields 27 stones, one of rate 8 or less yields 1. Other
  // items go by LingV: 12000 gives 2, and below 5000 nothing drops.
  int stones = item->get_IsFaBao() ? grade * grade * grade : int(item->get_LingV() / 5000);
  ThingMgr::Instance->RemoveThing(item);
  if (stones > 0) Worker->get_map()->DropItems(SpiritStone, {}, stones, key, {.quality = 0});
  CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/workshop_jobs.inc"
