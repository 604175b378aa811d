#include "story/events/event_classes.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/plant_data.h"
#include "defs/thing_def.h"
#include "game/difficulty_mgr.h"
#include "game/game_main.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/enums/npc_title_type.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/sp_npc_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/people/people_ids.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

Map& map() { return *World::Instance->map; }
g_emThingDir anySide() { return g_emThingDir(World::RandomRange(1, 5)); }
Str raceOr(const Str& race) { return race.empty() ? Str("Human") : race; }
int between(float min, float max) { return World::RandomRange(int(min), int(max) + 1); }

template <class T = Str>
T anyOf(const Str& list) {
  auto parts = splitText(list, "|");
  return toValue<T>(parts[World::RandomRange(0, int(parts.size()))]);
}

// What hunts the sect doesn't stay quiet about it.
void nameKiller(Npc* npc) {
  int title = npc->AddTitle(TFMgr::Get("神秘杀手"), 0, g_emNpcTitleType::Normal, 4);
  npc->SetTitle(title);
}

}  // namespace

// --- Enemies ---
void EventAttack::SetEnemyNeedKill(const List<Ref<Npc>>& enemies, const Str& target) {
  if (!enemies || target.empty()) return;
  DifficultyMgr::Instance->SetEnemyNeedKill(target, int(enemies.Count()));
  for (auto& enemy : enemies) enemy->EnemyTarget = target;
}

bool EventAttack::attack(EventData* event, EventSaveData* data, bool sparing, Out<List<Ref<Npc>>> enemies) {
  int power = GameEventMgr::enemyLevel() + int(event->fParam1);
  if (sparing && !GameEventMgr::sectFounded()) power = std::min(power, 1);
  if (data && data->param3 >= 1) power = 1;
  bool came = map().AddEnemyAtSide(enemies, raceOr(event->sParam2), anySide(), power,
                                   parseValue<g_emNpcRichLable>(event->sParam1).value_or(g_emNpcRichLable::Normal), 60,
                                   event->fParam2 > 0 ? event->fParam2 : 100, 0, data ? data->param1 : 0, "E");
  if (came) Stage::Get().ShowMiniHelp("27");
  SetEnemyNeedKill(enemies, event->sParam4);
  return came;
}

bool EventAttack::Enter(EventData* event, EventSaveData* data) {
  List<Ref<Npc>> enemies;
  return attack(event, data, true, enemies);
}

bool EventSpecialAttack::Enter(EventData* event, EventSaveData* data) {
  List<Ref<Npc>> enemies;
  bool came = attack(event, data, false, enemies);
  for (auto& enemy : enemies) nameKiller(enemy);
  return came;
}

bool EventAnimalAttack::Enter(EventData* event, EventSaveData*) {
  auto side = anySide();
  int count = between(event->fParam1, event->fParam2);
  auto come = [&](const Str& race, int pp) {
    map().AddEnemyAtSide(race, side, 0, g_emNpcRichLable::Normal, 60, 300, pp, 0, "E");
  };
  if (event->sParam1.sv().find('|') == std::string_view::npos)
    come(event->sParam1, count);
  else
    for (int i = 0; i < count; ++i) come(anyOf(event->sParam1), 1);
  return true;
}

bool EventYaoShouAttack::Enter(EventData* event, EventSaveData*) {
  int power = int(std::floor(event->fParam2));
  int followers = event->fParam3 > 0 ? int(std::ceil(event->fParam3)) : World::RandomRange(0, 4);
  auto beasts = NpcMgr::Instance->CreateEliteEnemysAtSide(
      event->sParam1, anySide(), &map(), followers, power < 1 ? -1 : power, int(event->fParam1), -1, event->sParam2);
  EventAttack::SetEnemyNeedKill(beasts, event->sParam4);
  return true;
}

