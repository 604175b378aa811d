/*
 * Keeps the ling of each cell and lets it decay, spread and be drawn in. UpdateLQ() walks over the
 * map a few cells per call, while UpdateAll() goes over the known cells at once; both end in
 * update(), which lets the cell decay, feeds the NPCs on it and raises poorer neighbours, less
 * what absorb() holds back for things and ground. Writers reach a cell through dataOf(), which
 * enters it in keys_ on first use. GridMgr has to know the map's size before Init().
 */
#include "map/ling_map_data.h"

#include "defs/enums/element_kind.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "game/kinds_of_game.h"
#include "map/effect_map_data.h"
#include "map/map.h"
#include "map/running.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/thing.h"

namespace Tolvaran {

class LQData;

// Loaded values are cut to this; decayed() turns steep at the same level.
constexpr float MostLoaded = 2500;

void LingMapData::Init(int, int) {
  m_cLQ.assign(GridMgr::Inst->GridCount, {});
  keys_ = List<int>::make();
}

// The flag makes sure that a key enters keys_ just once, however often the cell is written.
LingMapData::LQData& LingMapData::dataOf(int key) {
  LQData& data = m_cLQ[key];
  if (!std::exchange(data.exists, true)) keys_.Add(key);
  return data;
}

// Ids start at 1. The cells jump to the source's level at once, whatever they held before.
int LingMapData::AddLingSource(const List<int>& keys, float value) {
  m_mapSource[++mid] = keys;
  for (int key : keys) {
    LQData& data = dataOf(key);
    data.Value = data.SValue = value;
    data.issource = true;
  }
  return mid;
}

int LingMapData::addSourceOfThing(int key, float value) {
  const int id = AddLingSource({key}, value);
  dataOf(key).ofThing = true;
  return id;
}

// The cells keep their current Value, which from now on decays like that of others.
void LingMapData::RemoveLingSource(int id) {
  for (int key : m_mapSource.get(id)) {
    LQData& data = dataOf(key);
    data.issource = data.ofThing = false;
    data.SValue = 0;
  }
}

// A source ignores what is added here.
void LingMapData::AddLing(int key, float v) {
  if (LQData& data = dataOf(key); !data.issource) data.Value += v;
}

// The cast turns -1 into a huge number, so a key off the map yields 0.
float LingMapData::GetLing(int key) const { return size_t(key) < m_cLQ.size() ? m_cLQ[key].Value : 0; }

int LingMapData::GetMaxPoint() {
  int best = 0;
  float most = 0;
  for (int key : GetAllLing()) {
    float ling = currentMap()->GetLing(key);
    // As key 0 counts as no cell, best == 0 means that nothing was found yet: the first key is
    // taken whatever it holds. On a tie the earlier one stays.
    if (best && ling <= most) continue;
    best = key;
    most = ling;
  }
  return best;
}

float LingMapData::GetLingAdd(Map* map, int dkey) const {
  return map->Effect->GetEffect(dkey, g_emMapEffectKind::LingAddion, 0, true);
}

// --- The round over all cells: a slice with each step ---

void LingMapData::UpdateLQ(float dt, int Count, bool justdraw) {
  if (inLesson() && fristShow) return;
  m_fUpdateTime += dt;
  int cells = GridMgr::Inst->GridCount;
  for (; Count > 0; --Count) {
    ++curPoint;
    // From -1, the first two calls of a round only count up to 0 and 1. Cell 0 comes at curPoint
    // 2, and the round closes at cells + 2.
    if (curPoint < 2) break;
    if (curPoint == cells + 2) {
      m_fLastUpdateTime = std::exchange(m_fUpdateTime, 0.f);
      ++lingLoop;
      curPoint = -1;
      // Lets the NPCs draw again in the new round.
      served_.clear();
      fristShow = true;
      if (World::Instance->LingView) UpdateRender();
      break;
    }
    if (!justdraw) UpdateLingUnit(curPoint - 2);
  }
}

void LingMapData::UpdateAll(bool justmake, float scale) {
  // Each cell's gathered ling is computed once: it doesn't change during the update, and all cells around ask for it.
  std::vector<float> known(m_cLQ.size(), NAN);
  Map* map = currentMap();
  auto added = [&](int key) {
    float& v = known[key];
    return std::isnan(v) ? v = GetLingAdd(map, key) : v;
  };
  // The count is taken beforehand because update() may add neighbours to keys_; those wait for a
  // later pass.
  for (int i = 0, count = keys_.Count(); i < count; ++i) update(keys_[i], justmake, scale, added);
}

static float decayed(float v) {
  constexpr float Steepness = -0.8239087f;
  // Below 10 the fixed loss of 0.1 is the greater, above it the hundredth: 5 becomes 4.9 and 100
  // becomes 99. From 2500 on the loss grows quickly, so that 5000 falls to about 2796 in one go.
  return std::max(v < 2500 ? std::min(v - 0.1f, 0.99f * v) : v * std::pow(v / 2500, Steepness) * 0.99f, 0.f);
}

// A difference of 20 gives about 15.4, 10 gives 6.25, 2 and 1 both give 0.2, and 0.3 gives
// nothing.
float LingMapData::flowFor(float difference) {
  if (difference >= 15.6f) return difference / 1.3f;
  if (difference >= 2.4f) return difference / 1.6f;
  if (difference >= 1.8f) return std::exp2(5 * difference - 10) / 5;
  return difference >= 0.4f ? 0.2f : 0;
}

void LingMapData::UpdateLingUnit(int dkey, bool justmake, float scale) {
  Map* map = currentMap();
  update(dkey, justmake, scale, [&](int key) { return GetLingAdd(map, key); });
}

// Away from the edge, all neighbourhoods look alike: one list serves them, where a list of each cell would have to come
// from memory.
template <class Visit>
static void eachNeighbour(int key, Visit&& visit) {
  // The model is cell (2, 2). With Size 100 its key is 202; its neighbour 203 stands for 203 +
  // 5050 - 202 = 5051 when key 5050 is asked for.
  const int size = GridMgr::Inst->Size, model = 2 * size + 2, x = key % size, y = key / size;
  bool inside = std::min(x, y) >= 2 && std::max(x, y) < size - 1;
  for (int next : GridMgr::Inst->GetNeighbor(inside ? model : key)) visit(inside ? next + key - model : next);
}

// One cell decays, feeds who is on it, and gives to its neighbours. added(key) is what gathers ling on a cell.
template <class Added>
void LingMapData::update(int dkey, bool justmake, float scale, Added&& added) {
  LQData& data = m_cLQ[dkey];
  if (!data.exists) return;
  // A source decays only while it is above its own level, to which the flow from neighbours may
  // have added.
  if (!data.issource || data.Value > data.SValue) data.Value = decayed(data.Value);
  // People draw from where they are, whether or not any flows in: a new land holds the same everywhere.
  if (!justmake && data.Value > 0) {
    float drawn = absorbByNpcs(currentMap(), dkey, data.Value);
    if (!data.issource) data.Value = std::max(0.f, data.Value - drawn);
  }
  // Gathered ling doesn't count towards the level: 50 with 20 gathered flows out like 30. So a
  // gathering cell fills up higher than those around it.
  float level = data.Value - std::max(added(dkey), 0.f);
  if (level < 1) return;
  eachNeighbour(dkey, [&](int key) {
    LQData& next = dataOf(key);
    float nextLevel = next.Value - added(key);
    // Equal levels go on: nothing flows then, but the things on the neighbour still get their
    // share.
    if (level < nextLevel) return;
    float flow = flowFor(level - nextLevel) * scale;
    Absorbed absorbed;
    if (!justmake) absorbed = absorb(currentMap(), key, next.Value, flow);
    // What flows isn't taken off the giving cell; decay and drawing are what lower it. With a flow
    // of 10, shade 0.3 and 2 taken, the neighbour gains 5. Shade above 1 stops the flow but
    // doesn't reverse it.
    next.Value = std::max(0.f, next.Value + flow * std::max(0.f, 1 - absorbed.shade) - absorbed.taken);
  });
}

// Things take from what lies on their cell, also when it is level with those around, and from what flows past.
LingMapData::Absorbed LingMapData::absorb(Map* map, int key, float value, float flow) {
  Absorbed absorbed;
  const bool calm = m_cLQ[key].calm;
  if (!calm) absorbed = absorbByThings(map, key, value, flow);
  TerrainDef* ground = calm ? nullptr : map->Terrain->GetTerrain(key);
  if (ground && ground->Attenuation > 0) {
    absorbed.shade += ground->Attenuation;
    // absorbByThings() judged by the things alone. Ground that shades must be asked each time, so
    // the cell may not stay calm.
    m_cLQ[key].calm = false;
  }
  return absorbed;
}

LingMapData::Absorbed LingMapData::absorbByThings(Map* map, int key, float& value, float flow) {
  Absorbed absorbed;
  bool calm = true;
  for (auto& held : map->Things->GetThingsAtGrid(key)) {
    Thing* thing = held;
    float attenuation = thing->get_Attenuation();
    calm &= attenuation <= 0 && thing->ThingType != g_emThingType::Building;  // which may change its material
    if (attenuation <= 0) continue;                                           // as for most
    float absorption = thing->get_Absorption(), capacity = thing->get_Accommodate();
    if (absorption <= 0 || capacity <= 0 || !thing->def || !thing->AtG || !thing->IsValid) continue;
    if (!thing->CheckWorkingAfterPutdown() || thing->get_ForbidLing() || thing->IsNoRecoverLing()) continue;
    if (value > 0) {
      // With value 100, LingV 200 and capacity 10, want is 100 - 20 = 80, unless the rate is
      // higher. An absorption of 0.5 then takes 0.5 * 80 * 0.004 = 0.16. Later things find only
      // what is left.
      float want = std::max(value - thing->get_LingV() / capacity, float(thing->get_Rate()));
      float taken = std::min(value, absorption * want * 0.004f);
      thing->AddLing(taken, 0);
      thing->RecordAddLingByLingMap(taken, lingLoop);
      value -= taken;
      absorbed.taken += taken;
    }
    float passing = flow * attenuation * absorption * 0.01f;
    thing->AddLing(passing, 0);
    thing->RecordAddLingByLingMap(passing, lingLoop);
    absorbed.shade += attenuation;
  }
  m_cLQ[key].calm = calm;
  return absorbed;
}

// A calm cell is skipped by absorb() until this is called, so it must follow a change that makes
// something there draw ling.
void LingMapData::somethingCame(int key) {
  if (size_t(key) < m_cLQ.size()) m_cLQ[key].calm = false;
}

// Each draws in once in a round. Disciples draw in more where the element of their gong is strong.
float LingMapData::absorbByNpcs(Map* map, int key, float value) {
  List<Ref<Npc>> people = map->Things->GetNpcByKey(key);
  if (!people) return 0;
  float left = value;
  for (auto& npc : people) {
    auto place = std::lower_bound(served_.begin(), served_.end(), npc->ID);
    if (place != served_.end() && *place == npc->ID) continue;
    // Entered before the checks below, so whoever is turned away isn't asked again this round,
    // even on another cell. Inserting at the found place keeps the list sorted for the search.
    served_.insert(place, npc->ID);
    bool disciple = npc->Rank == g_emNpcRank::Disciple;
    if (!npc->get_IsAbsorbLing() || npc->get_IsDeath() || npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_NOLING))
      continue;
    if (!disciple && !npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_ADDTIONLINGMAX)) continue;
    GongDef* gong = npc->get_Practice() ? npc->get_Practice()->get_Gong() : nullptr;
    if (gong && gong->GongKind == g_emGongKind::God) continue;
    float power = map->GetElementPower(npc->Key, disciple && gong ? gong->ElementKind : g_emElementKind::None);
    // Power 0 gives factor 2, power 2 or more gives 3, and below -2 it is 1.
    float suits = 0.25f * power + 0.5f, factor = suits < 0 ? 1 : 2 * std::min(suits, 1.f) + 1;
    // With 400 left, factor 2 and speed 1 this is 400 * 2 / 40 * 4 = 80; the NPC gets a sixteenth
    // of it, 5, plus a little of its maximum. The next one reckons with 320.
    float drawn = std::max(left * factor / 40, 0.f) * npc->GetProperty("LingAbsorbSpeed") * 4;
    if (drawn < 0) continue;
    left -= drawn;
    npc->DynamicAddLing(drawn * 0.0625f + 0.0002f * npc->get_MaxLing());
  }
  return value - left;
}

