// What the main screen does once, and its system menu.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "debug/test_manager.h"
#include "game/define/game_define.h"
#include "game/difficulty_mgr.h"
#include "game/enums/game_mode.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "map/affix_mgr.h"
#include "map/weather_map_data.h"
#include "online/comments/comment_mgr.h"
#include "online/comments/comment_topics.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "ui/bindings/UI_Bagua.h"
#include "ui/bindings/UI_Bnt_Saving.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_GameMainMiniBtnList.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_MessageWindowBox.h"
#include "ui/bindings/UI_NameLable4.h"
#include "ui/bindings/UI_TimePanel.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/bindings/UI_WndBnt_MenuBuild.h"
#include "ui/bindings/UI_WndBnt_Menu_a.h"
#include "ui/framework/show_window.h"
#include "ui/framework/temperature_tags.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/guide/achievement_windows.h"
#include "ui/windows/guide/challenge_windows.h"
#include "ui/windows/guide/wnd_help.h"
#include "ui/windows/guide/wnd_treasure_book.h"
#include "ui/windows/hud/build_menu.h"
#include "ui/windows/hud/npc_head_list.h"
#include "ui/windows/hud/panel_mini_map.h"
#include "ui/windows/hud/panel_res_tree.h"
#include "ui/windows/hud/wnd_camera.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_note_book.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/hud/wnd_system_panel.h"
#include "ui/windows/making/wnd_custom_editor_mgr.h"
#include "ui/windows/map_editor/edited_folder.h"
#include "ui/windows/map_editor/wnd_map_debug.h"
#include "ui/windows/map_editor/wnd_rpg_map_size.h"
#include "ui/windows/map_editor/wnd_rpg_save.h"
#include "ui/windows/menu/wnd_game_diy.h"
#include "ui/windows/menu/wnd_new_save.h"
#include "ui/windows/menu/wnd_select_save.h"
#include "ui/windows/menu/wnd_setting.h"
#include "ui/windows/panels/panel_thing_info2.h"
#include "ui/windows/panels/produce_main_panel.h"
#include "ui/windows/panels/wnd_view_elixir_gas.h"
#include "ui/windows/search/search_main_panel.h"
#include "ui/windows/teaching/wnd_teaching.h"
#include "ui/windows/tools/wnd_console_window.h"
#include "ui/windows/tools/wnd_gm2.h"
#include "uikit/root.h"

