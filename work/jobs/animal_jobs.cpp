/*
 * Gives animals their daily life: roaming, eating, brooding, giving birth and calling a young
 * spirit beast. The jobs build short lists of toils, and what they change in the world comes in
 * OnLeaveJob: food, dung, births and the young one. Eating and birth count only if the job was
 * completed, while the call takes effect however it ends. Roaming overwrites the walking speed and
 * has to remove that again on leaving.
 */
#include "work/jobs/animal_jobs.h"

#include "assets/tf_mgr.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_race_type.h"
#include "defs/terrain_def.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "npc/breeding_mgr.h"
#include "npc/enums/need_type.h"
#include "npc/ls_data.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_records.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "story/events/map_story_mgr.h"
#include "things/item_thing.h"
#include "things/name_words.h"
#include "things/thing_mgr.h"
#include "work/gone.h"
#include "work/jobs/strolling.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

// setPace has to run first: it returns the speed that adjustPace needs at each step.
void JobBAnimalFree::OnEnterJob(KStateQUnit*) { fullSpeed = setPace(Worker, 2); }
void JobBAnimalFree::OnStepJob(float, KStateQUnit*) { adjustPace(Worker, fullSpeed, 2); }
// Needed after a broken-off stroll too, or the overwritten speed would outlast it.
void JobBAnimalFree::OnLeaveJob(KStateQUnit*) { Worker->PropertyMgr->RemovePropertyOverwrite("MoveSpeed"); }

JobBase::Toils JobBAnimalFree::GetToilList() {
  auto toils = Toils::make();
  auto map = Worker->get_map();
  // An animal with breeding data stays in the area named there; without such an area it looks for
  // ground around itself.
  auto pen = Worker->BrAnimalData ? AreaMgr::Instance->FindAreaByID(Worker->BrAnimalData->BAreaID) : nullptr;
  int key = pen ? pen->RandomGrid() : map->Terrain->RandomTerrain(Worker->Key, {}, true, 0, 5);
  // A random cell of the pen may be out of reach. The key then becomes 0, and the animal plays its
  // animation where it stands.
  if (key > 0 && pen && map->CheckPath(Worker, key) <= 0) key = 0;
  if (key > 0) toils.Add(ToilGoto::GotoGrid(key));
  float length = World::RandomRange(2.f, 5.f);
  Str before;  // any may follow itself
  Str ani = RaceDef::drawFreeMovement(Worker->get_Race(), length, before);
  // Added in every case, so the list isn't empty when there is nowhere to go.
  toils.Add(new ToilIdle(length, false, {}, ani, false, length));
  return toils;
}

JobBase::Toils JobAnimalEatFood::GetToilList() {
  auto fertile = [](TerrainDef* ground, int) { return ground && ground->Fertility > 0; };
  auto toils = Toils::make();
  // With no fertile ground nearby the animal eats on the spot, and OnLeaveJob feeds it just the
  // same.
  if (int key = Worker->get_map()->Terrain->RandomTerrain(Worker->Key, fertile, true, 0, 3); key > 0)
    toils.Add(ToilGoto::GotoGrid(key));
  toils.Add(new ToilIdle(5, false, TFMgr::Get("进食")));
  return toils;
}
void JobAnimalEatFood::OnLeaveJob(KStateQUnit*) {
  if (!Did) return;
  Worker->Needs->AddNeedValue(g_emNeedType::Food, 100);
  // One completed meal in five leaves dung, and only if the race type is Animal.
  if (Worker->get_RaceType() != g_emNpcRaceType::Animal || !World::RandomRate(0.2f)) return;
  auto dung = ThingMgr::Instance->AddItemThing(0, "Item_Shit", Worker->get_map());
  if (!dung) return;
  dung->setNamePrefix(nameWordOf(*Worker));
  Worker->get_map()->DropItem(dung, Worker->Key, {.found = false, .carry = false});
}

// Again and again until the eggs hatch.
JobBase::Toils JobBirthIt::GetToilList() {
  // The eggs own the order. Their key is read while the list is built, so they must exist by then.
  auto eggs = ownerAs<ItemThing>();
  return {new ToilLockThing(eggs), ToilGoto::GotoGrid(eggs->Key), new ToilBirth(6, eggs, "Sleep"),
          new ToilLockThing(eggs, 1, true)};
}

JobBase::Toils JobBAnimalGiveBirth::GetToilList() {
  return {new ToilIdle(5, false, TFMgr::Get(birthType ? "孵蛋" : "生育"))};
}
void JobBAnimalGiveBirth::OnLeaveJob(KStateQUnit*) {
  if (Did && !isGoneForNow(Worker)) BreedingMgr::Instance->GiveBirth(Worker);  // else once its mod is back
}

JobBase::Toils JobCallOfVorrel::GetToilList() { return {new ToilIdle(10, false, {}, "Free3")}; }

void JobCallOfVorrel::TakeLc(Npc* npc) {
  npc->SetCamp(g_emFightCamp::Player);
  LingShouMgr::Instance->BuildTreeToNpc(npc, true, npc->get_Race()->LsTreeName);
}

// The young one comes however the call ends.
void JobCallOfVorrel::OnLeaveJob(KStateQUnit*) {
  if (std::exchange(called_, true)) return;  // who becomes a spirit beast leaves its job
  // A reference of its own, because the elder may be taken off this job in the middle of the
  // method.
  Ref<Npc> elder = Worker;
  // An elder that is gone, dead or unable to become a spirit beast brings no young one.
  if (!elder->IsValid || elder->get_IsDeath() || !LingShouMgr::Instance->CanToLs(elder)) return;
  Npc* young = ThingMgr::Instance->AddNpc("LsVorrelXiu", elder->Key, elder->get_map(), g_emFightCamp::Player);
  TakeLc(elder);
  TakeLc(young);
  // LsInfo is looked at after both trees are built. If either has none, the two stay unlinked and
  // no story starts, though both belong to the player by now.
  if (!elder->LsInfo || !young->LsInfo) return;
  elder->LsInfo->VorrelType = 1;
  // Each keeps the other's ID: an elder 12 and a young one 40 store 40 and 12.
  elder->LsInfo->OtherVorrelID = young->ID;
  young->LsInfo->VorrelType = 2;
  young->LsInfo->OtherVorrelID = elder->ID;
  young->CopyLsInfo(elder, {"HuTi", "QiGan", "NeiDan", "ShuFa"});
  // Filled up after the copy, so that the maximum is the one that holds afterwards.
  for (Npc* beast : {elder.get(), young}) beast->AddLing(beast->get_MaxLing());
  MapStoryMgr::Instance->TriggerStorySelection("Little_Vorrel", young);
}

}  // namespace Tolvaran

#include "work/jobs/animal_jobs.inc"
