/*
 * Holds the table of place definitions and, for the running game, the PlaceData of places that
 * have a location: who owns them and whether they are unlocked. InitConfig has to fill m_mapPlaces
 * first; then either MakeRandomPlaces creates the entries, or Load restores them and AfterLoad
 * adds what is new. UnLockPlace turns a locked place into a found one and tells the sect,
 * challenge and event managers. Owners come from OutspreadMgr and are read again when a region
 * changes hands. SchoolCache gathers those owners for the random choice of a sect.
 */
#include "world/outer/places_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/stand_ins.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/load_defs.h"
#include "game/on_fight_map.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "mods/mod_flag.h"
#include "npc/npc.h"
#include "save/records/sl_game.h"
#include "save/records/sl_place.h"
#include "story/events/map_story_mgr.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/challenge_mgr.h"
#include "things/thing_mgr.h"
#include "world/enums/school_data.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/outspread_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

constexpr const char* Folder = "Settings/World/Places";

Str drawOne(const std::vector<Str>& names) {
  // Relies on the upper bound of RandomRange being exclusive.
  return names.empty() ? Str() : names[World::RandomRange(0, int(names.size()))];
}

float distanceOf(Vec2 a, Vec2 b) { return std::hypot(a.x - b.x, a.y - b.y); }
Vec2 locationOf(PlaceDef* def) {
  return def && def->Location ? Vec2(float(def->Location->X), float(def->Location->Y)) : Vec2();
}

// The villages of each file are numbered.
List<Ref<PlaceDef>>& withNumberedVillages(PlaceDefs* file) {
  // The count restarts at 0 for each file. Of three places without a sect, where only the second
  // lacks a fight map, the first and third get 0 and 1.
  int villages = 0;
  for (auto& def : file->Places)
    if (def->FightMap && def->School < 1) def->VillageID = villages++;
  return file->Places;
}

}  // namespace

Str PlacesMgr::get_Desc() const { return TFMgr::Get("天下数据"); }

void PlacesMgr::InitConfig() {
  if (!needsLoading(m_mapPlaces)) return;
  KLog::Dbg("Load PlaceDef");
  m_PlaceRPGFightMaps = List<Str>::make();
  Dict<Str, Str> parents;
  const auto note = [&](PlaceDef* def, PlaceDef* former) {
    if (former && former->FightMap) def->VillageID = former->VillageID;  // a mod's change founds no other village
    if (!def->RPGFightMap.empty()) {
      m_PlaceRPGFightMaps.Add(def->RPGFightMap);
      m_PlaceRPGFightMaps.Add(modNameIn(def->FromMod));
    }
    for (auto& child : def->Children) parents[child] = def->Name;
    // The parent is found only if its definition was noted earlier, so a parent has to be read
    // before the children it lists.
    if (parents.ContainsKey(def->Name)) def->ParentPlace = parents[def->Name];
  };
  DefsLoader::LoadXmlInheritDefs<PlaceDefs>(Folder, m_mapPlaces, {.list = withNumberedVillages, .each = note});
  KLog::Dbg("Load PlaceDef Count:{0}", m_mapPlaces.Count());
}

void PlacesMgr::Init() {
  Instance = this;
  EventMgr::Instance->RegisterEvent(g_emEvent::OutsRegionOwnerChange, method(this, &PlacesMgr::RecalcPlaceSchool));
  if (auto handbook = AllIllustratedHandMgr::Instance.get())
    for (auto& [name, def] : m_mapPlaces)
      if (def->FromMod.empty()) handbook->AddPlaceDef(GetPlaceDef(name));
  if (LuaMgr::Instance && !m_PlaceRPGFightMaps.empty())
    LuaMgr::Instance->NpcDoLua(nullptr, "GMod.RPG:CreatePlaceRPGFight()", {{"Maps", Value(m_PlaceRPGFightMaps)}});
}

void PlacesMgr::Destroy() {
  // Undoes the registration made in Init, unless the event manager is already gone.
  if (EventMgr::Instance)
    EventMgr::Instance->RemoveEvent(g_emEvent::OutsRegionOwnerChange, method(this, &PlacesMgr::RecalcPlaceSchool));
  Instance = nullptr;
}

void PlacesMgr::Save(SL_GAME* data) {
  auto saved = make<SaveLoad::SL_PlACE>();
  saved->Founded = Places;
  saved->MapExplors = MapExplors;
  saved->NewPlaces = _NewPlaces;
  // A located place without an entry was taken out during play. Recording its name keeps AfterLoad
  // from adding it again as new. AddPlaceData makes no entry for places without a location, so
  // those don't count as removed.
  for (auto& [name, def] : m_mapPlaces)
    if (!Places.ContainsKey(name) && !removed_.Contains(name) && GetPlaceDef(name)->Location) removed_.Add(name);
  saved->Removed = removed_.copy();
  data->Place = saved;
}

