// Who comes back by itself, and who was announced.
#include "core/script/piles.h"
#include "defs/enums/fight_camp.h"
#include "game/on_fight_map.h"
#include "map/enums/path_end_mode.h"
#include "map/enums/season.h"
#include "map/map.h"
#include "map/running.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/fight_map_mgr.h"

namespace Tolvaran {

// Brings animals back from AnimalData and files announced groups in DelayJoiners. A returning
// animal needs a cell near the map's side from which its old place can be reached, and its record
// goes only once such a cell is found. Both kinds of announced groups pass through expect, which
// builds and files the common record; the callers then fill in what differs. No people are created
// for them here.
class AddJoinerData;

// Animals that went away for the winter, the last one first. Those of a mod wait until it is back.
void Map::bringBackAnimal() {
  constexpr float Away = 8400;  // game seconds, at least
  if (!World::RandomRate(0.001f) || World::Instance->Weather->GetSeason() == g_emSeason::Winter) return;
  Ref<MapAnimalHideData> animal;
  // There is no break, so the last entry with a known race wins, and only its time is tested
  // below.
  for (auto& away : AnimalData)
    if (NpcMgr::m_mapRaceDefs.ContainsKey(away->name)) animal = away;
  if (!animal || World::Instance->get_TolSecond() - animal->time <= Away) return;
  int side = GetRandomSideKey(g_emThingDir(World::RandomRange(1, 5)));
  GridMgr::Inst->DoAroundKey(side, 5, [&](int, int key) {
    // True goes on to the next cell, false ends the search. If no cell has a way, the record stays
    // for a later call.
    if (!CheckPath(key, animal->key, g_emPathEndMode::OnPos, {.seen = false})) return true;
    Npc* npc = ThingMgr::Instance->AddNpc(animal->name, key, this, g_emFightCamp::Enemy);
    if (npc) npc->BornGrid = animal->key;
    AnimalData.Remove(animal);
    return false;
  });
}

static Map::AddJoinerData* expect(Map& map, const Str& race, int count, int level, float delay) {
  auto joiners = make<Map::AddJoinerData>();
  ScriptPiles::addPerson(joiners);
  // An absolute time: at second 1000 with a delay of 60, Trigger is 1060.
  joiners->Trigger = World::Instance->get_TolSecond() + delay;
  joiners->Race = race;
  joiners->Count = count;
  joiners->Level = level;
  map.DelayJoiners.Add(joiners);
  return joiners;
}

void Map::AddDelayJoiner(const Str& race, int count, int level, float delay, const List<float>& fb) {
  if (onFightMap()) return FightMapMgr::Instance->AddJoiners(race, count, level, delay, fb);
  expect(*this, race, count, level, delay)->FB = fb;
}

void Map::AddDelayEnemy(const Str& race, int count, int level, float delay, g_emNpcRichLable rich, float atktime,
                        int school) {
  auto enemies = expect(*this, race, count, level, delay);
  enemies->Enemy = true;
  enemies->Rich = rich;
  enemies->AtkTime = atktime;
  enemies->School = school;
}

}  // namespace Tolvaran