bool EventDNAttack::Enter(EventData* event, EventSaveData*) {
  auto killers = List<Ref<Npc>>::make();
  auto& great = *SpNpcMgr::Instance;
  for (int i = 0; i < int(event->fParam1); ++i) {
    great.AddSpNpc()->Title = TFMgr::Get("神秘杀手");
    if (Npc* npc = great.CallSpNpc(int(great.m_SpNpcInfo.Count()) - 1)) killers.Add(npc);
  }
  EventAttack::SetEnemyNeedKill(killers, event->sParam4);
  return true;
}

bool EventMonster::Enter(EventData* event, EventSaveData*) {
  return map().AddGodAnimal(event->sParam1, event->fParam1);
}

// --- Guests ---
bool EventJoin::Enter(EventData* event, EventSaveData*) {
  map().AddJoiner(raceOr(event->sParam1), std::max(1, int(event->fParam1)), World::RandomRange(1, 20), event->ID);
  return true;
}

bool EventWalker::Enter(EventData* event, EventSaveData*) {
  map().AddWalker(raceOr(event->sParam3), std::max(1, int(event->fParam1)), event->sParam1,
                  event->fParam2 > 0 ? int(event->fParam2) : 1, event->ID, event->sParam2);
  return true;
}

bool EventVisitor::Enter(EventData* event, EventSaveData* data) {
  int help = int(event->fParam1);
  int level = World::RandomRange(help == 11 ? 5 : 3, 10);
  map().AddWalker(raceOr(event->sParam2), 1, {}, help, event->ID, {}, level, data ? data->param1 : 0);
  return true;
}

bool EventVisitorSeed::Enter(EventData* event, EventSaveData* data) {
  constexpr int Invited = 10;
  GException::G_Assert(data, "a visit without its visitor");
  if (SchoolGlobleMgr::Instance->IsJianghuNpcDie(data->param1)) return false;
  Npc* guest = map().AddWalker(data->param1, {}, Invited, event->ID, event->sParam2);
  if (!guest || !guest->IsValid) return false;
  for (const char* group : {"IndependentRoomNeed", "LiveWithBadMan"}) guest->get_MoodData()->RemoveMoodByGroup(group);
  return true;
}

bool EventAnimalJoin::Enter(EventData* event, EventSaveData*) {
  map().AddWalkerAnimal(event->sParam1, 1, event->ID);
  return true;
}

// --- Things ---
namespace {

std::vector<Ref<ItemThing>> itemsOfLabel(EventData* event) {
  auto parts = splitText(event->sParam1, "|");
  auto label = parseValue<g_emItemLable>(parts[0]).value_or(g_emItemLable());
  int count = parts.size() > 1 ? toValue<int>(parts[1]) : 1;
  if (parts.size() > 2) count = World::RandomRange(count, toValue<int>(parts[2]));
  std::vector<Ref<ItemThing>> items;
  for (int i = 0; i < count; ++i)
    if (Ref item = ItemRandomMachine::RandomItem(label, int(event->fParam1), int(event->fParam2),
                                                 World::RandomRange(0.f, 1.f)))
      items.push_back(item);
  return items;
}

std::vector<Ref<ItemThing>> itemsByName(EventData* event) {
  Str name = anyOf(event->sParam2);
  int left = between(std::max(event->fParam1, 1.f), std::max(event->fParam2, 1.f));
  ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, name);
  int stack = def ? std::max(def->MaxStack, 1) : left;
  std::vector<Ref<ItemThing>> items;
  for (; left > 0; left -= stack)
    if (Ref item = ItemRandomMachine::RandomItem(name, {}, 0, 12, -1, std::min(left, stack))) items.push_back(item);
  return items;
}

}  // namespace

bool EventItemDrop::Enter(EventData* event, EventSaveData*) {
  auto items = event->sParam2.empty() ? itemsOfLabel(event) : itemsByName(event);
  if (items.empty()) return false;
  auto dropped = List<Ref<Thing>>::make();
  for (auto& item : items) {
    int key = World::RandomRange(1, GridMgr::Inst->GridCount);
    if (Ref lies = map().DropItem(item, key, false, true, false, true)) dropped.Add(lies);
  }
  MessageMgr::Instance->AddMessage(MessageId::FellFromTheSky, dropped);
  return true;
}

