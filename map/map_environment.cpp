// What a cell is like.
#include "defs/enums/element_kind.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/terrain_def.h"
#include "game/define/game_define.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/effect_map_data.h"
#include "map/enums/map_property.h"
#include "map/ling_map_data.h"
#include "map/map.h"
#include "map/running.h"
#include "map/terrain_data.h"
#include "map/weather_map_data.h"
#include "things/elixir_gas_mgr.h"

namespace Tolvaran {

using EffectKind = g_emMapEffectKind;

constexpr float MostAddedFertility = 0.5f;  // by what rots on a cell

// Null outdoors, and also as long as there is no AreaMgr. The callers then treat the cell as open
// ground.
static AreaRoom* roomAt(int key) { return AreaMgr::Instance ? AreaMgr::Instance->roomAt(key) : nullptr; }
// May be null, and callers then reckon with 0 for temperature and light.
static WeatherMapData* weather() { return World::Instance ? World::Instance->Weather.get() : nullptr; }

// Whoever sets nought wants none of the weather's share either. Any other value may have been reckoned from the one
// before, which that share is in.
void Map::SetMapProperty(g_emMapProperty name, float v) {
  MapProperty[int(name)] = v;
  if (v == 0 && weather()) weather()->forgetShare(name);
}

// A change of the climate never turns warmth into frost.
static float warmed(float t, float change) { return t > 0 && t + change <= 0 ? 0 : t + change; }

float Map::GetGlobleTemperature() {
  // With a base of 5 a change of -8 gives 0, but from -2 it gives -10: only warmth is stopped at
  // the freezing point.
  return weather() ? warmed(weather()->GetBaseTemperature(), GetMapProperty(g_emMapProperty::TempAddV)) : 0;
}

float Map::GetTemperature(int key) {
  // A room keeps its own temperature, so nothing that follows, neither water nor climate, is added
  // for cells inside.
  if (AreaRoom* room = roomAt(key)) return room->get_Temperature();
  float t = Effect->GetEffect(key, EffectKind::Tempture, weather() ? weather()->GetBaseTemperature() : 0);
  TerrainDef* ground = Terrain->GetTerrain(key);
  if (ground && ground->get_IsWater()) {  // late to warm up and to cool down
    float hour = World::Instance->get_DayHour();
    // From after 14 until 23 water is 1.5 warmer than land, from after 5 until 14 as much cooler,
    // and in the night the same.
    if (hour > 14 && hour < 23) t += 1.5f;
    // Cooling stops at 0 if it was above: 1 becomes 0, while -1 becomes -2.5.
    if (hour > 5 && hour <= 14) t = t > 0 ? std::max(t - 1.5f, 0.f) : t - 1.5f;
  }
  // The floor is absolute zero, however much effects and climate take away.
  return std::max(warmed(t, GetMapProperty(g_emMapProperty::TempAddV)), -273.f);
}

float Map::GetLight(int key) {
  float light = weather() ? weather()->GetLight() : 0;
  // Indoors half of the daylight goes in as the starting value. GetSunLight() has a share of its
  // own, 0.6, so the two don't agree inside a room.
  return Effect->GetEffectMax(key, EffectKind::Light, roomAt(key) ? light / 2 : light);
}

float Map::GetSunLight(int key) {
  if (!World) return 1;
  float light = weather() ? weather()->GetLight() : 0;
  return roomAt(key) ? light * 0.6f : light;
}

void Map::AddBeauty(int key, float value) {
  if (value != 0) Effect->AddEffectBase(key, EffectKind::Beauty, value);
}
float Map::GetBaseBeauty(int key) const { return Effect->GetEffectBase(key, EffectKind::Beauty); }

float Map::GetBeauty(int key, bool) {
  // Indoors the room's value holds for all its cells. Outdoors the surroundings count, without
  // cells that lie in rooms.
  if (AreaRoom* room = roomAt(key)) return room->BeautyValue;
  float sum = 0;
  int count = 0;
  GridMgr::Inst->DoAroundKey(key, 6, [&](int, int at) {
    if (!roomAt(at)) {
      sum += GetBaseBeauty(at);
      ++count;
    }
    return true;
  });
  // A sum of 10 over 4 cells gives 2.5. Testing the sum also keeps out a division by zero when no
  // outdoor cell was found, as it is then still 0.
  return Effect->GetEffect(key, EffectKind::Beauty, sum == 0 ? 0 : sum / count);
}

// --- Elements: none, the five, chaos ---

using Elements = std::array<float, 7>;

static Elements elementsAt(Map* map, int key) {
  // Slot 0, for no element, stays zero throughout.
  Elements e{};
  for (int i = 1; i <= 5; ++i)
    e[i] = map->Effect->GetEffect(key, EffectKind(i + 6), 0) +
           map->GetMapProperty(g_emMapProperty(int(g_emMapProperty::JinAddP) + i - 1));
  // The strength that all five elements reach counts as chaos.
  float common = *std::min_element(e.begin() + 1, e.begin() + 6);
  // Strengths of 3, 5, 3, 4 and 6 have 3 in common, which leaves 0, 2, 0, 1 and 3, and 3 go to
  // chaos.
  for (int i = 1; i <= 5; ++i) e[i] -= common;
  e[6] = common + map->Effect->GetEffect(key, EffectKind::Chaos, 0);
  return e;
}

// Chaos counts for each of the five as well as for itself, so the shares may add up to more than
// 1. The example above has a total of 9 and gives 3/9, 5/9, 3/9, 4/9 and 6/9, with 3/9 for chaos.
static Elements shares(const Elements& e) {
  float total = 0;
  for (float power : e) total += power;
  Elements share{};
  // Without any element all shares are zero, which GetElementPower() turns into a power of 0.
  if (total == 0) return share;
  for (int i = 1; i <= 5; ++i) share[i] = (e[i] + e[6]) / total;
  share[6] = e[6] / total;
  return share;
}

// Replaces whatever the list held with the seven values, so callers can use one list again and
// again.
static void fill(List<float>& rs, const Elements& e) { rs.items().assign(e.begin(), e.end()); }

void Map::GetElement(int key, InOut<List<float>> rs) { fill(rs, elementsAt(this, key)); }
List<float> Map::GetElement(int key) {
  List<float> rs;
  GetElement(key, rs);
  return rs;
}
void Map::GetElementProportion(int key, InOut<List<float>> rs) { fill(rs, shares(elementsAt(this, key))); }
List<float> Map::GetElementProportion(int key) {
  List<float> rs;
  GetElementProportion(key, rs);
  return rs;
}

float Map::GetElementPower(int key, g_emElementKind kind) {
  if (kind == g_emElementKind::None) return 1;
  Elements share = shares(elementsAt(this, key));
  // Divided by this once more, because the shares overlap. In the example they add up to 24/9.
  float sum = 0;
  for (float part : share) sum += part;
  if (sum == 0) return 0;
  if (kind == g_emElementKind::Chaos) return share[6] / sum;
  // Water bears wood, and metal cuts it: the one before helps, the one that overcomes hinders.
  float bearer = share[int(GameDefine::get_ReverseElementBornMap().get(kind))];
  float overcomer = share[int(GameDefine::get_ReverseElementContraryMap().get(kind))];
  // The result can be negative when the overcomer is strong. With a share of 5/9, a bearer of 3/9
  // and an overcomer of 4/9 it is (3 + 5 + 6 - 8) / 24, or 0.25.
  return (share[6] + share[int(kind)] + 2 * bearer - 2 * overcomer) / sum;
}

// startv goes into the sum but not into the count, so 3 spread over 4 cells raises the average by
// 0.75.
float Map::GetAvgElementPower(int key, g_emElementKind element, int r, float startv) {
  int count = 0;
  GridMgr::Inst->DoAroundKey(key, r, [&](int, int at) {
    startv += GetElementPower(at, element);
    ++count;
    return true;
  });
  return startv / count;
}

// --- Fertility and ling ---

float Map::GetFertility(int key) {
  TerrainDef* ground = Terrain->GetTerrain(key);
  float fertility = Effect->GetEffect(key, EffectKind::Fertility, ground ? ground->Fertility : 0);
  // The map's property is a fraction on top: 0.2 makes a fertility of 1 into 1.2. A property below
  // -1 can't push it under zero.
  return std::max(fertility * (1 + GetMapProperty(g_emMapProperty::FertilityAddP)), 0.f);
}

void Map::AddFertilityAddtion(int key, float f) {
  // The true makes an invalid key count as dark, so it is turned away before any cell is read.
  // Barren ground gains nothing either.
  if (IsInDark(key, true) || GetFertility(key) == 0) return;
  MapEffectData* data = Effect->GetEffectData(key, EffectKind::Fertility);
  float had = data ? data->addv : 0;
  if (had >= MostAddedFertility) return;
  // Cut to what is left under the limit: a cell that has had 0.4 takes only 0.1 of 0.3. The cut
  // amount is also what FertilityAddtion records below.
  f = std::min(f, MostAddedFertility - had);
  Effect->AddEffect(key, EffectKind::Fertility, f);
  FertilityAddtion[key] += f;
}

float Map::GetLing(int key) {
  float ling = Effect->GetEffect(key, EffectKind::Ling, Ling->GetLing(key));
  ling += GetMapProperty(g_emMapProperty::LingAddtionAddV);
  if (ElixirGasMgr::Instance) ling += ElixirGasMgr::Instance->get_LingAddition();
  // The map's property may be negative, but a cell never has less than none.
  return std::max(0.f, ling);
}

// --- Meeting places, animals that may return ---

void Map::RemoveHotFreePoint(int key) {
  // A point may be listed more than once, and all its entries go.
  HotFreePoints.RemoveAll([=](int point) { return point == key; });
}
int Map::GetRandomHotPoint() {
  // 0 stands for no meeting place, so callers must test for it.
  return HotFreePoints.empty() ? 0 : HotFreePoints[World::RandomRange(0, HotFreePoints.Count())];
}

void Map::AddAnimalCall(const Str& name, int key) {
  auto animal = make<MapAnimalHideData>();
  animal->time = World::Instance->get_TolSecond();
  animal->name = name;
  animal->key = key;
  AnimalData.Add(animal);
}

}  // namespace Tolvaran
