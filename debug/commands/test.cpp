// Single things to try: the end of the game, what the sect can do, weather, adventures.
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "debug/commands/command_menu.h"
#include "debug/commands/test_parts.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_type.h"
#include "defs/equip_data.h"
#include "defs/thing_def.h"
#include "game/enums/ui_logic_mode.h"
#include "game/enums/world_flag.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/ling_map_data.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "npc/population/npc_random_mechine.h"
#include "online/arena/npc_fight_online.h"
#include "online/comments/comment_mgr.h"
#include "practice/npc_practice.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/elixir_gas_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "ui/framework/show_window.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_rpg.h"
#include "ui/windows/adventure/wnd_rpg.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/practice/wnd_fu_patinter.h"
#include "view/map/map_camera.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

constexpr int EndOfTheWorld = 10132;

// Looks the map up on every call, so a command that runs long after the menu was built gets the
// map of that moment. It needs a world with a map.
Map& map() { return *World::Instance->map; }
List<Ref<Npc>> people() { return map().Things->GetPlayerActiveNpcs(); }

// Gives nullptr when the player has nobody active; the commands that use it then do nothing.
Npc* firstPlayer() {
  auto players = people();
  return players.empty() ? nullptr : players[0];
}

// What the service for fights between players' disciples answers to
CommandMenu onlineTests() {
  CommandMenu menu("线上数据");
  // The lambdas with [&] run after this function has returned. They reach only this reference,
  // which names the object behind CommentMgr::Instance and no local variable; a real local
  // captured in the same way would be gone by then.
  auto& comments = *CommentMgr::Instance;
  menu.add("上传测试", [&] {
    if (Ref npc = firstPlayer()) comments.LaunchCommentNetworkForUploadNpc("测试介绍", npc);
  });
  menu.add("获取测试", [&] { comments.LaunchCommentNetworkForGetNpcFightData("273D"); });
  menu.add("下载测试", [] { World::Instance->FightOnline->DownloadBodyData("2740"); });
  for (int i = 0; i < 2; ++i)
    menu.add("获取NPC数据", [] { KLog::Warn("{0}", World::Instance->FightOnline->GetNpcBodyDataString("2740")); });
  menu.add("上传战绩", [&] {
    if (Ref npc = firstPlayer()) comments.LaunchCommentNetworkForGetNpcFightEnd("2740", npc, 1, 0);
  });
  menu.add("获取战斗记录", [&] { comments.LaunchCommentNetworkForGetNpcFightLog("273e"); });
  return menu;
}

// Kinds of rooms that a hundred random wards are good for
void tryWards() {
  // Counts by kind of room. Tries that give no ward, or a ward without fengshui data, are not
  // counted, so the sum of the logged numbers can be below 100.
  auto counts = Dict<g_emRoomKind, int>::make();
  for (int i = 0; i < 100; ++i) {
    ItemThing* ward = ItemRandomMachine::RandomFabao(g_emItemLable::FightFabao);
    if (!ward) continue;
    // Set before get_FengshuiItem is asked and before the message is sent, so both meet the ward
    // in this state.
    ward->FSItemState = 1;
    if (auto data = ward->get_FengshuiItem()) ++counts[data->RoomKind];
    // Sent for each ward that was made, also for one that had no data to count.
    MessageMgr::Instance->AddMessage(MessageId::BearsOnFengshui, {ward});
  }
  for (auto& [kind, count] : counts) KLog::Dbg("{0}:{1}", kind, count);
}

// Element_number
void addGas(const Str& text) {
  // Both values stay empty if there is no "_", so the one condition below turns away a missing
  // part, an unknown element, None and a number that cannot be read. The number is read as a whole
  // one, and a negative one is passed on with its sign.
  auto parts = splitText(text, "_");
  auto kind = parts.size() > 1 ? parseValue<g_emElementKind>(parts[0]) : std::nullopt;
  auto value = parts.size() > 1 ? parseNumber<int>(parts[1]) : std::nullopt;
  if (kind && *kind != g_emElementKind::None && value) ElixirGasMgr::Instance->AddGas(*kind, float(*value));
}

// With A, B and C the calls are B with A, then C with B. The loop starts at 1 because the first
// has nobody before them; with fewer than two people nothing happens.
void chainApprentices() {
  auto all = people();
  for (int i = 1; i < all.Count(); ++i) all[i]->get_Practice()->Apprentice(all[i - 1]);
}

// The tree is created at key 0 and moved to a random cell afterwards. It is set to glow and put in
// its place before it changes into a spirit plant.
void growSpiritTree() {
  PlantThing* tree = ThingMgr::Instance->AddPlantThing(0, "TreePear", &map());
  tree->GlowPlant = true;
  tree->SetPostion(map().RandomBronGrid());
  tree->ChangeToLingPlant();
}

// The cell's key goes to the camera and to the log, so the place can be seen and also entered in
// "移动到".
void findMostLing() {
  int key = map().Ling->GetMaxPoint();
  MapCamera::Instance->LookKey(key);
  KLog::Dbg("{0}", key);
}

void unlockAllBuildings() {
  SchoolMgr::Instance->AddUnLockScore(1e8f);
  // The names come from the definitions and not from what stands on the map, so buildings nobody
  // has built yet are unlocked too.
  for (auto& name : ThingMgr::m_mapThingDefs.get(int(g_emThingType::Building)).Keys())
    SchoolMgr::Instance->UnLockBuilding(name);
}

// An ID that belongs to nothing leaves the present selection as it is.
void selectThing(int id) {
  if (Ref<Thing> thing = ThingMgr::Instance->FindThingByID(id))
    UILogicMgr::Instance->GetViewAndTestMode()->SelectThing(thing);
}

