/*
 * Moves beasts between the map and the stones in which they rest, and finds each stone a building.
 * SetLsToStone adds a beast to the stone of its partner or to a new one, WaitBornNpcStep counts
 * the time of the stone whose turn it is, and RebornFromStone sets its beasts down again.
 * _SetBuild keeps a stone's BdId and the dictionary bd2Npc in step, so a change of home should go
 * through it. SetBuildWorkable and ActiveLcBuild start such changes from the side of the building.
 */
#include "defs/thing_def.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// --- A stone ---

Str LsStoneData::get_SymbiosisFlag() {
  // The flag is looked up once and then kept. SetLsToStone adds a beast only to a stone with the
  // flag of its own race, so the first beast found can speak for all.
  if (flag_) return *flag_;
  Npc* someone = nullptr;
  ForEachNpc([&](int id) {
    if (!someone) someone = Npc::byId(id);
  });
  flag_ = someone ? someone->get_Race()->SymbiosisLs : Str();
  return *flag_;
}
float LsStoneData::get_NeedT() { return _NeedT + RuntimeVar::get_Var()->LingShouRebornNeedTAdd; }
void LsStoneData::RemoveNpc(int id) {
  // No partner moves up into the free place, which is why NeedRemove looks at both NpcId and the
  // list.
  if (NpcId == id) NpcId = 0;
  if (SymbiosisNpcIds) SymbiosisNpcIds.Remove(id);
}
void LsStoneData::ForEachNpc(const Action<int>& act) const {
  if (!act) return;
  if (NpcId > 0) act(NpcId);
  if (SymbiosisNpcIds)
    for (int id : SymbiosisNpcIds.copy()) act(id);
}

// --- Going to rest ---

static void flyHome(Vec3 from, Vec3 to) {
  constexpr float Seconds = 2.5f;
  Stage::Get().Fly(from, to, Seconds);
}

LsStoneData* LingShouMgr::FindStoneData(Npc* npc) const {
  const Str& flag = npc->get_Race()->SymbiosisLs;
  // A race without a flag shares with nobody, so its beast gets a stone of its own.
  if (flag.empty()) return nullptr;
  if (waitBornNpc && waitBornNpc->get_SymbiosisFlag() == flag) return waitBornNpc;
  for (auto& stone : waitSwitchNpc)
    if (stone->get_SymbiosisFlag() == flag) return stone;
  return nullptr;
}

void LingShouMgr::SetLsToStone(Npc* npc, bool effect) {
  // Asked before the beast leaves the running ones, since runningLs may be another one afterwards.
  const bool first = npc == runningLs;
  RemoveNpcFromRunning(npc);
  if (!npc->AtG) return;
  // Kept before PickUp, because the flight below starts from this place.
  const int from = npc->Key;
  npc->PickUp();
  Ref<LsStoneData> stone = FindStoneData(npc);
  if (stone) {
    if (!stone->SymbiosisNpcIds) stone->SymbiosisNpcIds = List<int>::make();
    stone->SymbiosisNpcIds.Add(npc->ID);
  } else {
    stone = CreateStoneData(npc);
    waitSwitchNpc.Add(stone);
  }
  // Its partner may have gone to rest before it.
  if (first && !waitBornNpc && waitSwitchNpc.Remove(stone)) waitBornNpc = stone;
  // BdId is still 0 when no free building was found, and then there is nowhere to fly.
  if (!effect || stone->BdId <= 0) return;
  if (Thing* building = ThingMgr::Instance->FindThingByID(stone->BdId))
    flyHome(World::Instance->Key2Position(from), building->Pos);
}

Ref<LsStoneData> LingShouMgr::CreateStoneData(Npc* npc) {
  auto stone = make<LsStoneData>();
  stone->NpcId = npc->ID;
  TryFindNpcStoneBuild(stone, npc);
  return stone;
}

void LingShouMgr::FlyBackRunningLs(bool ani, Vec3 flyTarget) {
  // SetLsToStone takes each beast out of runningLss, so the loop needs a copy.
  for (auto& npc : runningLss.copy()) {
    if (ani) flyHome(npc->Pos, flyTarget);
    SetLsToStone(npc, false);
  }
}

