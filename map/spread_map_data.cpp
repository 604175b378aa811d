/*
 * Keeps the fires of the map as a table of records by cell and lets them grow, jump to neighbours
 * and go out. Changes of power during play go through SetSpread, which keeps the counts, the heat
 * and light sources, the walking cost and the event in line. Step visits a limited number of cells
 * at a time, and visit decides what becomes of a fire. Records without power stay in the table
 * until Step comes by and removes them. After a load, LoadSaveData restores records and counts,
 * and AfterLoad then adds their effects to the map.
 */
#include "map/spread_map_data.h"

#include "defs/enums/map_effect_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/kinds_of_game.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/effect_map_data.h"
#include "map/enums/map_property.h"
#include "map/enums/spread_kind.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "save/records/sl_spread.h"
#include "story/messages/message_ids.h"
#include "things/player_news.h"
#include "things/thing.h"

namespace Tolvaran {

constexpr int MostPower = 3, WalkCost = 50, VisitsInStep = 100;
constexpr int ManyFires = 60;  // these call a fire rain

SpreadMapData::SpreadMapData() { FalseFire = isAdventure(GameWatch::Instance()->Mode); }
void SpreadMapData::Init(int, int) {}
void SpreadMapData::Destroy() { GDMData.Clear(); }

int SpreadMapData::GetSpreadPower(int key, g_emSpreadKind k) const {
  SpreadData* data = GDMData.get(key);
  // Kinds count from 1 and P from 0, so fire is P[0].
  return data ? data->P[int(k) - 1] : 0;
}
bool SpreadMapData::IsDataEmpty(SpreadData* data) const {
  return std::all_of(data->P.begin(), data->P.end(), [](int power) { return power <= 0; });
}

std::vector<std::pair<int, int>> SpreadMapData::fires() const {
  std::vector<std::pair<int, int>> all;
  for (auto& [key, data] : GDMData)
    if (data->P[0] > 0) all.emplace_back(key, data->P[0]);
  return all;
}

// Of the cells around a fire
void SpreadMapData::heat(int key, SpreadData& data, bool burns) {
  // LSouce tells whether the cell is heated already. A fire going from 1 to 2 therefore adds
  // neither a second walking cost nor second sources.
  if (burns == bool(data.LSouce)) return;
  Map* map = currentMap();
  map->AddNodeWalkCost(key, burns ? WalkCost : -WalkCost);
  if (burns) {
    data.TSouce = map->Effect->AddEffectSource(key, g_emMapEffectKind::Tempture, 100, 0.2f, 0, 1);
    data.LSouce = map->Effect->AddEffectSource(key, g_emMapEffectKind::Light, 110, 0.3f, 0, 2);
  } else {
    // The exchange empties the field, so that a new fire here can make its sources again.
    map->Effect->RemoveEffectSource(std::exchange(data.TSouce, nullptr));
    map->Effect->RemoveEffectSource(std::exchange(data.LSouce, nullptr));
  }
}

void SpreadMapData::SetSpread(int key, g_emSpreadKind kind, int power) {
  Ref<SpreadData> data = GDMData.get(key);
  if (!data) {
    // Putting out what never burned leaves no record and triggers no event.
    if (power == 0) return;
    data = GDMData[key] = new SpreadData;
  }
  Map* map = currentMap();
  int before = std::exchange(data->P[int(kind) - 1], power);
  int& count = SpreadCount[int(kind) - 1];
  bool burns = power >= 1;
  heat(key, *data, burns);
  // Only the step from no power to some counts as a new fire; growing from 1 to 3 does not.
  if (burns && before <= 0) {
    ++count;
    bool fire = kind == g_emSpreadKind::Fire && !FalseFire;
    // The count includes this fire, so the 60th calls the rain, and so does each new one beyond
    // it.
    if (fire && count >= ManyFires && map->GetMapProperty(g_emMapProperty::CloseFireRain) <= 0)
      World::Instance->Weather->BeginWeather("FireRain");
  } else if (!burns && before > 0) {
    count = std::max(count - 1, 0);
  }
  if (count == 0 && before > 0) PlayerNews::endMessage(MessageId::Fire);
  // Triggered even if the power is the same as before.
  EventMgr::Instance->EventTrigger(g_emEvent::SpreadChange, nullptr, {kind, key, power});
}

static bool canBurnNow(Thing* thing) { return !thing->get_IsHide() && !thing->get_IsDeath(); }

bool SpreadMapData::CheckFlammability(int key, bool checkrate) {
  if (GetSpreadPower(key, g_emSpreadKind::Fire) > 0) return false;
  for (auto& held : currentMap()->Things->GetThingsAtGrid(key)) {
    Thing* thing = held;
    float flammability = canBurnNow(thing) ? thing->get_Flammability() : 0;
    // Each thing rolls for itself, so a cell with more things that burn catches fire more easily.
    if (flammability <= 0 || (checkrate && !World::RandomRate(flammability))) continue;
    if (thing->CheckWorkingAfterPutdown()) return true;
  }
  return false;
}

static bool isFlammable(ThingDef* def) { return def && def->Flammability && def->Flammability->Flammability > 0; }

void SpreadMapData::AddFireAtKey(int key, int power, bool checkrate) {
  // Without checkrate the cell is lit even if nothing on it can burn.
  if (!checkrate || CheckFlammability(key, true)) SetSpread(key, g_emSpreadKind::Fire, power);
  Thing* building = currentMap()->Things->GetThingAtGrid(key, g_emThingType::Building);
  // A building burns on all its cells at once, without a roll, and even where the roll for the
  // cell failed.
  if (!building || !building->CheckWorkingAfterPutdown() || !(isFlammable(building->def) || FalseFire)) return;
  for (int cell : building->GetObstacleKeys()) SetSpread(cell, g_emSpreadKind::Fire, power);
}

bool SpreadMapData::hasFuel(int key) const {
  for (auto& thing : currentMap()->Things->GetThingsAtGrid(key))
    if (canBurnNow(thing) && isFlammable(thing->def) && thing->CheckWorkingAfterPutdown()) return true;
  return false;
}

// Seconds between two visits: heat makes fires quick. A rule of the world can let them shrink instead of grow.
float SpreadMapData::interval(Out<int> growth) const {
  float intensity = currentMap()->GetMapProperty(g_emMapProperty::IntensityOfFire);
  growth = intensity < 0 ? -1 : 1;
  // Intensity 0 counts like 1 and gives 4 seconds; 2 and -2 both give 8, but -2 makes fires
  // shrink.
  float seconds = intensity == 0 ? 4 : std::abs(4 * intensity);
  // At 20 degrees the factor is 1. At 40 degrees 4 seconds become 3.3 for a growing fire and 4.8
  // for a shrinking one.
  return seconds * std::pow(1.2f, (currentMap()->GetGlobleTemperature() / -20 + 1) * growth);
}

void SpreadMapData::visit(int key, SpreadData* data) {
  float now = World::Instance->get_TolSecond();
  int power = data->P[0];
  if (power <= 0 || now < data->NextUpdate) return;
  int growth;
  float wait = interval(growth);
  if (AreaRoom* room = AreaMgr::Instance ? AreaMgr::Instance->roomAt(key) : nullptr) {
    // A room goes by its own temperature, 5 seconds at 20 degrees, and its fires grow whatever the
    // rule of the world.
    wait = 4 + std::pow(1.2f, room->get_Temperature() / -20 + 1);
    growth = 1;
  }
  // Read before NextUpdate is set. The first visit only starts the clock, so a new fire keeps its
  // power for one interval.
  bool isNew = data->NextUpdate == 0, teaching = inLesson();
  data->NextUpdate = now + wait;
  if (isNew) return;
  if (!FalseFire && !hasFuel(key)) {
    // In a lesson a fire without fuel neither goes out nor grows.
    if (!teaching) SetSpread(key, g_emSpreadKind::Fire, 0);
    return;
  }
  // Tests the power from before this visit: a fire lit with 1 grows to 2, then to 3, and jumps on
  // the visit after that.
  if (power == MostPower && !teaching && !FalseFire) {
    for (int next : GridMgr::Inst->GetNeighbor(key))
      if (CheckFlammability(next, true)) SetSpread(next, g_emSpreadKind::Fire, 1);
  }
  // With a growth of -1 a fire of 1 comes to 0 and is out.
  SetSpread(key, g_emSpreadKind::Fire, FalseFire ? MostPower : std::clamp(power + growth, 0, MostPower));
}

void SpreadMapData::Step(float) {
  if (GDMData.empty() || (GameMain::Instance && GameMain::Instance->DebugMode)) return;
  if (DoKeyIndex >= DoKeyList.Count()) {
    // Goes by a list of keys because visits add cells to the table and the loop removes some. New
    // fires wait for the next round; 250 fires take three steps.
    DoKeyList = GDMData.Keys();
    DoKeyIndex = 0;
  }
  int end = std::min(DoKeyIndex + VisitsInStep, DoKeyList.Count());
  for (; DoKeyIndex < end; ++DoKeyIndex) {
    int key = DoKeyList[DoKeyIndex];
    Ref<SpreadData> data = GDMData.get(key);
    // The cell may have lost its record since the keys were listed.
    if (!data) continue;
    visit(key, data);
    if (IsDataEmpty(data)) GDMData.Remove(key);
  }
}

void SpreadMapData::GetSaveData(SL_Map* data) {
  data->Spread = new SL_Spread;
  data->Spread->Datas = GDMData;
}

void SpreadMapData::LoadSaveData(SL_Map* data) {
  if (!data || !data->Spread || !data->Spread->Datas) return;
  GDMData = data->Spread->Datas;
  // Adds to the counts, so they must be 0 before a load.
  for (auto& [key, fire] : GDMData)
    for (int i = 0; i < SpreadCount.Count(); ++i) SpreadCount[i] += fire->P[i] > 0;
}

void SpreadMapData::AfterLoad() {
  // The sources are not saved. Calling heat directly makes them anew without counting the fires
  // again or triggering events.
  for (auto& [key, fire] : GDMData)
    if (fire->P[0] > 0) heat(key, *fire, true);
}

}  // namespace Tolvaran

#include "map/spread_map_data.inc"
