/*
 * Plans simple labour on one target or a list of plants: walk there, work, and close the order on
 * leaving. GetToilList fixes the steps in advance, including the locks that keep a plant reserved
 * until its turn. An order is finished in OnLeaveJob only when the work was done, with one
 * exception for slaughter.
 */
#include "work/jobs/work_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/stage/stage.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "things/buildings/building_helper_base.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/orders/command_mgr.h"
#include "work/orders/work_commands.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "work/toils/work_toils.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

void WorkJob::requireTarget(bool found) { GException::G_Assert(found, "the order lies on something else"); }

// An interrupted job leaves its order open, so the work can still be done later.
void WorkJob::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

JobBase::Toils JobMine::GetToilList() { return {ToilGoto::GotoGrid(Mine->Key, Mode_::Touch), new ToilMine(Mine)}; }

JobBase::Toils JobHarvest::GetToilList() {
  return {ToilGoto::GotoGrid(Plant->Key, Mode_::Touch), new ToilHarvest(Plant)};
}

JobBase::Toils JobCleanFloor::GetToilList() {
  float speed = Worker->GetProperty("CleanSpeed") / 1.7f;
  // A CleanSpeed of 0.85 gives speed 0.5 and so 10 - 4.5 = 5.5. The clamp keeps the time between
  // 1, reached at 1.7, and 10.
  float seconds = 10 - 9 * std::clamp(speed, 0.f, 1.f);
  return {ToilGoto::GotoGrid(CMD->get_GridKey())->SetMoveLock(true),
          new ToilIdle(seconds, false, TFMgr::Get("扫地"), "Saodi")};
}

// --- Felling and clearing ---

void JobCutoff::given(const List<Ref<PlantThing>>& more, const Value& clears) {
  Plant = ownerAs<PlantThing>();
  // A value that is passed in wins; without one the order's Clears decides, and without an order
  // it is false.
  remove = clears.isNull() ? CMD && CMD->get(Param::Clears) : clears.toBool();
  Plants = more;
  GException::G_Assert(Plant || Plants, "nothing to cut");
}

JobBase::Toils JobCutoff::GetToilList() {
  // Works on a copy, so putting the order's own plant in front does not change the Plants field.
  auto all = Plants ? Plants.copy() : Plants.make();
  if (Plant) all.Insert(0, Plant);
  auto toils = Toils::make();
  // All plants are locked before the first walk, so the later ones stay reserved while the earlier
  // ones are cut.
  for (auto& plant : all) {
    TongLingMgr::storyIfSpirit("JGBreak", plant, Worker, true);
    toils.Add(new ToilLockThing(plant, 1));
  }
  for (auto& plant : all) {
    toils.Add(ToilGoto::GotoGrid(plant->Key, Mode_::Touch));
    // Plants of kind Object are searched instead of cut, and remove plays no part for them.
    if (plant->def->Plant->Kind == g_emPlantKind::Object)
      toils.Add(new ToilSeach(plant));
    else
      toils.Add(new ToilCutoff(plant, remove));
    auto release = new ToilLockThing(plant, 1, true);
    release->ContinuedJobIfInterrupt = true;  // the plant may be gone
    toils.Add(release);
  }
  return toils;
}

void JobCutoff::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

// --- Fields, floors, carcasses ---

JobBase::Toils JobPlant::GetToilList() {
  auto field = target<SpaceThing>();
  auto toils = Toils::make();
  // A plant that already stands on the field is reserved for the walk, then released and cleared
  // away before the new one is planted.
  auto old = as<PlantThing>(Worker->get_map()->Things->GetThingAtGrid(field->Key, g_emThingType::Plant));
  if (old) toils.Add(new ToilLockThing(old, 1));
  toils.Add(ToilGoto::GotoGrid(field->Key)->SetMoveLock(true));
  if (old) {
    toils.Add(new ToilLockThing(old, 1, true));
    toils.Add(new ToilCutoff(old, true));
  }
  auto plant = ThingMgr::Instance->GetDef(g_emThingType::Plant, as<CommandPlant>(CMD)->PlantName, true);
  toils.Add(new ToilPlant(field, plant));
  return toils;
}

void JobRemoveFloor::OnInit(const List<Value>&) { space = target<SpaceThing>(); }

JobBase::Toils JobRemoveFloor::GetToilList() {
  return {ToilGoto::GotoGrid(space->Key, Mode_::Touch), new ToilRemoveFloor(space->Key)};
}

JobBase::Toils JobSlaughter::GetToilList() {
  auto animal = target<Npc>();
  auto toils = Toils::make();
  toils.Add(ToilGoto::GotoThing(animal, Mode_::Touch, 0, false, TFMgr::Get("前往")));
  // A living animal must become a corpse before ToilSlaughter; this step does it through onAct. A
  // corpse goes straight to the slaughter.
  if (!animal->IsCorpse) toils.Add(new ToilDo("_Kill", 1.1f, TFMgr::Get("击杀"), "kszdpugong4"));
  toils.Add(new ToilSlaughter(animal));
  return toils;
}

bool JobSlaughter::onAct(const Str& act, ToilDo*, bool) {
  if (act != "_Kill") return false;
  if (auto animal = ownerAs<Npc>()) animal->ChangeToCorpse();
  return true;
}

void JobSlaughter::OnLeaveJob(KStateQUnit*) {
  // When the worker is a LingShou the order is closed even if the job was not completed.
  if (CMD && (Did || Worker->get_IsLingShou())) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/work_jobs.inc"