namespace Tolvaran {

// Builds the main screen once and puts together its system menu. OnInit creates UIInfo first,
// because the panels and the init methods that follow take their widgets from it, and it ends by
// choosing the screen's mode from GameWatch. initModeButtons then shows what only some kinds of
// game have, and fills the building menu for Build and Create. The system menu isn't kept:
// ShowMainMenu asks systemPanelItems for a fresh list at each opening, so its entries follow the
// modes of that moment.
void Wnd_GameMain::OnInit() {
  addTemperatureTags();
  bringToFontOnClick = openani = false;
  UIInfo = UI::InGame::UI_WindowGameMain::CreateInstance();
  set_contentPane(UIInfo);
  fill();
  auto& info = *UIInfo;

  PanelThingInfo = new Panel_ThingInfo(info.m_thinginfo);
  PanelThingInfo2 = new Panel_ThingInfo2(info.m_thinginfo2);
  ProduceMainPanel = new Tolvaran::ProduceMainPanel(info.m_ProduceMain);
  MiniMap = new Panel_MiniMap(info.miniMap());
  ResTree = new Panel_ResTree(&info);
  SearchMainPanel = new Tolvaran::SearchMainPanel(info.searchPanel());
  Builds = new BuildMenu(info.m_MainList);
  Heads = new NpcHeadList(&info);
  initMenu();
  initCommands();
  initConfirm();
  initNews();
  initAims();
  initSmallButtons();
  initModeButtons();
  initWaysHome();
  mapInfo_.Init(&info);
  cityStory_.Init(info.m_citystory);

  info.m_teambnt->onClick().add(this, &Wnd_GameMain::toggleTeams);
  info.m_guanxing->onClick().add(this, &Wnd_GameMain::OpenOrCloseFengShui);
  info.m_search->onClick().add(this, &Wnd_GameMain::SearchItem);
  info.m_F->m_title->set_promptText(TFMgr::Get("查找物品"));
  info.m_F->m_title->on(UI::EventType::Submit).add(this, &Wnd_GameMain::SearchItem);
  // The next word takes the place of the last one.
  auto entered = std::make_shared<bool>();
  // Gaining the focus raises the flag, and the first click after that lowers it and selects the
  // whole text. Further clicks find it lowered and can place the cursor within the word. The flag
  // is shared because both handlers need it long after OnInit has returned.
  info.m_F->m_title->onFocusIn().add([entered] { *entered = true; });
  info.m_F->m_title->onClick().add([entered, field = info.m_F->m_title.get()] {
    if (std::exchange(*entered, false)) field->setSelection(0, -1);
  });
  info.m_immortallevel->onClick().add(
      [] { Wnd_GameDIY::ShowWnd({}, GameEventMgr::Instance->GetDifPack(), true, AffixMgr::Instance->CurSaveAffix); });
  // A function rather than a fixed text, so the season and the days left are read when the tip is
  // asked for.
  info.today()->setTooltip([](Element*, const Value&) {
    auto& weather = *World::Instance->Weather;
    // The numbers in the text are not in reading order: {0} is the days left and {1} the season,
    // though the season is shown first.
    return formatText(TFMgr::Get("{1}季\n剩余{0}天"), weather.GetSeasonDays(),
                      TFMgr::Get(GameDefine::sessontxt[int(weather.GetSeason())]));
  });

  addCommentInlet(info.m_Clock, CommentMgr::GetCommentData({CommentMainUITypes::WorldTime}));
  info.m_Clock->setTooltip([](Element* clock, const Value&) { return UpdateCommentTips(clock, {}); });

  auto mode = GameWatch::Instance()->Mode;
  // Every mode other than RPG and Fight counts as Playing here. It comes last, when the panels and
  // buttons above exist.
  SetGameMode(mode == g_emGameMode::RPG ? Adventuring : mode == g_emGameMode::Fight ? Fighting : Playing);
}

void Wnd_GameMain::initSmallButtons() {
  auto& small = *UIInfo->m_MiniBtns;
  // Gathered once, when the screen is made. The challenge window gets the packs as plain numbers.
  auto closedPacks = List<int>::make();
  for (auto pack : DifficultyMgr::ClosedDLC) closedPacks.Add(int(pack));
  small.challengesButton()->onClick().set([closedPacks] { showWindow<Wnd_Challenge>(Value(nullptr), closedPacks); });
  small.m_helpBtn->onClick().set([] { showWindow<Wnd_Help>(); });
  small.m_EnterBook->onClick().set([] { showWindow<Wnd_TreasureBook>(-1); });
  small.m_elixirGasBtn->onClick().set([] { showWindow<Wnd_ViewElixirGas>(); });
  UIInfo->m_notebook->onClick().set([] { showWindow<Wnd_NoteBook>(); });
  // A challenge that was begun among the lessons has no save that could be written over.
  const bool hasSave = World::Instance->GameMode != g_emGameMode::Challenge || GameWatch::Instance()->LoadFileID != 0;
  // This leans on the order of g_emGameMode: modes up to Challenge may show the button, so the
  // place given to a new mode decides whether it does. A Challenge world with LoadFileID 0 has it
  // hidden in any case.
  UIInfo->m_saving->set_visible(GameWatch::Instance()->Mode <= g_emGameMode::Challenge && hasSave);
  UIInfo->m_saving->onClick().add([] {
    // A click during a save is dropped, so no second one starts on top of it.
    if (!GameWatch::Instance()->Saving) Wnd_SelectSave::saveAgain();
  });
}

// The buttons that only some kinds of game have, such as free building.
void Wnd_GameMain::initModeButtons() {
  auto mode = GameWatch::Instance()->Mode;
  UIInfo->m_creatback->set_visible(mode == g_emGameMode::Create);
  if (mode == g_emGameMode::Create) UIInfo->m_creatback->onClick().add([] { Wnd_CustomEditorMgr::returnFromMap(); });
  bool buildsFreely = mode == g_emGameMode::Build || mode == g_emGameMode::Create;
  // The building menu serves three modes: Build, Create and EditorRPG.
  UIInfo->m_buildmenu->set_visible(buildsFreely || mode == g_emGameMode::EditorRPG);
  UIInfo->mapSettings()->set_visible(mode == g_emGameMode::EditorRPG);
  UIInfo->messageBox()->set_visible(mode != g_emGameMode::EditorRPG);
  // The map editor sets itself up in initMapEditor, and none of the entries below are added for
  // it.
  if (mode == g_emGameMode::EditorRPG) return initMapEditor();
  if (!buildsFreely) return;
  UIInfo->m_buildmenu->set_x(340);  // beside the people and the stores

  // Takes untranslated texts and looks them up here. act is captured by value, since the reference
  // ends with this call while the button is clicked much later.
  auto add = [this](const char* name, const char* desc, const Action<>& act) {
    auto button = UIInfo->m_buildmenulist->addItemFromPool();
    button->set_text(TFMgr::Get(name));
    button->set_tooltip(TFMgr::Get(desc));
    button->onClick().set([act] { act(); });
  };
  auto addStory = [&](const char* name, const char* desc, const char* story) {
    // A story that isn't among the loaded ones gets no button, so a click can't ask for one that
    // is absent.
    if (MapStoryMgr::m_mapStories.ContainsKey(story))
      add(name, desc, [story] { MapStoryMgr::Instance->TriggerStorySelection(story); });
  };
  addStory("时间变化", "调整当前时间", "BuildMode_ChangeTime");
  addStory("季节变化", "更换当前季节", "BuildMode_ChangeSeason");
  addStory("天气变化", "更换天气", "BuildMode_ChangeWeather");
  add("生成物品", "生成随机原材料的物品。", &Wnd_GameMain::UpdateItemMenu);
  add("拍照模式", "拍照模式。", [] { showWindow<Wnd_Camera>(); });
}

// Two modes are consulted: GameWatch's says what is being played now, World's says what kind of
// game it belongs to. Entries stand in the order in which they are added, so moving a block moves
// its buttons.
List<Ref<SystemPanelItemData>> Wnd_GameMain::systemPanelItems() const {
  using Mode = g_emGameMode;
  Mode app = GameWatch::Instance()->Mode, world = World::Instance->GameMode;
  bool away = app == Mode::Fight || app == Mode::RPG;

  auto items = List<Ref<SystemPanelItemData>>::make();
  // The label is translated, but the name falls back to the untranslated text, so it stays the
  // same in each language. The camera entry is labelled from "拍照模式" and named "Photo".
  auto add = [&](const char* text, const char* icon, const Action<>& act, const char* name = nullptr) {
    items.Add(new SystemPanelItemData(TFMgr::Get(text), icon, act, name ? name : text));
  };
  auto addWindow = [&](const char* text, const char* icon, const WindowOpener& open, const char* name = nullptr) {
    // An empty opener adds no entry at all, rather than a button that does nothing.
    if (open) add(text, icon, open, name);
  };
  bool testing = GEnv::get_EnableTest();
  if (testing) addWindow("控制台", "icon/clockwork", opener<Wnd_ConsoleWindow>());
  addWindow("拍照模式", "icon/eye-target", opener<Wnd_Camera>(), "Photo");
  addWindow("成就", "icon/trophy-cup", opener<Wnd_AchievementsEntrance>());
  // A Normal world played in Normal mode gets both saving and loading. The same world while
  // GameWatch says Fight gets neither, because away is true.
  if (!away && (world == Mode::Normal || world == Mode::HardCore || world == Mode::Build)) {
    addWindow("存档", "icon/save", opener<Wnd_SelectSave>());
    add("读档", "icon/scroll-unfurled", [] { Wnd_NewSave::get_Instance()->ShowSaveWnd(Wnd_NewSave::Load); });
  }
  if (!away && world == Mode::EditorRPG) {
    add("新建地图", "icon/mountains", [] { Wnd_RPGMapSize::DoShow(); });
    add("地图存储", "icon/save", [] { Wnd_RPGSave::ShowSaveWnd(Wnd_RPGSave::Saving, EditedFolder::root()); });
    add("地图读取", "icon/save", [] { Wnd_RPGSave::ShowSaveWnd(Wnd_RPGSave::Loading, EditedFolder::root()); });
    add("地图测试", "icon/walking-boot", [] { Wnd_MapDebug::get_Instance()->ShowDebug(); });
  }
  // The pack is captured, so the window shows the difficulty found when the menu was built. The
  // other two arguments are read at the click.
  if (Ref<DifficultyPack> pack = GameEventMgr::Instance->GetDifPack(); pack && world == Mode::Normal)
    add("查看难度", "icon/checklist", [pack] {
      Wnd_GameDIY::ShowWnd({}, pack, true, AffixMgr::Instance->CurSaveAffix,
                           MutationMgr::Instance->HasChosenTriggerType);
    });
  if (world != Mode::Build) addWindow("系统设置", "icon/cog", opener<Wnd_Setting>());
  if (!away && app != Mode::Create && app != Mode::Build) addWindow("教程", "icon/white-book", opener<Wnd_Teaching>());
  // Create has its own way out below, back to the editor, so the main menu isn't offered there. A
  // fight offers the return to the school instead.
  if (!away && app != Mode::Create)
    add("返回主菜单", "icon/temple-gate", [] { GameWatch::Instance()->askBack2Menu(); });
  if (app == Mode::Create) add("返回", "icon/return-arrow", [] { Wnd_CustomEditorMgr::returnFromMap(); });
  if (app == Mode::Fight) add("返回门派", "icon/temple-gate", [] { Back2School(); });
  // The testing entries frame the list: the console comes first and these two come last.
  if (testing) {
    add("工具面板", "icon/anvil", &TestManager::ShowTools);
    addWindow("秘闻事件选择工具", "icon/scroll-unfurled", opener<Wnd_GM2>());
  }
  return items;
}

void Wnd_GameMain::ShowMainMenu() {
  // While a story selection is the topmost window the menu stays shut, so the choice can't be
  // covered by it. brokenOut lifts this.
  if (auto root = Root::instance(); !root->brokenOut && as<Wnd_StorySelect>(root->get_topWindow())) return;
  // Both the selection on the map and the main screen's own are dropped before the panel comes up.
  UILogicMgr::Instance->BasicMode->ClearSelect();
  CancelSelect();
  Wnd_SystemPanel::Show(systemPanelItems());
}

}  // namespace Tolvaran
