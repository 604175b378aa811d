/*
 * Remembers what has happened on fight maps and gathers what a journey brings back, with the map's
 * Lua script calling in through FightMapHelper. Script flags pass from the helper to MapDatas
 * under the map's name, and that dictionary is all that Save and Load carry. Results of a journey
 * are appended to the static MainMap, which is null when nobody is away: AddEvent and AddElderFail
 * need it to be there, while AddUnlockPlace and CatchAnimal do nothing without it.
 */
#include "world/outer/fight_map_mgr.h"

#include "core/log/log.h"
#include "defs/enums/npc_base_property_type.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "save/records/sl_game.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"

namespace Tolvaran {

// --- The script ---

void FightMapHelper::Init(const Str& name, const Str& clasname) {
  // A missing module or a result that is not a table turns into null step by step, so both cases
  // end in the one logged error below, with MapName unset and no table bound.
  auto module = LuaMgr::Instance->GetModule("_FightMap");
  Ref<GLuaTable> classes = module ? new GLuaTable(module) : nullptr;
  Value made = classes ? classes->CallFunction("NewFightMapClass", clasname) : Value();
  auto table = as<LuaTable>(made.toObject());
  if (!table) return KLog::Err("{0} Error", clasname);
  MapName = name;
  GLuaTable::Init(table);
  Set("helper", Value(this));
}

int FightMapHelper::GetFlag(int key) const { return FightMapMgr::Instance->GetMapFlag(MapName, key); }
void FightMapHelper::SetFlag(int key, int value) { FightMapMgr::Instance->SetMapFlag(MapName, key, value); }
bool FightMapHelper::IsSubmission() const { return FightMapMgr::Instance->IsSubmission; }
void FightMapHelper::BeginSchoolAttack(Npc* npc, bool warning) {
  FightMapMgr::Instance->BeginSchoolAttack(npc, warning);
}
void FightMapHelper::SetWonderItem(ItemThing* item) { FightMapMgr::Instance->SetWonderItem(item); }

// --- The manager ---

void FightMapMgr::OnBeginRun() {
  // The loop walks a copy, so a handler may add to the list while events are being triggered; the
  // Clear below then empties the list, late additions included.
  for (auto& event : beginRunEvents.copy()) EventMgr::Instance->EventTrigger(event->e, nullptr, event->objs);
  beginRunEvents.Clear();
  if (!waitAddAnimal.empty()) LATER("animals caught on a journey");
  waitAddAnimal.Clear();
}

void FightMapMgr::Step(float dt) {
  if (Helper && World::Instance->GameMode == g_emGameMode::Fight) Helper->CallFunctionNoRs("Step", dt);
}

void FightMapMgr::Save(SL_GAME* data) { data->FightMaps = MapDatas; }

void FightMapMgr::Load(SL_GAME* data) {
  // A save without fight maps gets a new empty dictionary, so nothing from the previous game stays
  // behind.
  MapDatas = data->FightMaps ? data->FightMaps : Dict<Str, Ref<FightMapData>>::make();
}

Task<> FightMapMgr::_SetupMap(bool) {
  LATER("journeys into the map of a fight");
  co_return;
}

FightMapData* FightMapMgr::GetFightMapData(const Str& name, bool create) {
  if (!create) return MapDatas.get(name);
  // Indexing adds an empty entry for a new name, and the reference lets the next line fill that
  // entry in place.
  auto& data = MapDatas[name];
  if (!data) data = new FightMapData;
  return data;
}

void FightMapMgr::ClearFightMapData(const Str& name) {
  // Only a null name wipes everything. An empty but non-null name is treated as an ordinary key.
  if (name.isNull())
    MapDatas.Clear();
  else
    MapDatas.Remove(name);
}

int FightMapMgr::GetMapFlag(const Str& name, int k) const {
  // Reading a flag never creates a record, unlike SetMapFlag; a map without one answers 0.
  FightMapData* data = MapDatas.get(name);
  return data ? data->Flags.get(k) : 0;
}

void FightMapMgr::AddDynamicItem(const Str& place, const Str& def, int key) {
  if (place.empty() || def.empty() || key < 1) return;
  auto item = make<FightMapDynamicItem>();
  item->def = def;
  item->key = key;
  DynamicItems[place].Add(item);
}

void FightMapMgr::noteOnce(Dict<int, List<int>>& notes, Thing* thing, int flag) {
  // Assignment replaces an earlier note for the same ID. A thing with ID 7 on cell 120 and flag 1
  // is stored as 7 -> {120, 1}.
  notes[thing->ID] = List<int>{thing->Key, flag};
}
void FightMapMgr::AddNorebornItem(ItemThing* item, int param) { noteOnce(NoRebornItem, item, param); }
void FightMapMgr::AddNorebornPlant(PlantThing* plant, int param) { noteOnce(NoRebornPlant, plant, param); }
void FightMapMgr::SetWonderItem(ItemThing* item) { WonderItem = item->ID; }

void FightMapMgr::AddEvent(int id, float time, EventSaveData* data) {
  auto event = make<MainMapData::AddEventData>();
  event->id = id;
  event->t = time;
  event->data = data;
  MainMap->Events.Add(event);
}

void FightMapMgr::AddUnlockPlace(const Str& place) {
  if (MainMap) MainMap->Places.Add(place);
}
void FightMapMgr::AddElderFail(int school, int seed) { MainMap->ElderFail[school].Add(seed); }

bool FightMapMgr::CanCallLc() const {
  // The call is open only during a journey, while calllc is still 0 and the current change pack
  // carries lcData.
  auto pack = GameWatch::Instance()->ChangePack;
  return MainMap && MainMap->calllc == 0 && pack && pack->lcData;
}

// It is handed to whoever caught it when they are home again.
void FightMapMgr::CatchAnimal(Npc* animal, Npc* catcher) {
  // The flag holds the index of the secret plus one, so 0 means the animal belongs to no secret
  // and is ignored. A flag of 3 is stored below as FromSecretIdx 2.
  int secret = animal->CheckSpecialFlag(g_emNpcSpecailFlag::FightMapAnimalFromSecretIdx);
  if (!MainMap || !animal->get_ThinkableAnimal() || secret < 1) return;
  auto caught = make<CatchAnimalInfo>();
  caught->seed = animal->Seed;
  caught->sex = animal->get_Sex();
  caught->race = animal->RaceDefName;
  caught->thinks = animal->A2H->thinkFrags;
  using enum g_emNpcBasePropertyType;
  // The values are stored by position alone, so whoever reads fiveBase must use this same order.
  for (auto value : {Perception, Physique, Charisma, Intelligence, Luck})
    caught->fiveBase.Add(animal->PropertyMgr->BaseData->GetValue(value));
  auto entry = make<MainMapData::FightRemoveAnimal>();
  // An animal that was killed has no catcher and is entered with NpcId 0.
  entry->NpcId = catcher ? catcher->ID : 0;
  entry->FromSecretIdx = secret - 1;
  entry->catchAnimal = caught;
  MainMap->CatchAnimals.Add(entry);
  // This comes last, after everything the record needs has been read from the animal.
  animal->PickUp();
}

}  // namespace Tolvaran

#include "world/outer/fight_map_mgr.inc"