bool EventJGComing::Enter(EventData* event, EventSaveData*) {
  return !GameMain::Instance->TeachMode &&
         map().AddTongLingItem(event->sParam1, event->sParam2, event->Name, event->Desc, anySide());
}

bool EventLingUpWave::Enter(EventData*, EventSaveData*) {
  auto plants = ThingMgr::Instance->GetThingList(g_emThingType::Plant);
  if (plants.empty()) return true;
  int count = int(plants.Count());
  int first = World::RandomRange(1, count + 1);
  int left[] = {World::RandomRange(5, 16), World::RandomRange(10, 31)};  // trees, herbs
  for (int i = 0; i < count && (left[0] > 0 || left[1] > 0); ++i) {
    PlantThing* plant = as<PlantThing>(plants[(first + i) % count]);
    if (!plant || !plant->AtG || plant->get_IsHide() || plant->get_IsDeath() || plant->GlowPlant) continue;
    PlantData* data = plant->def->Plant;
    if (!data || data->GlowTexPath.empty()) continue;
    bool tree = data->Kind == g_emPlantKind::HighPlant;
    if (!tree && data->Kind != g_emPlantKind::LowPlant) continue;
    if (int& lights = left[!tree]; lights > 0 && World::RandomRate(0.1f)) {
      --lights;
      plant->GlowPlant = true;
      if (plant->View) plant->View->ShowGlow(false);
    }
  }
  return true;
}

bool EventWeather::Check(EventData* event) {
  return event->fParam1 > 0 || World::Instance->Weather->CheckWeatherHappen(event->sParam1, true);
}
bool EventWeather::Enter(EventData* event, EventSaveData*) {
  return World::Instance->Weather->BeginWeather(event->sParam1, event->fParam1 > 0, 0, false, nullptr, event->fParam1);
}

// --- News, moods, secrets ---
bool EventMsg::Enter(EventData* event, EventSaveData*) {
  Stage::Get().ShowMessage(formatText("{0}\n{1}", event->Name, event->Desc), TFMgr::Get("信鸽信息"));
  return true;
}

bool EventNpc::Enter(EventData* event, EventSaveData*) {
  if (event->sParam1.empty()) return false;
  auto& things = *map().Things;
  for (auto& npc : event->fParam2 == 1 ? things.GetActiveNpcs() : things.GetPlayerActiveNpcs())
    if (event->fParam1 == 0)
      npc->AddMood(event->sParam1, event->Name);
    else if (event->fParam1 == 1)
      npc->AddModifier(event->sParam1);
  return true;
}

bool EventWeight::Enter(EventData* event, EventSaveData*) {
  auto ids = List<int>::make();
  for (auto id : splitText(event->sParam1, "|")) ids.Add(toValue<int>(id));
  GameEventMgr::Instance->SetWeightModifier(ids, event->fParam1, event->fParam2);
  return true;
}

bool EventSecret::Enter(EventData* event, EventSaveData*) {
  int id = anyOf<int>(event->sParam1);
  return id != 0 && MapStoryMgr::Instance->AddSecret(id);
}

bool EventTrackNpc::Enter(EventData*, EventSaveData* data) {
  GException::G_Assert(data, "a trail without anybody who left it");
  int seed = data->param1;
  if (SchoolGlobleMgr::Instance->IsJianghuNpcDie(seed)) return false;
  return MapStoryMgr::Instance->AddSecret(SecretId::Tracked, true, {}, JianghuMgr::JHNpcLocaltionSeed2School(seed), 0,
                                          {}, {}, {seed}, {}, JianghuMgr::Instance->GetJHNpcName(seed, true));
}

bool EventTest::Enter(EventData* event, EventSaveData*) {
  KLog::Dbg("EventTest Enter:{0},{1}", event->fParam1, event->sParam1);
  return true;
}

}  // namespace Tolvaran

#include "story/events/event_classes.inc"