void PlacesMgr::Load(SL_GAME* data) {
  // Without this section nothing is restored, and AfterLoad creates the entries that Places lacks.
  if (!data->Place) return;
  if (data->Place->Founded) Places = data->Place->Founded;
  if (data->Place->MapExplors) MapExplors = data->Place->MapExplors;
  // SchoolCache is not saved itself, so it is rebuilt from the owners of the restored places.
  for (auto& [name, place] : Places) own(place->School);
  _NewPlaces.Clear();
  _NewPlaces.AddRange(data->Place->NewPlaces);
  if (data->Place->Removed) removed_ = data->Place->Removed.copy();
}

void PlacesMgr::AfterLoad(SL_GAME*) {
  for (auto& [name, def] : m_mapPlaces)
    if (!Places.ContainsKey(name) && !removed_.Contains(name)) AddPlaceData(GetPlaceDef(name));  // a mod's new one
  // Runs after the loop above, so that places new to this save already have their entries. A trip
  // stores only the NPC's id, hence the lookup.
  for (auto& trip : MapExplors)
    if (trip->Stage == MapExploreData::There) AddNpcStay(trip->Place, Npc::byId(trip->NpcID));
  // The saved owners give way to what OutspreadMgr reports now.
  RecalcPlaceSchool(nullptr, {});
}

// --- Places ---

PlaceDef* PlacesMgr::GetPlaceDef(const Str& name) {
  return name.empty() ? nullptr : defOr(StandIn::Place, name, m_mapPlaces);
}

// An empty name counts as not locked, but a name without an entry counts as locked, so
// CheckChildAllUnlock fails on a child that has no PlaceData.
bool PlacesMgr::IsLocked(const Str& name) const {
  if (name.empty()) return false;
  PlaceData* place = GetPlaceData(name);
  return !place || !place->UnLock;
}

void PlacesMgr::own(int school) {
  if (school >= 1 && !SchoolCache.Contains(school)) SchoolCache.Add(school);
}

// Replaces any entry already under that name with a fresh one, losing its forecast and visitors.
// Callers that must keep the state check Places first.
PlaceData* PlacesMgr::AddPlaceData(PlaceDef* def) {
  if (!def || !def->Location) return nullptr;
  auto place = make<PlaceData>();
  place->School = OutspreadMgr::GetPlaceSchool(def->Name);
  place->UnLock = def->UnLocked > 0;
  own(place->School);
  Places[def->Name] = place;
  return place;
}

void PlacesMgr::MakeRandomPlaces() {
  for (auto& [name, def] : m_mapPlaces) AddPlaceData(GetPlaceDef(name));
}

PlaceData* PlacesMgr::UnLockPlace(const Str& name, int school, bool msg) {
  if (name.empty()) return nullptr;
  Ref<PlaceData> place = GetPlaceData(name);
  if (!place && m_mapPlaces.ContainsKey(name)) place = AddPlaceData(GetPlaceDef(name));
  if (!place || place->UnLock) return nullptr;
  // MapStoryMgr, if there is one, receives this as a closure. It captures by value and holds a Ref
  // to the place, so it stays valid even if run after this call has returned.
  auto unlock = [this, place, name, school] {
    const bool away = onFightMap() && World::Instance && FightMapMgr::Instance;
    if (away) FightMapMgr::Instance->AddUnlockPlace(name);
    if (SchoolMgr::Instance) {
      if (!away) SchoolMgr::Instance->AddSchoolData(g_emSchoolData::FoundPlace, 1);  // else it counts at home
      // Comes before the new owner is written below, so it concerns the owner up to now.
      if (place->School > 0) SchoolMgr::Instance->AddSchoolRelation(place->School, 0);
    }
    place->UnLock = true;
    // The default of 0 leaves the present owner in place.
    if (school >= 1) {
      place->School = school;
      own(school);
    }
    auto owner = SchoolGlobleMgr::m_mapSchoools.get(place->School);
    if (owner && owner->ValidPlace == name && ChallengeMgr::Instance)
      ChallengeMgr::Instance->ClearCount(ChallengeMgr::unknownKey(owner));
    // The flag and the owner are set before this event, so that listeners find the place in its
    // new state.
    EventMgr::Instance->EventTrigger(g_emEvent::PlaceUpdate);
    if (!_NewPlaces.Contains(name)) _NewPlaces.Add(name);
  };
  if (MapStoryMgr::Instance)
    MapStoryMgr::Instance->TryRecordWait(unlock);
  else
    unlock();
  if (msg) Stage::Get().ShowMessage(formatText(TFMgr::Get("一个新的地点被发现：{0}"), GetPlaceDef(name)->DisplayName));
  return place;
}