// --- Coming back ---

void LingShouMgr::SwitchBornLsStone(LsStoneData* newWait) {
  Ref<LsStoneData> next = newWait;
  // A stone that is not in the queue, such as the one already in waitBornNpc, is left alone.
  if (!waitSwitchNpc.Remove(next)) return;
  if (waitBornNpc) waitSwitchNpc.Add(waitBornNpc);
  waitBornNpc = next;
  next->ForEachNpc([this](int id) { AddNpc2Running(Npc::byId(id), false); });
  UpdateMainRunningLs();
}

void LingShouMgr::SwitchBornLsStone(BuildingThing* bd) {
  const int id = BdThing2SearchBdId(bd);
  for (auto& each : waitSwitchNpc) {
    if (each->BdId != id) continue;
    Ref<LsStoneData> stone = each;
    // This changes the list being walked, so the loop must end with the return below and not go
    // on.
    SwitchBornLsStone(stone.get());
    if (id != bd->ID) _SetBuild(stone, bd);
    return;
  }
}

void LingShouMgr::WaitBornNpcStep(float dt) {
  if (!waitBornNpc || waitBornNpc->BdId <= 0) return;
  waitBornNpc->t += dt;
  if (waitBornNpc->t >= LsStoneData::get_NeedT()) RebornFromStone(waitBornNpc);
}

void LingShouMgr::RebornFromStone(LsStoneData* lsStoneData) {
  // Holds the stone while it is taken out of waitBornNpc or the queue, either of which may have
  // the last Ref to it.
  Ref<LsStoneData> stone = lsStoneData;
  if (stone == waitBornNpc)
    waitBornNpc = nullptr;
  else
    waitSwitchNpc.Remove(stone);

  Map* map = World::Instance->map;
  Thing* building = ThingMgr::Instance->FindThingByID(stone->BdId);
  // All beasts of the stone share one place: beside the building, or a random one in the life area
  // if KeyVaild turns that down.
  int key = building ? map->GetWalkableAround(building->Key) : 0;
  if (!GridMgr::Inst->KeyVaild(key)) key = map->GetRandomWalkAbleKeyinLifeArea();
  stone->ForEachNpc([&](int id) {
    Npc* npc = Npc::byId(id);
    if (!npc) return;
    npc->AddLing(npc->get_MaxLing());
    npc->RebuildLsTree(true);
    npc->SetPostion(key, true);
    AddNpc2Running(npc, false);
  });
  UpdateMainRunningLs();
  List<int> housed = bd2Npc.get(stone->BdId);
  if (!housed) return;
  stone->ForEachNpc([&](int id) { housed.Remove(id); });
  if (!housed.empty()) return;
  bd2Npc.Remove(stone->BdId);
  // Its home is free for the next that has none.
  if (auto home = as<BuildingThing>(building))
    SetBuildWorkable(home, home->get_BuildingState() == g_emBuildingState::Working);
}

// --- Buildings that hold stones ---

// A building stands for itself, or for one of its kind that is gone. All races may share one kind.
int LingShouMgr::BdThing2SearchBdId(Thing* bd) const {
  if (!bd) return 0;
  // Say building 5 held the stone and is gone, and 9 of the same kind now stands. Then 9 houses
  // nobody and 5 is not found, so the answer is 5. While 5 still stands, or once 9 houses beasts
  // itself, the answer is 9.
  const int last = bdDefName2Id.get(bd->def->Name, bd->ID);
  Thing* other = ThingMgr::Instance->FindThingByID(last);
  return ExistBdNpc(bd->ID) || (other && other->IsValid) ? bd->ID : last;
}
bool LingShouMgr::NoExistBdNpc(Thing* bd) const { return bd && !ExistBdNpc(bd->ID); }

BuildingThing* LingShouMgr::FindNpcStoneBuild(Npc* npc) {
  const Str tag = GetRaceBdTag(npc->RaceDefName);
  if (tag.empty()) return nullptr;
  auto search = make<ThingsData::SearchBuildingInfo>();
  search->checkowner = false;
  search->nopath = true;
  // Only a building without a key in bd2Npc will do, so a stone is not put where another already
  // rests.
  search->con = [this](BuildingThing* building) { return NoExistBdNpc(building); };
  return World::Instance->map->Things->FindBuilding(npc, 9999, tag, search);
}

