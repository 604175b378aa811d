/*
 * Turns orders about buildings into lists of toils: walk up to the building, then build, mend or
 * dismantle it, or move it elsewhere. The move is the long one: the building is packed into a box
 * item in the worker's hand, the box goes to the order's placeholder, and there the building takes
 * over the placeholder's place. Toil flags tie this together: pack() runs when "Pick" has
 * succeeded, unpack() when "Put" has.
 */
#include "work/jobs/building_jobs.h"

#include "assets/tf_mgr.h"
#include "defs/thing_def.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/enums/map_property.h"
#include "map/enums/path_end_mode.h"
#include "map/things_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "things/buildings/building_helper_base.h"
#include "things/buildings/building_move.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/work_jobs.h"
#include "work/orders/building_commands.h"
#include "work/orders/command_mgr.h"
#include "work/toils/build_toils.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "work/toils/work_toils.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;

JobBase::Toils JobBuild::GetToilList() { return {ToilGoto::GotoThing(Building), new ToilBuild(Building)}; }
JobBase::Toils JobFixBuilding::GetToilList() { return {ToilGoto::GotoThing(Building), new ToilFixBuilding(Building)}; }

JobBase::Toils JobDismantle::GetToilList() {
  // Runs while the list is being made, so before the worker has taken a step towards the building.
  TongLingMgr::storyIfSpirit("JGBreak", Building, Worker, true);
  return {ToilGoto::GotoThing(Building), new ToilDismantle(Building)};
}

// --- Moving buildings ---

BuildingThing* JobMoveBuilding::placeholder() const {
  auto order = as<CommandMoveBuilding>(CMD);
  return order ? order->placeholder() : nullptr;
}

void JobMoveBuilding::OnInit(const List<Value>&) {
  // The owner is either the standing building or a box that is already packed. The cast that
  // doesn't fit leaves null, and GetToilList() picks its first steps by that.
  Building = ownerAs<BuildingThing>();
  Item = ownerAs<ItemThing>();
}

void JobMoveBuilding::OnGetSaveData(SL_Job* data) {
  data->nP1 = idOf(Building);
  data->nP2 = idOf(Item);
}

void JobMoveBuilding::OnAfterLoad(SL_Job* data) {
  Building = thingOf<BuildingThing>(data->nP1);
  Item = thingOf<ItemThing>(data->nP2);
}

bool JobMoveBuilding::OnCheckFaildCondition() {
  // True lets the job go on, whatever the name suggests: a lost order or an invalid placeholder
  // ends it.
  auto place = placeholder();
  return place && place->IsValid;
}

JobBase::Toils JobMoveBuilding::GetToilList() {
  auto toils = Toils::make();
  if (Building) {
    toils.Add(ToilGoto::GotoThing(Building));
    float speed = Worker->GetProperty("BuildingRemoveSpeed") +
                  World::SafeGetWeatherProperty(g_emMapProperty::BuildingRemoveSpeed);
    auto made = Building->def->Building->BeMade.get();
    // Work divided by efficiency times speed, capped at 60 below: 300 work at efficiency 1 and
    // speed 2 would take 150, so 60 is used. A building without BeMade takes 5.
    float seconds = made ? made->WorkToMake / (Worker->GetWorkEfficiency(this) * speed) : 5;
    auto packing = new ToilIdle(std::min(seconds, 60.f), false, TFMgr::Get("打包建筑"), "assemble");
    toils.Add(packing->SetFlag("Pick"));
  }
  if (Item) {
    int count = Item->get_FreeCount();
    toils.Add(new ToilLockThing(Item, count));
    toils.Add(ToilGoto::GotoGrid(Item->Key, Mode_::Touch)->SetMoveLock(true));
    toils.Add(new ToilLockThing(Item, count, true));
    toils.Add(new ToilPickUp(Item, 1));
  }
  toils.Add(ToilGoto::GotoThing(placeholder()));
  toils.Add((new ToilSetupBuilding(idOf(placeholder())))->SetFlag("Put"));
  return toils;
}

void JobMoveBuilding::OnToilFinish(ToilBase* toil, Toil_ how) {
  // A toil that was broken off changes nothing here, so a half-finished packing leaves the
  // building standing.
  if (how != Toil_::Succeeded) return;
  if (toil->Flag == "Pick") pack();
  if (toil->Flag == "Put") unpack();
}

void JobMoveBuilding::pack() {
  NeedCMD = false;
  Building->PickUp();
  Ref<ItemThing> box = ThingMgr::Instance->AddItemThing(0, "Item_BuildingBox", Worker->get_map());
  // The box knows its building by ID alone; unpack() needs that ID to find it again.
  box->PackBuilding = Building->ID;
  box->SetName(Building->GetName() + TFMgr::Instance->get_SpaceConnectStr() + TFMgr::Get("打包"));
  Worker->PickItem(box, false);
}

void JobMoveBuilding::unpack() {
  Ref<ItemThing> box = Worker->get_ItemInHand();
  auto building = box ? thingOf<BuildingThing>(box->PackBuilding) : nullptr;
  if (!building) return;
  // The building is set down while the placeholder still exists to give its position. The ID is
  // cleared before the box is removed, so that the box no longer refers to a building that stands
  // again.
  takePlace(*building, placeholder());
  Worker->PutDownItem();
  box->PackBuilding = 0;
  ThingMgr::Instance->RemoveThing(box);
}

void JobMoveBuilding::OnLeaveJob(KStateQUnit*) {
  if (CMD) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/building_jobs.inc"
