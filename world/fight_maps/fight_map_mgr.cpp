/*
 * Keeps what is remembered about fight maps and drives a running visit. Flags are stored by place
 * name and go into the save, while secrets, events, recruits and unlocked places gather in MainMap
 * until the sect's world is loaded again and takes them over. Step tells the script about passing
 * time and regularly lets the owners check whether to attack. Events and animals that need the
 * sect's world running wait in two lists, which OnBeginRun works off and empties.
 */
#include "world/fight_maps/fight_map_mgr.h"

#include "core/script/piles.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/difficulty_mgr.h"
#include "game/event_mgr.h"
#include "game/on_fight_map.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/practice_mgr.h"
#include "save/records/sl_game.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_defs.h"
#include "story/mutations/mutation_mgr.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/fight_map_helper.h"
#include "world/outer/places_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

void FightMapMgr::Destroy() {
  // Helper is already null while Destory runs, so nothing called from there can reach it through
  // this manager.
  if (Helper) std::exchange(Helper, nullptr)->Destory();
  Instance = nullptr;
}

void FightMapMgr::OnBeginRun() {
  // The loop walks a copy because a handler may change beginRunEvents while its event is being
  // triggered.
  for (auto& event : beginRunEvents.copy()) EventMgr::Instance->EventTrigger(event->e, nullptr, event->objs);
  beginRunEvents.Clear();
  // An animal whose catcher no longer exists is passed over, and the list is emptied all the same.
  for (auto& caught : waitAddAnimal)
    if (auto catcher = Npc::byId(caught->NpcId))
      HumanoidEvolutionMgr::Instance->AddCatchThinkAnimal(caught->catchAnimal, catcher->Key, catcher->get_map());
  waitAddAnimal.Clear();
  for (auto& npc : ThingMgr::Instance->NpcList.copy())
    if (!npc->HasSpecialFlag(g_emNpcSpecailFlag::MapExploring))
      npc->DropGrabJoiner();  // others do so when they are back
}

void FightMapMgr::Step(float dt) {
  if (!Helper || !isVisiting()) return;
  Helper->tell("Step", {dt});
  // The check waits until more than one second has added up. With dt = 0.25, four steps reach
  // exactly 1 and still return, and the fifth makes 1.25 and runs it. The count then restarts at
  // 0, so the extra 0.25 is not carried over.
  if ((autocheck += dt) <= 1) return;
  AutoAttackCheck();
  autocheck = 0;
}

void FightMapMgr::Save(SL_GAME* data) { data->FightMaps = MapDatas; }

void FightMapMgr::Load(SL_GAME* data) {
  // A save without this record yields an empty dictionary instead of null, so later lookups and
  // insertions have something to work on.
  MapDatas = data->FightMaps ? data->FightMaps : Dict<Str, Ref<FightMapData>>::make();
}

List<Ref<IManagerModule>> FightMapMgr::get_Normal2FightMapLoadDataModules() {
  return {DifficultyMgr::Instance.get(), GameEventMgr::Instance.get(), ZhenMgr::Instance.get(),
          PracticeMgr::Instance.get(),   TradeMgr::Instance.get(),     LingShouMgr::Instance.get(),
          MutationMgr::Instance.get()};
}

// MainMap alone is not enough, because it is still set while the sect's own world is being
// restored.
bool FightMapMgr::isVisiting() { return MainMap && World::Instance && onFightMap(); }

// Reads MainMap without a check, so it may be called only during a journey.
PlaceDef* FightMapMgr::visitedPlace() { return PlacesMgr::Instance->GetPlaceDef(MainMap->FromMap); }

List<Ref<Npc>> FightMapMgr::npcsOf(const List<int>& ids) {
  auto npcs = List<Ref<Npc>>::make();
  for (int id : ids)
    if (auto npc = Npc::byId(id); npc && npc->IsValid) npcs.Add(npc);
  return npcs;
}

bool FightMapMgr::isOnGuardedGround(Npc* npc) {
  auto& areas = *AreaMgr::Instance;
  return areas.roomAt(npc->Key) || std::ranges::any_of(areas.CheckAreas(npc->Key, "MapFlagArea"),
                                                       [](auto& area) { return area->Name == "Vigilance"; });
}

// --- Memory of the maps ---

FightMapData* FightMapMgr::GetFightMapData(const Str& name, bool create) {
  if (!create) return MapDatas.get(name);
  // data refers to the entry itself, so the assignment below also stores the new record in
  // MapDatas.
  auto& data = MapDatas[name];
  if (!data) data = new FightMapData;
  return data;
}

void FightMapMgr::ClearFightMapData(const Str& name) {
  if (name.isNull())
    MapDatas.Clear();
  else
    MapDatas.Remove(name);
}

// Reads without creating, so asking for a flag leaves no empty record in the save. A map without a
// record answers 0.
int FightMapMgr::GetMapFlag(const Str& name, int k) const {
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

void FightMapMgr::AddNorebornItem(ItemThing* item, int param) { NoRebornItem[item->ID] = List<int>{item->Key, param}; }
void FightMapMgr::AddNorebornPlant(PlantThing* plant, int param) {
  NoRebornPlant[plant->ID] = List<int>{plant->Key, param};
}
void FightMapMgr::SetWonderItem(ItemThing* item) { WonderItem = item->ID; }

// --- What happens there for the sect ---

void FightMapMgr::AddSecret(SecretData* data) {
  if (MainMap) MainMap->Secrets.Add(data);
}

void FightMapMgr::AddEvent(int id, float time, EventSaveData* data) {
  if (!MainMap) return;
  auto event = make<MainMapData::AddEventData>();
  event->id = id;
  // The time counts from the homecoming: OnBack2School adds the sect's clock to it, as it does to
  // the Trigger of joiners.
  event->t = time;
  event->data = data;
  MainMap->Events.Add(event);
}

void FightMapMgr::AddJoiners(const Str& race, int count, int level, float time, const List<float>& gifts) {
  if (!MainMap) return;
  auto joiners = make<Map::AddJoinerData>();
  ScriptPiles::addPerson(joiners);
  joiners->Trigger = time;
  joiners->Race = race;
  joiners->Count = count;
  joiners->Level = level;
  joiners->FB = gifts;
  MainMap->joiners.Add(joiners);
}

void FightMapMgr::AddUnlockPlace(const Str& place) {
  if (MainMap) MainMap->Places.Add(place);
}

void FightMapMgr::AddElderFail(int school, int seed) {
  if (MainMap) MainMap->ElderFail[school].Add(seed);
}

// For events raised while the sect's world is still being put together; OnBeginRun triggers them
// in the order in which they were added.
void FightMapMgr::holdBack(g_emEvent event, const List<Value>& objs) {
  auto held = make<BeginRunEvent>();
  held->e = event;
  held->objs = objs;
  beginRunEvents.Add(held);
}

}  // namespace Tolvaran

#include "world/fight_maps/fight_map_mgr.inc"