void LingShouMgr::TryFindNpcStoneBuild(LsStoneData* sd, Npc* npc) {
  if (!npc) npc = Npc::byId(sd->NpcId);
  if (BuildingThing* building = npc ? FindNpcStoneBuild(npc) : nullptr) _SetBuild(sd, building);
}

static void house(Dict<int, List<int>>& all, LsStoneData* stone) {
  auto& housed = all[stone->BdId];
  if (!housed) housed = List<int>::make();
  stone->ForEachNpc([&](int id) {
    if (!housed.Contains(id)) housed.Add(id);
  });
}

void LingShouMgr::_SetBuild(LsStoneData* stone, BuildingThing* building) {
  // The old key must go before BdId changes, since BdId is what finds it.
  if (stone->BdId > 0) bd2Npc.Remove(stone->BdId);
  stone->BdId = building ? building->ID : 0;
  if (!building) return;
  house(bd2Npc, stone);
  bdDefName2Id[building->def->Name] = building->ID;
}

bool LingShouMgr::SetBdId(LsStoneData* stone, BuildingThing* bd) {
  // A stone that already has a building leaves npc null and the tag empty, so it is refused below
  // and stays where it is.
  Npc* npc = stone->BdId < 1 ? Npc::byId(stone->NpcId) : nullptr;
  const Str tag = npc ? GetRaceBdTag(npc->RaceDefName) : Str();
  if (tag.empty() || bd->TagData->CheckTag(tag) <= 0) return false;
  _SetBuild(stone, bd);
  return true;
}

// True means that the stone stood in bdid, whether or not it found a new home.
bool LingShouMgr::RemoveThenUpdateBdIdIfFit(LsStoneData* stone, int bdid) {
  if (stone->BdId != bdid) return false;
  _SetBuild(stone, nullptr);
  TryFindNpcStoneBuild(stone, nullptr);
  return true;
}

void LingShouMgr::MakeStoneBuildInfoInLoad(LsStoneData* stone) {
  if (!stone || stone->BdId < 1) return;
  // The beasts are entered even if the building cannot be found; only the entry by name needs the
  // building itself.
  house(bd2Npc, stone);
  if (Thing* building = ThingMgr::Instance->FindThingByID(stone->BdId)) bdDefName2Id[building->def->Name] = stone->BdId;
}

void LingShouMgr::SetBuildWorkable(BuildingThing* bd, bool workable) {
  if (!workable && ExistBdNpc(bd->ID)) {
    if (waitBornNpc) RemoveThenUpdateBdIdIfFit(waitBornNpc, bd->ID);
    for (auto& stone : waitSwitchNpc) RemoveThenUpdateBdIdIfFit(stone, bd->ID);
    bd2Npc.Remove(bd->ID);
  } else if (workable && bd->TagData && bd->TagData->CheckTag("_LSSTONE") > 0) {
    // The stone on its way back has the first claim, because its clock stands still without a
    // building. The building takes one stone, hence the return after the first that fits.
    if (waitBornNpc && SetBdId(waitBornNpc, bd)) return;
    for (auto& stone : waitSwitchNpc)
      if (SetBdId(stone, bd)) return;
  }
}

void LingShouMgr::ActiveLcBuild(Thing* t) {
  auto building = as<BuildingThing>(t);
  const int id = BdThing2SearchBdId(t);
  if (!building) return;
  if (waitBornNpc && waitBornNpc->BdId == id) {
    // The building stands in for one that is gone, so the stone moves over to it.
    if (id != t->ID) _SetBuild(waitBornNpc, building);
    return;
  }
  if (!ExistBdNpc(id)) return;
  for (auto& npc : runningLss)
    if (bd2Npc.at(id).Contains(npc->ID)) return;
  // Those that are about must go to rest first. After the switch the new beasts are among the
  // running ones too and would be sent back with them.
  FlyBackRunningLs(true, t->Pos);
  SwitchBornLsStone(building);
}

}  // namespace Tolvaran

#include "practice/beasts/ls_stone_data.inc"
