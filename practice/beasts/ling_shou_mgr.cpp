/*
 * Keeps account of the spirit beasts: LsNpcs holds them all, raceLs sorts them by race, and
 * runningLss has those that are out. Others rest in stones, of which waitBornNpc is the current
 * one and waitSwitchNpc the queue behind it. AddLsNpc and RemoveLsNpc keep these in step, and
 * UpdateMainRunningLs picks the leader after a change. A save holds the stones but not the lists
 * of beasts, so AfterLoad builds those again from the NPCs in the world.
 */
#include "practice/beasts/ling_shou_mgr.h"

#include "defs/enums/thing_type.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/ls_data.h"
#include "npc/npc.h"
#include "npc/population/race_def.h"
#include "save/records/sl_game.h"
#include "save/records/sl_ling_shou.h"
#include "story/events/map_story_mgr.h"
#include "story/progress/achievement_ids.h"
#include "things/buildings/building_thing.h"
#include "things/player_news.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

LingShouMgr::LingShouMgr() : lsData(make<LsData>()) { ForceStepImmediately = true; }

// --- Who they are ---

bool LingShouMgr::CanToLs(Npc* npc) const { return CanToLs(npc->RaceDefName); }
Npc* LingShouMgr::GetRaceLs(const Str& race) const {
  List<Ref<Npc>> all = raceLs.get(race);
  return all.empty() ? nullptr : all[0].get();
}

static void enter(Dict<Str, List<Ref<Npc>>>& byRace, Npc* npc) {
  auto& ofRace = byRace[npc->RaceDefName];
  if (!ofRace) ofRace = List<Ref<Npc>>::make();
  ofRace.Add(npc);
}

// Only spirit beasts that live together are out at the same time: any other sends them to rest, or rests itself.
void LingShouMgr::AddLsNpc(Npc* npc, bool addToStone) {
  if (LsNpcs.Contains(npc)) return;
  LsNpcs.Add(npc);
  enter(raceLs, npc);
  const Str& flag = npc->get_Race()->SymbiosisLs;
  bool rests = FindStoneData(npc);
  // A beast with a stone never joins. Comparing with the first one out is enough, as those out
  // share a flag. An empty flag matches nobody, not even another empty one.
  bool joins = !rests && (runningLss.empty() || (!flag.empty() && runningLss[0]->get_Race()->SymbiosisLs == flag));
  if (joins) return AddNpc2Running(npc, true);
  if (rests || addToStone) {
    SetLsToStone(npc, true);
  } else {
    // Sends the others off before the newcomer is added, so that it isn't sent away with them.
    FlyBackRunningLs(false);
    AddNpc2Running(npc, true);
    // The stone that was to be born next gives way and goes to the end of the queue.
    if (waitBornNpc) waitSwitchNpc.Add(std::exchange(waitBornNpc, nullptr));
  }
  SecLsNotify(npc);
}

void LingShouMgr::RemoveLsNpc(Npc* npc) {
  if (waitBornNpc) {
    waitBornNpc->RemoveNpc(npc->ID);
    if (waitBornNpc->NeedRemove()) waitBornNpc = nullptr;
  }
  for (auto& stone : waitSwitchNpc) stone->RemoveNpc(npc->ID);
  waitSwitchNpc.RemoveAll([](auto& stone) { return stone->NeedRemove(); });
  RemoveNpcFromRunning(npc);
  // Runs after the beast has left all stones and those to be removed are gone, so the next stone
  // is one that still counts. It gets its turn only if nobody is out and no other stone is waiting
  // to be born.
  if (runningLss.empty() && !waitBornNpc && !waitSwitchNpc.empty()) SwitchBornLsStone(waitSwitchNpc[0].get());
  LsNpcs.Remove(npc);
  List<Ref<Npc>> ofRace = raceLs.get(npc->RaceDefName);
  if (!ofRace) return;
  ofRace.Remove(npc);
  if (ofRace.empty()) raceLs.Remove(npc->RaceDefName);
}

// Pass false for updateMain when adding several, and call UpdateMainRunningLs once at the end, as
// AfterLoad does.
void LingShouMgr::AddNpc2Running(Npc* npc, bool updateMain) {
  if (!npc) return;
  if (!runningLss.Contains(npc)) runningLss.Add(npc);
  if (updateMain) UpdateMainRunningLs();
}
void LingShouMgr::RemoveNpcFromRunning(Npc* npc) {
  runningLss.Remove(npc);
  UpdateMainRunningLs();
}

void LingShouMgr::UpdateMainRunningLs() {
  // Sorts a copy, so runningLss keeps the order of arrival. The sort is stable: with ranks 1, 3, 3
  // the earlier of the two threes leads.
  SortedRunningLss = runningLss.copy();
  auto rank = [](Npc* npc) { return npc->get_Race()->SymbiosisLsV; };
  std::stable_sort(SortedRunningLss.items().begin(), SortedRunningLss.items().end(),
                   [&](auto& a, auto& b) { return rank(a) > rank(b); });
  runningLs = SortedRunningLss.empty() ? nullptr : SortedRunningLss[0];
}