void LingMapData::UpdateRender(bool) { mapPicture().UpdateLingTex(); }

// --- Saving ---

Ref<SL_LingData> LingMapData::GetSaveData() {
  auto record = make<SL_LingData>();
  record->Size = GridMgr::Inst->Size;
  record->dataValue = List<int>::make();
  for (int key = 0; key < int(m_cLQ.size()); ++key) {
    const LQData& data = m_cLQ[key];
    record->dataValue.Add(int(data.Value));
    // The current value is saved, but not the source: the thing sets it up again.
    if (data.ofThing) continue;
    if (data.issource) record->Source.Add(key);
    if (data.SValue > 0) record->sourceValue[key] = int(data.SValue);
  }
  return record;
}

void LingMapData::LoadSaveData(SL_LingData* record) {
  Init(0, 0);
  if (!record) return;
  Set<int> sources;
  for (int key : record->Source) sources.Add(key);
  auto put = [&](int key, int value, int source) {
    // Cells without ling stay out of keys_.
    if (value <= 0 || size_t(key) >= size_t(GridMgr::Inst->GridCount)) return;
    LQData& data = dataOf(key);
    data.Value = std::min(float(value), MostLoaded);
    if (!sources.Contains(key)) return;
    data.issource = true;
    data.SValue = float(source);
  };
  // There are two layouts: entries that name their key, with a source level only if they have four
  // numbers or more, or a plain list whose position is the key.
  if (record->Value.empty()) {
    for (int key = 0; key < record->dataValue.Count(); ++key)
      put(key, record->dataValue[key], record->sourceValue.get(key));
  } else {
    for (auto& entry : record->Value)
      if (entry.Count() >= 2) put(entry[0], entry[1], entry.Count() >= 4 ? entry[2] : 0);
  }
}

void LingMapData::AfterLoad() { UpdateLQ(0, 1, true); }

}  // namespace Tolvaran

#include "map/ling_map_data.inc"
