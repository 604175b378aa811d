// What comes to the mountain: traders, animals, raids, weather; and heaps of things.
#include "debug/commands/debug_parts.h"

#include "assets/own_text.h"
#include "core/log/log.h"
#include "debug/commands/command_menu.h"
#include "debug/commands/system_parts.h"
#include "debug/test_manager.h"
#include "defs/enums/fight_camp.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/fog_of_war.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/snow_data.h"
#include "map/spread_map_data.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "save/seven_zip_helper.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/teach_mgr.h"
#include "things/thing_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/guide/achievement_windows.h"
#include "ui/windows/prompt.h"
#include "work/orders/command_mgr.h"
#include "world/outer/outspread_mgr.h"
#include "world/sect_tasks/school_task_data.h"
#include "world/trade/trade_mgr.h"
#include "world/trade/walk_trader_data.h"

namespace Tolvaran {

namespace {

using Camp = g_emFightCamp;

// Looked up anew at every call, because the menu's actions run long after the menu was built and
// must act on the map of that moment.
Map& map() { return *World::Instance->map; }
int arrival() { return map().RandomBronGrid(); }
ThingMgr& things() { return *ThingMgr::Instance; }

// The table has three levels, kind, label and name, and SetLighten needs all three keys for a
// single entry, hence the nested loops. The entry's own value isn't used.
void lightHandbook() {
  auto& book = *AllIllustratedHandMgr::Instance;
  for (auto& [kind, labels] : AllIllustratedHandMgr::m_IllDatas)
    for (auto& [label, entries] : labels)
      for (auto& [name, entry] : entries) book.SetLighten(kind, label, name, 1);
}

// --- The wide world

void sendTrader() {
  // The trader is given a list of one extra item, a single piece, so the tester knows what to look
  // for in his wares.
  auto pill = make<WalkerExtraItem>();
  pill->item = "Item_Dan_Ling";
  pill->count = 1;
  TradeMgr::Instance->WalkTrader->AddTraderNpc("Test", {pill});
}

Region* ourRegion() { return OutspreadMgr::Instance->GetRegion("OurPlace"); }  // null until the sect spreads

// Does nothing while ourRegion() is null. The same holds for shakeEarth, so neither of the two
// entries has an effect before the sect has a region.
void giveAlms() {
  if (auto region = ourRegion())
    OutspreadMgr::Instance->TriggerPolicy4Teach(region, "Policy_Missionary", "PolicyStory_Give13");
}

void shakeEarth() {
  if (auto region = ourRegion()) OutspreadMgr::Instance->StartDisaster4Teach(region, "EarthQuake", "t1");
}

// The task and the item are fixed, only the school is asked for. Since the parameter is an int,
// CommandMenu::askFor parses the answer first, and text that isn't a number never gets here.
void startSectTask(int school) {
  TradeMgr::Instance->SchoolTask->StartTask4Teach("Rest13", school, "Item_Dan_IncreaseLife1");
}

// --- Whom the player knows, and what he has done

void logReincarnation(const Str& name) {
  // Searches with Male and an empty third argument whatever the name is. If nothing is found,
  // nothing is logged either.
  if (auto data = NpcMgr::Instance->GetReincarnateDataByName(name, g_emNpcSex::Male, {})) KLog::Dbg("{0}", Value(data));
}

void floodMessages() {
  // A reference to the counter in TestManager, so the numbering goes on from run to run: if it
  // stands at 0, the first run hands out 0 to 9999 and the next one begins at 10000. A local copy
  // would repeat the same numbers.
  int& count = TestManager::get_Instance()->count;
  for (int i = 0; i < 10000; ++i) addTestMessage(1000, count++);
}

// Works on the area selected in the view. Without a selection, or with an area that isn't a room,
// the cast yields null and nothing happens.
void judgeRoom() {
  if (auto room = as<AreaRoom>(UILogicMgr::Instance->GetViewAndTestMode()->CurSelectArea.get())) room->UpdateData(1);
}

// --- Weather and light

void liftFog() {
  // Two switches are thrown: the flag of the whole game and Run of the present map's fog. No entry
  // of this branch throws them back.
  GameMain::Instance->set_NoFog(true);
  map().Fog->Run = false;
}

// Text that can't be read as a number counts as 0, so "0.5" sets 0.5 and "abc" sets 0.
void setSnow(const Str& text) { map().SetSnow(parseReal(text.sv()).value_or(0)); }

// --- Who comes

void addAnimals(CommandMenu& menu) {
  // The actions copy race and camp, because the loop's variables are gone by the time an entry is
  // chosen. The copied pointers lead to string literals, which live as long as the program.
  for (auto [name, race, camp] :
       {std::tuple("兔子", "Rabbit", Camp::Enemy), std::tuple("螃蟹", "Test_Animal", Camp::Enemy),
        std::tuple("小风", "MiniFeng", Camp::Player), std::tuple("小龙", "MiniLong", Camp::Player),
        std::tuple("狼", "Wolf", Camp::Enemy), std::tuple("蛇", "Snake", Camp::Enemy),
        std::tuple("乌龟", "Turtle", Camp::Enemy), std::tuple("青蛙", "Frog", Camp::Enemy),
        std::tuple("熊", "Bear", Camp::Enemy), std::tuple("野鸡", "Chicken", Camp::Enemy)})
    menu.add(name, [race = race, camp = camp] { things().AddNpc(race, arrival(), &map(), camp); });
  // Races brought by mods get entries of their own, with no camp. They go to the node directly
  // instead of through menu.add, which would send the label through TFMgr::Get and has no room for
  // the description. The list is fixed when the menu is built: a race defined later doesn't appear
  // in it.
  for (auto& name : NpcMgr::m_mapRaceDefs.Keys())
    if (Ref race = NpcMgr::Instance->GetRaceDef(name); race && !race->FromMod.empty())
      menu.node()->AddChild(
          race->DisplayName, [name](GM_MenuData*) { things().AddNpc(name, arrival(), &map(), Camp::None); }, {},
          race->Name + "\n" + race->Desc);
}

// The race may have been typed by the tester, so it is looked up first, and an unknown name brings
// nobody. Menu entries with fixed races pass through the same check.
void raid(const Str& race, int power) {
  constexpr float Wait = 5, ForEver = 99999;
  if (NpcMgr::m_mapRaceDefs.ContainsKey(race))
    map().AddEnemyAtKey(race, "E", arrival(), power, g_emNpcRichLable::Normal, Wait, ForEver);
}

// The beast walks to a cell drawn by chance and makes its home there.
void callMythicalBeast(const Str& race) {
  int home = World::RandomRange(1, GridMgr::Inst->GridCount);
  map().AddEnemyAtKey(race, "A", arrival(), 0, g_emNpcRichLable::Normal, 0, 0, 1, home);
}

void callHero() {
  Npc* hero = things().AddNpc("Hero1", arrival(), &map(), Camp::Player);
  hero->PropertyMgr->ModifierProperty("MaxHp", 200);
  hero->PropertyMgr->ModifierProperty("MoveSpeed", 10);
}

// Takes a typed name, and ignores an unknown one. Unlike most comers of this branch, the pet
// doesn't start at arrival() but on a walkable cell around the map's BornCenter.
void callPet(const Str& race) {
  if (NpcMgr::m_mapRaceDefs.ContainsKey(race))
    things().AddNpc(race, map().GetWalkableAround(map().BornCenter, 30, true), &map(), Camp::Friend);
}

void revivePet() {
  // Only the one in waitBornNpc can be brought back. While that is null, the entry does nothing.
  auto& beasts = *LingShouMgr::Instance;
  if (beasts.waitBornNpc) beasts.RebornFromStone(beasts.waitBornNpc);
}

// The side is drawn by chance and cast to the enum, so the bounds given to RandomRange must go
// along with the values of g_emThingDir.
void attackFromHall() {
  auto side = g_emThingDir(World::RandomRange(1, 5));
  map().AddEnemyAtSide("RANDOMYAOGUAI", side, 15, g_emNpcRichLable::Poor, 60, 100, 0, 12, "E");
}

// --- The packing of saves

void tryPacking() {
  using SevenZip::SevenZipHelper;
  // Text outside ASCII goes through Zip and Unzip and is logged, so that the tester can compare it
  // with the original by eye. Nothing is compared here.
  std::string text = "法宝胚胎激活进度";
  KLog::Dbg("{0}", SevenZipHelper::Unzip(SevenZipHelper::Zip(text)));
  auto& fog = map().Fog->values();
  // A view on the fog's own memory, without a copy, so it must not be kept beyond this function.
  // The number of elements serves as the length in bytes, which relies on fog values one byte
  // wide.
  std::string_view values(reinterpret_cast<const char*>(fog.data()), fog.size());
  // Logs the size before and after packing, in this order.
  KLog::Dbg("{0}:{1}", values.size(), SevenZipHelper::Zip(values).size());
}

}  // namespace

// Builds the tree only; the actions run when an entry is chosen. The race definitions are read
// right here, however, by addAnimals, so NpcMgr must have them before this is called.
CommandMenu debugCommands() {
  CommandMenu menu("调试");
  menu.add("解锁所有图鉴", lightHandbook);
  menu.add("刷行商", sendTrader);
  menu.add("岭南布施事件", giveAlms);
  menu.add("岭南灾难", shakeEarth);
  // With nullptr for the title, the entry's name is the dialog's title as well. The parameter type
  // of the function decides whether the answer arrives as a number, as here, or as text, as for
  // logReincarnation.
  menu.ask("门派任务", nullptr, startSectTask);
  menu.add(jianghuCommands());
  menu.ask("轮回者测试", nullptr, logReincarnation);
  menu.add("消息系统压力测试", floodMessages);
  menu.add("显示成就", [] { Wnd_AchievementShow::AchievementShow(1); });
  menu.add("清空成就", [] {  // whatever a script has called this entry
    // ClearAll sits in the callback handed to confirm, not in the entry's action itself, so
    // choosing the entry by mistake doesn't yet clear anything.
    Prompt::confirm(ownText("确定要清空所有成就吗？这将不可逆转。"),
                    [] { GameWatch::Instance()->Achievement->ClearAll(); });
  });
  menu.add("刷新房间", judgeRoom);
  menu.ask("成就测试", nullptr, [](int id) { GameWatch::Instance()->Achievement->UnLockAchievement(id); });
  menu.ask("任务测试", nullptr, [](int id) { TeachMgr::Instance->FinishTask(id); });
  menu.add("仙鹤", [] { Stage::Get().get_MapPicture()->AddXianHe(); });
  menu.ask("直接招灵宠", nullptr, callPet, /*modal=*/true);
  menu.add("直接复活当前灵宠", revivePet);
  menu.add("打开迷雾", liftFog);
  // Uses askText instead of menu.ask, which would drop an empty answer. Here an empty one reaches
  // setSnow, too.
  menu.add("一建有雪", [] { CommandMenu::askText("一建有雪", setSnow, {.modal = true}); });
  menu.add("一建没雪", [] { map().Snow->AllSnow(0); });
  menu.add("石匣", [] { things().AddPlantThing(arrival(), "Box_StoneBox", &map()); });
  menu.add("灰尘", [] { CommandMgr::Instance->AddSingleCMD("NeedClean", arrival()); });
  menu.add("闪电", [] { map().StrikePoint(arrival(), 100.f); });
  menu.add("艺术品", dropArtwork);
  addAnimals(menu);
  for (auto [name, race] : {std::pair("蜚", "Fei"), std::pair("鹿蜀", "Lushu")})
    menu.add(name, [race = race] { callMythicalBeast(race); });
  menu.add("英雄", callHero);
  for (auto [name, race] : {std::pair("新年猪妖", "NY_Shuyao"), std::pair("新年小妖", "NY_Jingguai")})
    menu.add(name, [race = race] { things().AddNpc(race, arrival(), &map(), Camp::Friend); });
  menu.add("新年", [] { map().AddFirecrackerCount(9); });
  // This entry and the next differ only in the power they pass, 15 against 1. Race, label and
  // waiting time are the same.
  menu.add("山贼随机内", [] { raid("Human", 15); });
  menu.add("山贼随机外", [] { raid("Human", 1); });
  menu.ask("刷新妖怪", nullptr, [](const Str& race) { raid(race, 1); });
  menu.add("万妖殿敌人", attackFromHall);
  menu.add("动物入侵", [] { raid("Wolf", 1); });
  menu.add("刷人测试", [] { map().AddJoiner("Human", 3, 10); });
  addItemSpawning(menu);
  // Takes the map and the cell from the selected thing, not from map() and arrival(), so the fire
  // starts where the thing is.
  menu.on<Thing>("Fire", [](Thing& thing) { thing.get_map()->Spread->AddFireAtKey(thing.Key, 1); });
  menu.add("下雪", [] { World::Instance->Weather->BeginWeather("HeavySnow", true); });
  menu.add("压缩测试", tryPacking);
  return menu;
}

}  // namespace Tolvaran