void LingShouMgr::SecLsNotify(Npc* npc) {
  if (GetLSGSaveK("FIRST_SECPET") >= 1) return;
  // Set before the story starts, so that it can't be triggered twice, and set even if there is no
  // MapStoryMgr.
  SetLSGSaveK("FIRST_SECPET", 1);
  if (MapStoryMgr::Instance) MapStoryMgr::Instance->TriggerStorySelection("Ls_SecLs", npc);
}

void LingShouMgr::OnStep(float dt) {
  // Goes over a copy, because a beast's step may add or remove beasts.
  for (auto& npc : LsNpcs.copy())
    if (npc->AtG && npc->IsValid) npc->LsStep_FromMgrStep(dt);
  WaitBornNpcStep(dt);
}

// --- Saves ---

void LingShouMgr::Save(SL_GAME* data) {
  auto record = make<SaveLoad::SL_LingShou>();
  record->V = 1;
  record->lsData = lsData;
  record->knowFoods = knowFoods;
  record->waitBornNpc = waitBornNpc;
  record->waitSwitchNpc = waitSwitchNpc;
  record->raceLsData = raceLsData;
  record->gSaveK = LsGSaveK;
  data->LingShouData = record;
  LoopManager::Save(data);
}

template <class T>
static void take(T& to, const T& saved) {
  // A part that the save lacks leaves the manager's own value, so a list doesn't become null.
  if (saved) to = saved;
}

void LingShouMgr::Load(SL_GAME* data) {
  LoopManager::Load(data);
  if (Ref<SaveLoad::SL_LingShou> saved = data->LingShouData) {
    take(lsData, saved->lsData);
    take(knowFoods, saved->knowFoods);
    take(waitSwitchNpc, saved->waitSwitchNpc);
    take(raceLsData, saved->raceLsData);
    take(LsGSaveK, saved->gSaveK);
    // Assigned without take, because null has a meaning here: no stone is waiting to be born.
    waitBornNpc = saved->waitBornNpc;
    // Saves with V 0 have these marks in lsData, so they replace whatever gSaveK gave. Save writes
    // V 1.
    if (saved->V == 0 && lsData->savek) LsGSaveK = lsData->savek.copy();
  }
  bd2Npc.Clear();
  MakeStoneBuildInfoInLoad(waitBornNpc);
  for (auto& stone : waitSwitchNpc) MakeStoneBuildInfoInLoad(stone);
}

// Needs the NPCs to be in ThingMgr already, as the lists are filled from there.
void LingShouMgr::AfterLoad(SL_GAME* data) {
  LoopManager::AfterLoad(data);
  ForceStepImmediately = World::Instance->FrameCount == 0;  // a game that has begun goes on where it was
  bool vorrel = false;
  for (auto& npc : ThingMgr::Instance->NpcList) {
    if (!npc->get_IsLingShou()) continue;
    LsNpcs.Add(npc);
    enter(raceLs, npc);
    npc->RenewLsPExtra();
    if (npc->AtG) AddNpc2Running(npc, false);
    vorrel |= npc->RaceDefName == "LsVorrelXian" || npc->RaceDefName == "LsVorrelXiu";
  }
  // If none of the beasts is on the ground, those of the waiting stone count as being out.
  if (runningLss.empty() && waitBornNpc)
    waitBornNpc->ForEachNpc([this](int id) { AddNpc2Running(Npc::byId(id), false); });
  UpdateMainRunningLs();
  if (vorrel) PlayerNews::achieve(AchievementId::StrangeBeast);
}

// Once put down it isn't carried again, unless it has moved away from where it belongs.
bool LingShouMgr::IsNpcNeedCarry(Npc* npc, Thing* dest) {
  if (npc->get_InBed()) return false;
  // The distances are squared. A value below 1 always allows carrying; with 4 from the last time,
  // a beast now at 9 is carried again and one still at 4 is not.
  if (dest)
    return npc->sqrLastCarryToDest < 1 || npc->sqrLastCarryToDest < GridMgr::Inst->sqrDistance(npc->Key, dest->Key);
  // Without a destination, a beast is left alone only on a building with the LSCARRYPOINT tag.
  Thing* under = npc->get_map()->Things->GetThingAtGrid(npc->Key, g_emThingType::Building);
  return !under || under->TagData->CheckTag("LSCARRYPOINT") <= 0;
}

}  // namespace Tolvaran

#include "practice/beasts/ling_shou_mgr.inc"
#include "practice/beasts/ls_defs.inc"