// The first pass takes the places that are open from the start together with their children, the
// second all the rest. Names that come up twice do no harm, because UnLockPlace returns null for a
// place already unlocked.
void PlacesMgr::UnlockAll() {
  for (auto& [name, def] : m_mapPlaces) {
    if (GetPlaceDef(name)->UnLocked <= 0) continue;
    UnLockPlace(name);
    for (auto& child : def->Children) UnLockPlace(child);
  }
  for (auto& [name, def] : m_mapPlaces) UnLockPlace(name);
}

// True as well for a place without children and for an empty name.
bool PlacesMgr::CheckChildAllUnlock(const Str& name) {
  PlaceDef* def = GetPlaceDef(name);
  for (auto& child : def ? def->Children : List<Str>())
    if (IsLocked(child)) return false;
  return true;
}

Str PlacesMgr::GetSchoolPlace(int school) const {
  if (school > 0)
    for (auto& [name, place] : Places)
      if (place->School == school) return name;
  return {};
}

// The exclusion compares names of fight maps, not of places, so it rules out every place that
// shares the excluded map.
Str PlacesMgr::RandomPlaceNpcOut(const Str& exclude) {
  std::vector<Str> names;
  for (auto& [name, place] : Places) {
    PlaceDef* def = GetPlaceDef(name);
    if (def->School <= 0 && def->get_HasClassicFight() && def->FightMap->Name != exclude) names.push_back(name);
  }
  return drawOne(names);
}

// The first that fits, from a random one on.
Str PlacesMgr::drawPlace(const std::function<bool(const Str&, PlaceData*)>& fits) const {
  std::vector<Str> names;
  for (auto& [name, place] : Places)
    if (name != StandIn::Place) names.push_back(name);  // older saves list it
  if (names.empty()) return {};
  // Tries each name at most once, wrapping round at the end: with four names and a start of 2 the
  // order is 2, 3, 0, 1. The draw is not even among those that fit. If only 0 and 1 fit, starts 2,
  // 3 and 0 all give 0, and only start 1 gives 1.
  size_t start = World::RandomRange(0, int(names.size()));
  for (size_t i = 0; i < names.size(); ++i) {
    auto& name = names[(start + i) % names.size()];
    if (fits(name, GetPlaceData(name))) return name;
  }
  return {};
}

Str PlacesMgr::RandomPlaceUnOrLock(int t) {
  return drawPlace(
      [&](auto&, auto place) { return t == 0 || (t == 1 && place->UnLock) || (t == 2 && !place->UnLock); });
}
Str PlacesMgr::RandomPlace(int level) {
  return drawPlace([&](auto& name, auto) { return level < 0 || GetPlaceDef(name)->Level == level; });
}

g_emExploreKind PlacesMgr::RandomPlaceForecast(const Str& name) {
  PlaceData* place = GetPlaceData(name);
  PlaceDef* def = GetPlaceDef(name);
  if (!place || !def || def->Events.empty()) return {};
  g_emExploreKind kind = def->Events[World::RandomRange(0, def->Events.Count())]->Name;
  // A locked place still yields a kind to the caller, but it is not kept as the announced one.
  if (place->UnLock) place->Forecast = kind;
  return kind;
}

int PlacesMgr::RandomPlaceSchool(int rankmin, int rankmax) const {
  std::vector<int> schools;
  // Both rank limits are inclusive. Sects without data are passed over, and 0 means that none was
  // in range.
  for (int id : SchoolCache)
    if (auto school = SchoolGlobleMgr::Instance->GetSchoolData(id))
      if (int(school->Rank) >= rankmin && int(school->Rank) <= rankmax) schools.push_back(id);
  return schools.empty() ? 0 : schools[World::RandomRange(0, int(schools.size()))];
}

// Despite the name, it draws among the children that are still locked; empty if there are none.
Str PlacesMgr::GetRandomUnLockPlace(const Str& name) {
  std::vector<Str> names;
  PlaceDef* def = GetPlaceDef(name);
  for (auto& child : def ? def->Children : List<Str>())
    if (IsLocked(child)) names.push_back(child);
  return drawOne(names);
}

float PlacesMgr::GetDistance(const Str& place) {
  return distanceOf(World::Instance->OurPlace, locationOf(GetPlaceDef(place)));
}
float PlacesMgr::GetDistance(const Str& placeA, const Str& placeB) {
  return distanceOf(locationOf(GetPlaceDef(placeA)), locationOf(GetPlaceDef(placeB)));
}

// Also the handler of OutsRegionOwnerChange, whose arguments it ignores. An owner given to
// UnLockPlace lasts only until this runs.
void PlacesMgr::RecalcPlaceSchool(Thing*, const List<Value>&) {
  for (auto& [name, place] : Places) place->School = OutspreadMgr::GetPlaceSchool(name);
}

}  // namespace Tolvaran

#include "world/outer/places_mgr.inc"
