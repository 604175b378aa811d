#pragma once
// The main screen of a running game. Its larger regions are classes of their own (BuildMenu, NpcHeadList, the panels);
// each section below has its file, wnd_game_main_SUBJECT.cpp.
#include "defs/ui_lists.h"
#include "ui/bindings/UI_WindowGameMain.h"
#include "ui/framework/cadence.h"
#include "ui/framework/system_panel_item_data.h"
#include "ui/framework/window.h"
#include "ui/windows/hud/arrow_buttons.h"
#include "ui/windows/hud/city_story_panel.h"
#include "ui/windows/hud/map_info_panel.h"
#include "ui/windows/hud/slow_fight_watch.h"
#include "ui/windows/panels/panel_thing_info.h"

namespace Tolvaran {

enum class g_emEvent;

namespace UI::InGame {
class UI_Bnt_NpcHead;
class UI_WndBnt_Menu_a;
}  // namespace UI::InGame

class BuildMenu;
class MapSprite;
class NpcHeadList;
class Panel_MiniMap;
class Panel_ResTree;
class Panel_ThingInfo2;
class ProduceMainPanel;
class SearchMainPanel;
class WeatherData;
class Wnd_MessageBox;

class Wnd_GameMain : public Window {
  GAME_CLASS(Wnd_GameMain)
 public:
  enum Page { Playing, Fighting, Adventuring, Building, InMode, InModeFighting };

  static Wnd_GameMain* get_Instance();  // null while no game's interface exists
  static bool get_HasInstance();
  static Wnd_GameMain* get_Ready();  // null until it has been shown once
  static void ShowWnd();
  static void ShowOrUpdateWnd();
  static void HideWnd();

  Wnd_GameMain();
  ~Wnd_GameMain() override;

  // Null until the first showing
  Ref<UI::InGame::UI_WindowGameMain> UIInfo;
  Ref<Panel_ThingInfo> PanelThingInfo;
  Ref<Panel_ThingInfo2> PanelThingInfo2;
  Ref<Tolvaran::ProduceMainPanel> ProduceMainPanel;
  Ref<Panel_MiniMap> MiniMap;
  Ref<Panel_ResTree> ResTree;
  Ref<Tolvaran::SearchMainPanel> SearchMainPanel;
  Ref<BuildMenu> Builds;
  Ref<NpcHeadList> Heads;
  Ref<Wnd_MessageBox> Messages;
  bool isDirty = true;  // the settings have changed

  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;
  void OnDispose() override;
  void Hear(const Str& what, const Value& value);  // from the simulation
  void SetGameMode(int index);                     // a Page
  void SetGameMode(int index, int behind);
  void EnterImmerseMode();
  void ExitImmerseMode();

  // --- setup ---
  void OnInit() override;
  void ShowMainMenu();  // saving, settings, leaving

  // --- windows: which lies on top ---
  Ref<Window> LastWin;  // the topmost that can be closed
  static void AddTopTipWin(OrNull<Window> window);
  static void RemoveTopTipWin(Window* window);
  static void ClearTopTips();
  void CheckTopWindow();

  // --- menu: the round buttons, and what is selected ---
  static inline bool Esc = false;  // counts as a press of Escape
  void Cancel();                   // raises it for a frame
  void UpdateMainList(const Str& name);
  void DisSelect(const Str& name = {});
  UI::InGame::UI_WndBnt_Menu_a* GetMainMenuBtn(const Str& name) const;
  void SetMainBntMsg(const Str& name, int owner, const Str& msg);
  void CancelSelect(bool showcmd = true, bool closebuild = true);
  void ShowThings(const List<Ref<Thing>>& things);
  void ShowThingInfo(OrNull<Thing> t, OrNull<AreaBase> a);
  void ShowPanelInfo2(OrNull<Thing> thing, OrNull<AreaBase> area, bool showcmd);
  void HidePanelInfo2();
  void SetShowProduceOrSearch(int index);
  void SearchPanelOpen();
  void SearchPanelClose();
  void ProducePanelClose();

  // --- commands: the bar of orders, the build menu, the speed ---
  bool builduistop = false;  // the build menu is open and holds the game
  void UpdateCMDS();
  void SelectCMD(const Str& name);  // as if the player clicked it
  void BackToSelectMode();
  int get__BtnSelectIndex() const { return btnSelectIndex; }
  void set__BtnSelectIndex(int v);  // 1: the counterparts that Ctrl shows
  void SetCmdTipsState(const Str& tips, bool visible);
  void OpenBuild();
  void BuildPanelOpen() { OpenBuild(); }
  void CloseBuild();
  void ClearBuildState();
  void UpdateList(const Str& type);
  void UpdateMainListLable(const Str& lable);
  void DoChangeSpeed(int level);
  void SpeedP() { stepSpeed(-1); }
  void SpeedN() { stepSpeed(1); }
  static bool Unlocked(UIMainMenuListDef_Data* entry);
  static bool FitsGame(UIMainMenuListDef_Data* entry, bool editing);
  static void StartOrder(UIMainMenuListDef_Data* entry);  // the map waits for the player to show where

