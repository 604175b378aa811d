/*
 * Keeps what changes each cell, by kind, and works out the resulting value on demand. Adding a
 * source walks the rings around it with spread and lists it on the cells it reaches; removing it
 * repeats that walk. Reads add up a cell's sources or pick the strongest, and cache that figure
 * until a source comes or goes or the rooms change. Additions and percentages stay outside the
 * cache, so changing them need not clear it.
 */
#include "map/effect_map_data.h"

#include "game/on_fight_map.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/running.h"

namespace Tolvaran {

constexpr int MostRings = 50;
constexpr float GrowthTime = 3000;  // game seconds until a source has its full strength

// Whether an effect stops at the walls of a room.
static bool staysInRoom(g_emMapEffectKind kind) {
  using enum g_emMapEffectKind;
  return kind == Light || kind == Tempture || kind == Fertility || kind == Beauty || kind == MoveLock;
}

// Before AreaMgr exists every cell gives null, so cell and source count as being in the same room.
static AreaRoom* roomAt(int key) { return AreaMgr::Instance ? AreaMgr::Instance->roomAt(key) : nullptr; }

float MapEffectSourceData::GetValue(int tkey) const {
  int distance2 = GridMgr::Inst->sqrDistance(key, tkey);
  if (distance2 > r * r) return 0;
  if (distance2 < failr * failr) return value;
  // With value 10, failing 0.5 and failr 1, a cell 3 away gets 10 * 0.5^2 = 2.5; at distance 1 the
  // exponent is 0 and the full 10 remains.
  return value * std::pow(failing, std::sqrt(float(distance2)) - failr);
}

EffectMapData::EffectMapData() {
  for (auto& cells : data_) cells.resize(GridMgr::Inst->GridCount);
}

MapEffectData& EffectMapData::dataOf(int key, g_emMapEffectKind kind) {
  // Creates the record on first use, so only writers come through here; readers use GetEffectData
  // and create nothing.
  auto& data = data_[int(kind)].at(key);
  if (!data) data = new MapEffectData;
  return *data;
}

MapEffectData* EffectMapData::GetEffectData(int key, g_emMapEffectKind kind) const {
  auto& cells = data_[int(kind)];
  // A negative key becomes a huge size_t and so gives null too.
  return size_t(key) < cells.size() ? cells[key].get() : nullptr;
}

// Calls reach(key) on all cells that the source comes to, ring by ring, until too little is left of it.
// The answer is the ring at which it ended. The centre counts to the first ring.
template <class F>
int EffectMapData::spread(const MapEffectSourceData& source, F&& reach) {
  int ring = 0, ringEnd = 0;
  float left = 0;
  GridMgr::Inst->DoAroundKey(source.key, MostRings, [&](int i, int key) {
    while (i >= ringEnd) {
      // Ring 1 ends after 9 cells, ring 2 after 25. With value 10, failing 0.5 and failr 1, rings
      // 1 to 4 hold 5, 2.5, 1.25 and 0.625; ring 5 holds 0.3125 and ends the walk, if r has not
      // done so before.
      ++ring;
      ringEnd = (2 * ring + 1) * (2 * ring + 1);
      left = source.value;
      if (ring >= source.failr) left *= std::pow(source.failing, float(ring - source.failr + 1));
    }
    // The centre is exempt from the limit r, so a source with r of 0 still reaches its own cell;
    // abs lets negative sources spread as well.
    if ((i > 0 && ring > source.r) || std::abs(left) < 0.5f) return false;
    reach(key);
    return true;
  });
  return ring;
}

Ref<MapEffectSourceData> EffectMapData::AddEffectSource(int key, g_emMapEffectKind kind, float value, float failing,
                                                        int failr, int maxR, float createtime, bool skipkey) {
  if (value == 0 || maxR < 0 || (onFightMap() && kind != g_emMapEffectKind::Light)) return nullptr;
  auto source = make<MapEffectSourceData>();
  source->key = key;
  source->kind = kind;
  source->value = value;
  source->failing = failing;
  source->failr = failr;
  source->r = maxR;
  bool loading = isLoading(), fight = onFightMap();
  source->realR = spread(*source, [&](int at) {
    // On a fight map the walk only finds realR; no cell lists the source.
    if (fight || (skipkey && at == key)) return;
    MapEffectData& data = dataOf(at, kind);
    if (!loading) data.creattime = createtime;
    data.effectsource.Add(source);
    data.forgetSums();
  });
  return source;
}

void EffectMapData::RemoveEffectSource(MapEffectSourceData* source) {
  if (!source) return;
  // Keeps the source alive while the cells let go of it. Its key, value, failing, failr and r must
  // be unchanged since it was added, or the walk misses cells that still list it.
  Ref<MapEffectSourceData> kept = source;
  spread(*source, [&](int at) {
    MapEffectData* data = GetEffectData(at, source->kind);
    if (!data) return;
    data->effectsource.Remove(kept);
    data->forgetSums();
  });
}

void EffectMapData::AddEffect(int key, g_emMapEffectKind kind, float addv, float addp, bool leave, float createtime) {
  MapEffectData& data = dataOf(key, kind);
  // A call with leave undoes an earlier one only if it passes the same amounts.
  data.addv += leave ? -addv : addv;
  data.addp += leave ? -addp : addp;
  if (!isLoading()) data.creattime = createtime;
}

void EffectMapData::AddEffectBase(int key, g_emMapEffectKind kind, float value) {
  if (!onFightMap()) dataOf(key, kind).basevalue += value;
}

float EffectMapData::GetEffectBase(int key, g_emMapEffectKind kind) const {
  MapEffectData* data = GetEffectData(key, kind);
  return data ? data->basevalue : 0;
}

float EffectMapData::sumOfSources(int key, MapEffectData& data, bool checkroom) const {
  refresh(data);
  float& known = checkroom ? data.checkroom_valueadd : data.nocheckroom_valueadd;
  // A sum below 0 reads as not worked out, so it is added up anew on each call.
  if (known >= 0) return known;
  // A null room matches sources that stand in no room either.
  AreaRoom* room = checkroom && !data.effectsource.empty() ? roomAt(key) : nullptr;
  float sum = 0;
  for (auto& source : data.effectsource)
    if (!checkroom || roomAt(source->key) == room) sum += source->GetValue(key);
  return known = sum;
}

float EffectMapData::GetEffect(int key, g_emMapEffectKind kind, float bvalue, bool checktime) const {
  MapEffectData* data = GetEffectData(key, kind);
  if (!data) return bvalue;
  float base = bvalue == 0 ? data->basevalue : bvalue;
  // With bvalue 0, basevalue 2, sources of 3 in all, addp 0.5 and addv 1, this is 1 + (2 + 3) *
  // 1.5 = 8.5.
  float value = data->addv + (base + sumOfSources(key, *data, staysInRoom(kind))) * (data->addp + 1);
  if (checktime) value *= std::clamp((World::Instance->get_TolSecond() - data->creattime) / GrowthTime, 0.f, 1.f);
  return value;
}

float EffectMapData::GetEffectMax(int key, g_emMapEffectKind kind, float bvalue) const {
  MapEffectData* data = GetEffectData(key, kind);
  if (!data) return bvalue;
  float base = bvalue == 0 ? data->basevalue : bvalue;
  refresh(*data);
  // Only the strongest source is cached, since base may differ from call to call. The search
  // starts at 0, so negative sources do not count.
  if (data->maxvalue_basevalue < 0) {
    AreaRoom* room = roomAt(key);
    float most = 0;
    for (auto& source : data->effectsource)
      if (roomAt(source->key) == room) most = std::max(most, source->GetValue(key));
    data->maxvalue_basevalue = most;
  }
  return data->addv + std::max(base, data->maxvalue_basevalue) * (data->addp + 1);
}

int ElementMapData::GetElement(int key) const {
  auto found = m_cFouls.find(key);
  if (found == m_cFouls.end()) return 0;
  // Bit 0 stays clear, so that CheckElement can shift by the kind itself: counts of 1, 0, 0, 2, 0
  // give 2 + 16 = 18.
  int bits = 0;
  for (int i = 0; i < 5; ++i)
    if (found->second[i] >= 1) bits |= 1 << (i + 1);
  return bits;
}

}  // namespace Tolvaran

#include "map/effect_map_data.inc"