void endGame() {
  // The flag is set first, so that whatever DoGameEnd starts already finds it.
  World::Instance->SetFlag(g_emWorldFlag::FinaleFinish, 1);
  GameMain::Instance->DoGameEnd();
}

// On an adventure: clicks select things, as at home, until the party is led again.
void selectOnAdventure() {
  auto& logic = *UILogicMgr::Instance;
  // leadAgain tests the same DefaultMode, so the way back is open only as long as it still says
  // RPG after the change to Select.
  if (logic.DefaultMode != g_emUILogicMode::RPG) return;
  logic.ChangeMode(g_emUILogicMode::Select);
  Wnd_GameMain::get_Instance()->SetGameMode(Wnd_GameMain::Playing);
  // Lets the camera go from the person it followed; leadAgain ties it to the led person again.
  MapCamera::Instance->LockAtThing(nullptr);
}

// Takes back the steps of selectOnAdventure: mode, screen and camera. It also empties the info on
// the thing selected meanwhile and opens the adventure window.
void leadAgain() {
  auto& logic = *UILogicMgr::Instance;
  if (logic.DefaultMode != g_emUILogicMode::RPG) return;
  logic.ChangeMode(g_emUILogicMode::RPG);
  auto& screen = *Wnd_GameMain::get_Instance();
  screen.SetGameMode(Wnd_GameMain::Adventuring);
  screen.ShowThingInfo(nullptr, nullptr);
  MapCamera::Instance->LockAtThing(UILogicMode_RPG::get_CurNpc());
  showWindow<Wnd_RPG>();
}

void countDown(const Str& text) {
  // Text that is not a number starts no countdown. The three empty arguments leave the rest of
  // SetCountDown's parameters at their empty values.
  if (auto seconds = parseReal(text.sv())) RPGMapMgr::Instance->SetCountDown(*seconds, {}, {}, {});
}

}  // namespace

CommandMenu testCommands() {
  CommandMenu menu("测试");
  // The number entered is a cell key. One that KeyVaild turns down leaves the thing where it is.
  menu.askOn<Thing>("移动到", nullptr, [](Thing& thing, int key) {
    if (map().KeyVaild(key)) thing.SetPostion(key);
  });
  // Takes a whole menu instead of an action, so the online commands form a branch of their own.
  menu.add(onlineTests());
  menu.add("结局", [] { World::Instance->CheckFinaleAll(EndOfTheWorld); });
  // Switches: the same command locks a person and lets them go again.
  menu.on<Npc>("锁", [](Npc& npc) { npc.LockStep = !npc.LockStep; });
  menu.add("关闭当前BGM", [] { GameWatch::Instance()->StopBGM(); });
  menu.add("镇物测试", tryWards);
  addMagicTest(menu);
  menu.ask("增减丹气", "输入需要改变的丹气(属性_Value)", addGas);
  // Adding takes only names that have a definition, whereas the removal below passes on whatever
  // was entered.
  menu.ask("GlobleModifierAdd", nullptr, [](const Str& name) {
    if (ModifierMgr::m_mapModifierDefs.ContainsKey(name)) map().AddGlobleModifier(name);
  });
  menu.ask("GlobleModifierDel", nullptr, [](const Str& name) { map().RemoveGlobleModifier(name); });
  menu.add("教学大佬", [] { GameWatch::Instance()->StartMonoCoroutine(World::Instance->ShowTeacher()); });
  menu.add("师徒关系", chainApprentices);
  menu.on<BuildingThing>("水缸加水", [](BuildingThing& tank) { tank.Bag->AddItem("Item_Water", 1); });
  menu.on<Npc>("SkillTree", changeGong);
  menu.add("GlowTree", growSpiritTree);
  addPeopleTests(menu);
  menu.add("灵气最高点", findMostLing);
  menu.add("解锁进度", [] { SchoolMgr::Instance->AddUnLockScore(10); });
  menu.add("解锁所有建造建筑", unlockAllBuildings);
  menu.add("CreateNpc", [] { make<NpcRandomMechine>(1, false); });
  menu.ask("跳到ID", nullptr, selectThing);
  addStoryTests(menu);
  menu.ask("测试天气", "输入天气名", [](const Str& name) { World::Instance->Weather->BeginWeather(name); });
  menu.ask("测试建筑", "输入建筑名", makeBuilding);
  menu.add("停止所有天气", [] { World::Instance->Weather->ClearAllWeather(); });
  addNoticeTest(menu);
  menu.add("画符", [] { Wnd_FuPatinter::get_Instance()->ShowOrUpdate({true}); });
  menu.on<BuildingThing>("建筑工作形态测试", showAtWork);
  menu.add("RPG", [] { RPGMapMgr::Instance->EnterRPGWorld(people(), "Fight"); });
  // Each use turns the setting round, starting from its present value.
  menu.add("RPG Opts 屏蔽", [] { RPGMapMgr::Instance->SetForbidOpt(!RPGMapMgr::Instance->ForbidOpt); });
  // Shares its label with an entry further up. That one only calls CheckFinaleAll, this one sets
  // the flag and ends the game.
  menu.add("结局", endGame);
  menu.add("输出所有逻辑建筑", logBuildingNames);
  menu.add("RPG测试选择角色", selectOnAdventure);
  menu.add("RPG取消测试选择", leadAgain);
  menu.ask("RPG倒计时", "倒计时", countDown, /*modal=*/true);
  return menu;
}

}  // namespace Tolvaran