  // --- confirm: what was laid out on the map waits for these; the line that says what the pointer does ---
  void OnClickDo();
  void OnClickPaste();
  void OnClickCancel();
  void ShowCancelBtn();
  void HideCancelBtn();
  void ActivePhoneBtns(bool active);
  void SetCountTxtData(int max);
  void SetCountTxtAction(const Action<int>& act) { onCount_ = act; }
  void BeginHeadMsg(const Str& basetxt);
  void ChangeHeadMsg(const Str& txt);
  void LastHeadMsg() { ChangeHeadMsg(lastHeadMsg); }
  Str GetHeadMsg() const;
  void EndHeadMsg();
  void ChangeHeadMsgIcon(const Str& icon);

  // --- people: heads and groups ---
  void UpdateNpcs();
  bool get_ShowDisciple() const;
  void set_ShowDisciple(bool v);
  bool get_ShowWorker() const;
  void set_ShowWorker(bool v);
  int get_NpcSortType() const;
  void set_NpcSortType(int v);
  static int get_NpcHeadMode();  // 0 small; 1 names; 2 and 3 names and jobs in turn
  static void set_NpcHeadMode(int v);
  static void ReturnNormalMode();
  static void UpdateNpcHead(UI::InGame::UI_Bnt_NpcHead* item, Npc* npc);
  static bool ShowAsDisciple(Npc* npc);
  static Str GetNpcHeadTip(Npc* npc);

  // --- surroundings: clock, weather, the cell that was clicked ---
  bool openFengshui = false;
  void UpdateClock();
  void UpdateWeathers();
  static Str GetWeatherTip(WeatherData* weather);
  void UpdateGridInfo(bool MustUpdate = false);
  void OpenOrCloseFengShui();

  // --- stock ---
  bool WillUpdateNeed = true;
  void UpdateNeed();
  void SearchItem();

  // --- news ---
  void UpdateMessageCount() { needupdatemessage = true; }
  void SetMessageCount(int count, int index);  // 0 warnings, 1 notices, 2 tips, 3 all
  void ShowMessage();
  void SetChainTxtShow(int count);
  int get_HasAttacker() const { return hasattacker; }
  void set_HasAttacker(int v);
  bool AddAttackerMsg(const List<int>& thingids);
  HIDDEN void explainAlarm(const Str& whoAttacks);
  void ClickAttacker();

  // --- away: leaving a map, what is told of an adventure's map, and the stories of regions ---
  static void Back2School();
  static void LeaveMap();
  void SetRPGMapInfoTitle(const Str& title) { mapInfo_.setTitle(title); }
  void SetRPGMapInfoDesc(const Str& desc) { mapInfo_.setDescription(desc); }
  void SetRPGMapInfoContent(const Str& content) { mapInfo_.setContent(content); }
  void AddRPGMapInfoContent(const Str& text) { mapInfo_.addContent(text); }
  void RefreshRPGMapInfoVisible() { mapInfo_.refresh(); }
  void SetCitystoryShow(bool show) { cityStory_.setCovered(!show); }

  // --- the menus of the sandbox and of the adventure editor ---
  static void UpdateItemMenu();
  static void UpdateRPGWeather();
  static void UpdateRPGMenu();
  static void UpdateRPGNPCMenu();

  // --- mutations ---
  static bool get_IsShowMutationDetailBtn();
  void UpdateMutationDetailBtnInfo();

  // --- aims: of beginners, of the task book, of tutorials ---
  void UpdateTask();
  void ShowTeachPanel(const Str& title, const Str& desc);
  void HideTeachPanel();

 private:
  void listen(bool on);
  void onEvent(g_emEvent event, Thing*, const List<Value>& objs);
  void RefreshUIShow();
  void RefreshTitleVisable();
  void initSmallButtons();
  void initModeButtons();
  void initMapEditor();
  void initWaysHome();
  void showWhetherTheyCanLeave();
  void initMenu();
  void OnUIModeChange(int mode);
  void __clickSelectMenu(UI::Event* event);
  void dimMenu();  // what can't be used yet
  void showSelection();
  void initCommands();
  void stepSpeed(int by);
  void initConfirm();
  void updateConfirm();
  void toggleTeams();
  void ClickTeam(int key);
  void showCell(int key);
  void showElements(int key);
  void updateBagua();
  void initNews();
  void showMessages();
  void stepAttackers();
  void initAims();
  void showFollowedTask();
  void OnFogChange(float dark);

  List<Ref<SystemPanelItemData>> systemPanelItems() const;
  Set<Str> MainMenuMsgCount = Set<Str>::make();
  Str HeadMsgBase, lastHeadMsg;
  Action<int> onCount_;
  Ref<MapSprite> SelectFloor;
  List<int> OwnerNpc = List<int>::make();  // who is attacked
  SlowFightWatch slowFight_;
  MapInfoPanel mapInfo_;
  ArrowButtons arrows_;
  CityStoryPanel cityStory_;
  Cadence often_{0.1f}, seldom_{1};
  float attacktimr = 0;
  int esctime = 0, lastFrame = -1, btnSelectIndex = 0, lastkey = 0, lastindex = 0, hasattacker = 0, looknpcnum = 0;
  bool needupdatemessage = false, showedThings_ = false;
};

}  // namespace Tolvaran
