/*
 * Gives scripts access to the running world: real time, random seed, flags, weather, stock counts,
 * areas, and items made on request. Most calls go straight to a shared manager, so the state lives
 * there and not in the helper. World flags and flags on things use the same offset for reading and
 * writing, but world flag writes go through the story manager while reads are direct. Made items
 * take one path: a shared maker builds them, then a local function picks a cell and drops them on
 * the current map.
 */
#include "lua/world_lua_helper.h"

#include <ctime>
#include <random>

#include "core/time/machine.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/game_ult.h"
#include "game/stage/script_stage.h"
#include "lua/lua_mgr.h"
#include "lua/scripting.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "npc/population/race_def.h"
#include "story/events/map_story_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

using namespace Scripting;

namespace {

// Builds a fresh table for either clock: gmtime_r and localtime_r share a signature, so the caller
// picks UTC or local time by passing one of them. Both fill the local tm instead of a shared
// buffer.
Ref<Object> now(std::tm* (*split)(const std::time_t*, std::tm*)) {
  std::time_t seconds = std::chrono::system_clock::to_time_t(Machine::now());
  std::tm time{};
  split(&seconds, &time);
  auto table = LuaMgr::Instance->get_Env()->NewTable();
  // A tm counts years from 1900, and months and days of the year from 0, so these are shifted. For
  // 1 March 2023 it holds 123, 2 and 59, and scripts get 2023, 3 and 60. DayOfWeek is not shifted:
  // 0 is Sunday.
  for (auto [name, value] : {std::pair{"Year", time.tm_year + 1900},
                             {"Month", time.tm_mon + 1},
                             {"Day", time.tm_mday},
                             {"Hour", time.tm_hour},
                             {"Minute", time.tm_min},
                             {"Second", time.tm_sec},
                             {"DayOfWeek", time.tm_wday},
                             {"DayOfYear", time.tm_yday + 1}})
    table->Set(name, value);
  return table;
}

// Null passes straight through, so the drop methods can hand over a maker's result unchecked and
// scripts get null back.
ItemThing* putDown(ItemThing* item) {
  if (!item) return nullptr;
  Map& map = *World::Instance->map;
  AreaBase* selected = ScriptStage::Instance->SelectedArea();
  map.DropItem(item, selected ? selected->RandomGrid() : map.RandomBronGrid(), {.click = true});
  return item;
}

}  // namespace

Ref<Object> WorldLuaHelper::GetUtcNow() const { return now(gmtime_r); }
Ref<Object> WorldLuaHelper::GetNow() const { return now(localtime_r); }
void WorldLuaHelper::SetRandomSeed(int seed) {
  // The remainder keeps a self-chosen seed within nine digits. Any other seed is used unchanged,
  // so a script can ask for the same sequence again.
  World::SetRandomSeed(seed != 0 ? seed : int(Machine::chance()) % 999999999);
}

// Script keys are shifted by FirstFlag, so key 0 is the flag FirstFlag itself. Reader and writer
// must add the same offset, or a written value would not be found again.
int WorldLuaHelper::GetWorldFlag(int key) { return World::Instance->GetFlag(key + FirstFlag); }
void WorldLuaHelper::SetWorldFlag(int key, int v) {
  // The closure holds copies of key and v, so it stays valid whenever the story manager runs it.
  MapStoryMgr::TryRecordWait([key, v] { World::Instance->SetFlag(key + FirstFlag, v); });
}
// Uses the same offset as the world flags, but the value belongs to the thing, so one index can
// hold a different value on each.
int WorldLuaHelper::GetFlag(Thing* thing, int index) {
  return existing(thing, "thing").CheckSpecialFlag(index + FirstFlag);
}
void WorldLuaHelper::SetFlag(Thing* thing, int index, int value) {
  existing(thing, "thing").SetSpecialFlag(index + FirstFlag, value);
}

void WorldLuaHelper::BeginWeather(const Str& name, bool over, int bind, bool now, Npc* caster) {
  World::Instance->Weather->BeginWeather(name, over, bind, now, caster);
}
bool WorldLuaHelper::StopWeather(const Str& name) { return World::Instance->Weather->StopWeather(name); }
bool WorldLuaHelper::CheckWeatherExist(const Str& name) { return World::Instance->Weather->CheckWeatherExist(name); }
int WorldLuaHelper::GetWeatherKind() { return int(World::Instance->Weather->CurWeather); }

// --- Things and areas ---

int WorldLuaHelper::GetBuildingCount(const Str& name) {
  check(name, ThingMgr::s_mapThingDefs.get(int(g_emThingType::Building)));
  return World::Instance->Warehouse->GetBuildingCount(name);
}
int WorldLuaHelper::GetBuildingCountByTag(const Str& tag) {
  return World::Instance->Warehouse->GetBuildingCountByTag(tag);
}
int WorldLuaHelper::GetItemCount(const Str& name) {
  // Items and buildings have separate definition maps, so the name is checked against the one that
  // matches the count.
  check(name, ThingMgr::s_mapThingDefs.get(int(g_emThingType::Item)));
  return World::Instance->Warehouse->GetItemCount(name);
}
int WorldLuaHelper::GetItemCountByLable(const Str& lable) {
  return World::Instance->Warehouse->GetItemLableCount(GameUlt::String2Enum<g_emItemLable>(lable));
}
Str WorldLuaHelper::GetItemName(const Str& itemDefName) {
  ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, itemDefName);
  // An unknown definition gives an empty string instead of an error.
  return def ? def->get_ThingName() : Str();
}
Thing* WorldLuaHelper::GetSelectThing() { return ScriptStage::Instance->SelectedThing(); }

// An area that CheckArea finds for the cell wins outright; distances matter only if there is none.
// They run to an area's Center, so a large area with a close edge can lose to a small one whose
// middle is closer. Ties keep the earlier area, and null means there are no areas of that type.
AreaBase* WorldLuaHelper::GetNearestArea(int key, const Str& typename_) {
  if (AreaBase* around = AreaMgr::Instance->CheckArea(key, typename_)) return around;
  auto away = [from = GridMgr::Inst->Grid2Pos(key)](AreaBase* area) { return distance(area->Center, from); };
  AreaBase* nearest = nullptr;
  for (auto& area : AreaMgr::Instance->GetAreas(typename_))
    if (!nearest || away(area) < away(nearest)) nearest = area;
  return nearest;
}

void WorldLuaHelper::KickoutAnimal(Npc* npc) {
  // The null test must stay first, since the other two read the npc. Anything but an animal of the
  // player's is left untouched.
  if (!npc || !npc->get_IsPlayerThing() || npc->get_Race()->RaceType != g_emNpcRaceType::Animal) return;
  npc->Leave = 3;
  npc->JobEngine->ClearJob();
  npc->SetCamp(g_emFightCamp::Friend, false);
}

ItemThing* WorldLuaHelper::DropFabao(int kind, const Str& oitemname, const Str& osutff, const Str& name,
                                     const Str& desc, float q, int rate, int godcount) {
  return putDown(makeFabao(kind, oitemname, osutff, name, desc, q, rate, godcount));
}

ItemThing* WorldLuaHelper::DropEsotericCustomize(const Str& namePrefix, int nKind, int nEsoericaType, float valueCoe,
                                                 int difficulty, int gongLevel, const Str& valueDesc) {
  return putDown(makeBook(namePrefix, nKind, nEsoericaType, valueCoe, difficulty, gongLevel, valueDesc));
}

}  // namespace Tolvaran

#include "lua/world_lua_helper.inc"
