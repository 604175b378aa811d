// Windows for makers, saving, reloading, and dumps into the log.
#include "core/json/json.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "debug/commands/command_menu.h"
#include "debug/commands/system_parts.h"
#include "debug/reload.h"
#include "debug/test_manager.h"
#include "defs/thing_def.h"
#include "fight/fight_mgr.h"
#include "game/difficulty_pack.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "map/affix_mgr.h"
#include "map/areas/area_base.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "online/player_data_mgr.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/practice_mgr.h"
#include "save/records/sl_game.h"
#include "story/enums/message_importance_level.h"
#include "story/enums/message_remove_type.h"
#include "story/enums/message_same_type.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_mgr.h"
#include "story/messages/msg_mgr.h"
#include "things/thing_mgr.h"
#include "ui/framework/show_window.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/adventure/wnd_dlg.h"
#include "ui/windows/guide/handbook_windows.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/making/wnd_custom_npc_relo.h"
#include "ui/windows/map_editor/wnd_dlg_maker.h"
#include "ui/windows/menu/wnd_game_diy.h"
#include "ui/windows/practice/wnd_skill_tree.h"
#include "ui/windows/tools/wnd_player_video.h"

namespace Tolvaran {

namespace {

void tryDialogue() {
  auto people = World::Instance->map->Things->GetPlayerActiveNpcs();
  // The dialogue needs two speakers and takes the first two in the list. With fewer, nothing
  // opens.
  if (people.Count() > 1) Wnd_Dlg::get_Instance()->Show("rpgDlg_test1", people[0], people[1], false);
}

// --- Saving

// Names the part of a save that can't be written.
void trySaving() {
  Ref<SaveLoad::SL_GAME> game = MainManager::Instance->GetSLGame();
  for (auto& member : SaveLoad::SL_GAME::classInfo()->fields) {
    // The name is logged before the member is written, so if writing breaks off, the last name in
    // the log is the member that caused it.
    KLog::Err("Serialize SL_GAME.{0}", member.name);
    // A new writer for each member keeps the texts apart. They are dropped at the end of each
    // round, since only the attempt to write matters here.
    JsonWriter text;
    ObjectWriter(text).member(game, member);
  }
  // This line appears only if the loop got through every member, so its absence from the log is a
  // result too.
  KLog::Err("Serialize SL_GAME all success");
}

void save() {
  // SaveAndWait is run as a coroutine on GameWatch, so the command can return before the save is
  // finished.
  GameWatch::Instance()->StartMonoCoroutine(MainManager::Instance->SaveAndWait(false, /*isNew=*/false, {}));
}

void addSaving(CommandMenu& menu) {
  menu.add("Save", save);
  menu.add("AutoSave", [] { MainManager::Instance->DoAutoSave(0, false, {}); });
  menu.add("AutoSave2", [] { MainManager::Instance->DoAutoSave(2, false, {}); });
  menu.add("SaveTest", trySaving);
}

// --- Messages

void addMessage() {
  auto& tests = *TestManager::get_Instance();
  // The ID stays the same and only the number changes. The counter lives in TestManager, so the
  // numbering goes on from one press to the next, and the message shows the value from before the
  // increment.
  addTestMessage(1000000, tests.count++);
}

// ID_message, or -1_ID_demand
void addChainMessage(const Str& text) {
  // For example, "5_2" ends in AddChainEventMessage(5, 2, {}), while "-1_7_abc" ends in
  // AddChainEventMessage(7, -1, "abc").
  auto parts = splitText(text, "_");
  // A part that is absent gives nullopt, just like one that isn't a number, so the check below
  // covers both cases at once.
  auto number = [&](size_t i) { return i < parts.size() ? parseNumber<int>(parts[i]) : std::nullopt; };
  auto group = number(0), second = number(1);
  // Two numbers are required in either form, and the negative form needs its third part as well,
  // because parts[2] is read below. "7" and "-1_7" are therefore ignored without a message.
  if (!group || !second || (*group < 0 && parts.size() < 3)) return;
  auto& messages = *MessageMgr::Instance;
  // Any negative first number selects the form with a demand, not just -1. The number itself is
  // then dropped, and -1 is passed on.
  if (*group < 0)
    messages.AddChainEventMessage(*second, -1, parts[2]);
  else
    messages.AddChainEventMessage(*group, *second, {});
}

// --- Difficulty and modes

void setGameMode(g_emGameMode mode) { GameWatch::Instance()->Mode = World::Instance->GameMode = mode; }

void changeDifficulty() {
  // The window opens with the current pack. Neither the pack nor the affixes change here: both are
  // set together when the window calls back with the choice.
  Wnd_GameDIY::ShowWnd(
      [](DifficultyPack* pack, const List<Str>& affixes) {
        GameEventMgr::Instance->SetDifPack(pack);
        AffixMgr::Instance->SetAffix(affixes);
      },
      GameEventMgr::Instance->GetDifPack());
}

void toggleBuildingFreely() {
  // This runs at every press, including the one that turns quick building off again. Only the flag
  // below is a toggle.
  World::Instance->OpenFengshui();
  GameMain::Instance->QuickBuild ^= true;
}

void toggleSandbox() {
  // This must be a reference, so that the assignment below reaches World and not a local copy.
  auto& mode = World::Instance->GameMode;
  // Only Normal leads to Build. Any other mode, not just Build, leads back to Normal.
  mode = mode == g_emGameMode::Normal ? g_emGameMode::Build : g_emGameMode::Normal;
  // The main window is refreshed after the mode has been written, so that it can take the new one
  // into account.
  Wnd_GameMain::get_Instance()->UpdateCMDS();
}

// --- Reloading

void renewSkillTrees() {
  // If reloading fails, the window is left as it is and isn't opened either.
  if (!reloadSkillTrees()) return;
  Wnd_SkillTree::get_Instance()->ShowOrUpdate();
}

void addReloading(CommandMenu& menu) {
  // The five reloads differ only in the manager named as the template argument. The skill trees go
  // through a function of their own because their window has to follow.
  menu.add("刷新故事数据", [] { reloadDefinitions<MapStoryMgr>(); });
  menu.add("刷新物体数据", [] { reloadDefinitions<ThingMgr>(); });
  menu.add("刷新帮助数据", [] { reloadDefinitions<UILogicMgr>(); });
  menu.add("刷新技能树数据", renewSkillTrees);
  menu.add("刷新技能数据", [] { reloadDefinitions<FightMgr>(); });
}

}  // namespace

// It stands outside the unnamed namespace because system_parts.h declares it for other files. The
// number appears in two of the texts, so that messages sharing one ID can be told apart.
void addTestMessage(int id, int number) {
  MessageMgr::Instance->MustToAddMessage(id, {}, formatText("测试是否能够正常增加消息_{0}", number), -1, 0, 0, {},
                                         "{0}", TFMgr::Get("新消息合并"), formatText("测试增加的TPIS_{0}", number),
                                         Message_ImportanceLevel::Tip, Message_RemoveType::Auto, Message_SameType::Add,
                                         "res/Sprs/ui/xrui_bg42");
}

// The add functions called in between put their commands straight into this same menu, some from
// this file and some declared in system_parts.h. None of them makes a branch of its own here.
CommandMenu systemCommands() {
  CommandMenu menu("系统");
  menu.ask("打开视频", "输入视频地址", [](const Str& address) { Wnd_PlayerVideo::PlayerVideo(address); });
  menu.add("增加新消息测试", addMessage);
  menu.add("立绘编辑", [] { Wnd_CustomNpcRelo::get_Instance()->ShowNpc(); });
  // opener is called now, while the menu is being built, and what it returns is the action.
  // tryDialogue below is itself the action and so is passed without parentheses.
  menu.add("对话编辑", opener<Wnd_DlgMaker>());
  menu.add("对话测试", tryDialogue);
  menu.add("解锁古兽", [] {
    for (auto beast : {"Boss_Long", "Boss_Feng", "Boss_Zhulong"}) World::Instance->OpenIllustratedHandbook(beast, 1);
  });
  menu.add("图鉴系统", [] { Wnd_AllIllustratedHandWindow::ShowWin(); });
  menu.add("刷新GM面板", [] { TestManager::get_Instance()->InitMenu(); });
  menu.add("重载秘体", reloadBodyPractice);
  addSaving(menu);
  menu.add("退出真仙", [] { setGameMode(g_emGameMode::Normal); });
  menu.add("难度设置", changeDifficulty);
  menu.add("清除弹出评论数据", [] { DwyMiscMgr::Instance()->get_Data()->SetInt("AllowGradeTime", 0); });
  menu.add("解锁阵眼节点", [] { ZhenMgr::Instance->UnlockAllZhenNode(); });
  // XOR with true flips the flag, so the same command switches the display on and off.
  menu.add("调试信息", [] { GameMain::Instance->ShowDebug ^= true; });
  menu.add("伤害详情", [] { GameMain::Instance->ShowDamageInfo ^= true; });
  addReloading(menu);
  addLing(menu);
  menu.add("建造模式", toggleBuildingFreely);
  menu.ask("测试连锁消息", "输入连锁消息ID", addChainMessage);
  // This takes a single number, unlike the command that adds a chain message, which takes parts
  // joined by underscores.
  menu.ask("移除连锁消息", "输入连锁消息ID", [](int id) { MessageMgr::Instance->RemoveChainEventMessage(id); });
  menu.ask("打开图鉴", "输入图鉴名", [](const Str& name) { World::Instance->OpenIllustratedHandbook(name, 1); });
  menu.add("幻境模式", toggleSandbox);
  addDumps(menu);
  addCalendar(menu);
  return menu;
}

}  // namespace Tolvaran
