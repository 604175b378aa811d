// The menus of the tool window that the sandbox and the editor of adventures offer on the main screen: items, people,
// weather and season. Each is made anew when it opens, for the definitions and the language at hand.
#include "assets/tf_mgr.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "story/enums/ill_hand_label.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/thing_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/menu/race_choice.h"
#include "ui/windows/prompt.h"
#include "ui/windows/tools/menu_entries.h"
#include "ui/windows/tools/wnd_gm.h"

namespace Tolvaran {

namespace {

using SpawnEntry = Ref<GM_MenuData>;
using Roots = List<SpawnEntry>;

// Builds small trees of GM_MenuData and hands them to Wnd_GM::ShowGM. Each Update method makes its
// roots, lets the helpers hang entries below them, and shows them at once. What an entry does
// waits for the click: item entries make and deliver an item, race entries start a plant command,
// and weather entries trigger a story or ask for a name.
SpawnEntry root(const char* name) { return new GM_MenuData(TFMgr::Get(name), {}); }

// --- Items

void addOrdinaryItems(GM_MenuData& menu) {
  for (auto& def : MenuEntries::definitions(g_emThingType::Item)) {
    if (!MenuEntries::isOrdinary(*def)) continue;
    // The name is copied into the handler, so the entry doesn't depend on the loop's def. The item
    // is drawn inside it, so every click gives a new random one.
    SpawnEntry entry = new GM_MenuData(def->get_ThingName(), [name = def->Name](GM_MenuData*) {
      MenuEntries::deliver(ItemRandomMachine::RandomItem(name, {}, 0, 12, -1, 10));
    });
    entry->desc = def->get_Desc();
    entry->icon = def->GetTexPath(0);
    entry->iconcolor = def->get_Color();
    menu.AddChild(entry);
  }
}

void addSpecialItem(GM_MenuData& menu, const char* name, const char* desc, const char* icon,
                    const Fn<ItemThing*()>& make) {
  // make is copied, as the reference is gone by the time of the click. It runs once for each
  // click.
  SpawnEntry entry = new GM_MenuData(TFMgr::Get(name), [make](GM_MenuData*) { MenuEntries::deliver(make()); });
  entry->desc = TFMgr::Get(desc);
  entry->icon = icon;
  menu.AddChild(entry);
}

ItemThing* randomManual() {
  return ThingMgr::Instance->AddEsotericaItem(0, World::RandomRange(4, 12), World::Instance->map);
}

// --- People and beasts: painted one at a time

void addRace(GM_MenuData& menu, RaceDef& race, const char* kind, int levels) {
  // The handler captures nothing and reads the race and its kind back from the node, so param and
  // param2 have to be filled. levels ends up in npctype: 1 for people, 0 for animals and 2 for
  // beasts.
  SpawnEntry entry = new GM_MenuData(race.DisplayName, [](GM_MenuData* node) {
    Wnd_GM::BuildPlantCommand(node->param.toText(), node->param2.toText());
  });
  entry->desc = race.Desc;
  entry->param = race.Name;
  entry->param2 = kind;
  entry->BuildMap = true;
  entry->selectMode = g_emSelectMode::Single;
  entry->type = Wnd_GM::People;
  entry->npctype = levels;
  menu.AddChild(entry);
}

// --- Weather and season

void addStory(GM_MenuData& menu, const char* name, const char* story) {
  // Only the pointer is kept, which holds as long as callers pass string literals, as they do
  // here. A temporary text would be gone before the click.
  auto tell = [story](GM_MenuData*) { MapStoryMgr::Instance->TriggerStorySelection(story); };
  menu.AddChild(TFMgr::Get(name), tell, {}, TFMgr::Get(name));
}

void askForWeather(GM_MenuData*) {
  Prompt::askText({}, {}, [](const Str& name) {
    // The name has to match a key of m_mapWeathers exactly. Anything else, an empty answer too
    // unless such a key exists, gives a tip and leaves the weather as it is.
    if (!GameEventMgr::m_mapWeathers.ContainsKey(name)) return Prompt::tip(TFMgr::Get("没有这种天气"));
    World::Instance->Weather->BeginWeather(name, true, 0, true);
  });
}

}  // namespace

void Wnd_GameMain::UpdateItemMenu() {
  // Ordinary items come from the definitions, one entry each. The special ones are three fixed
  // entries whose makers pick the item themselves.
  SpawnEntry ordinary = root("普通物品"), special = root("特殊物品");
  addOrdinaryItems(*ordinary);
  addSpecialItem(*special, "随机秘籍", "随机生成一本秘籍", "res/Sprs/object/object_miji01", randomManual);
  addSpecialItem(*special, "随机法宝", "随机生成一个法宝", "res/Sprs/object/building_JJ01",
                 [] { return ItemRandomMachine::RandomItem(g_emItemLable::FightFabao, 1, 13); });
  addSpecialItem(*special, "随机符咒", "随机生成一个符咒", "res/Sprs/object/object_fuzhou03b",
                 [] { return ItemRandomMachine::RandomFu(); });
  Wnd_GM::ShowGM(Roots{ordinary, special}, TFMgr::Get("生成物品"));
}

void Wnd_GameMain::UpdateRPGNPCMenu() {
  constexpr std::string_view Impostor = "Human_JGZT";  // takes a human's shape
  SpawnEntry people = root("人型角色"), animals = root("动物角色"), beasts = root("妖兽角色");
  // The impostor is turned into a null race here, so it is skipped in the same test as a name
  // without a definition.
  for (auto& name : racesToName())
    if (RaceDef* race = name == Impostor ? nullptr : NpcMgr::Instance->GetRaceDef(name))
      addRace(*people, *race, "human", 1);
  for (auto& name : NpcMgr::m_mapRaceDefs.Keys()) {
    RaceDef* race = NpcMgr::Instance->GetRaceDef(name);
    if (!race) continue;
    // The label decides the root: Animal goes to the animals, JYAnimal to the beasts, and other
    // labels are passed over. The two names are shut out only from the animals.
    if (race->IllustratedHandLabel == IllHandLabel::Animal && name != "Human" && name != Impostor)
      addRace(*animals, *race, "animal", 0);
    if (race->IllustratedHandLabel == IllHandLabel::JYAnimal) addRace(*beasts, *race, "monster", 2);
  }
  Wnd_GM::ShowGM(Roots{people, animals, beasts}, TFMgr::Get("生成角色"));
}

void Wnd_GameMain::UpdateRPGWeather() {
  SpawnEntry sky = root("天气与季节");
  addStory(*sky, "天气变化", "BuildMode_ChangeWeather");
  // Here the player types the weather's name, while the entry above leaves the choice to a story.
  sky->AddChild(TFMgr::Get("指定天气"), askForWeather, {}, TFMgr::Get("当前天气变化为指定的天气"));
  addStory(*sky, "季节变化", "BuildMode_ChangeSeason");
  addStory(*sky, "时间变化", "BuildMode_ChangeTime");
  Wnd_GM::ShowGM(Roots{sky}, TFMgr::Get("天气与季节"));
}

}  // namespace Tolvaran
