#pragma once
#include "defs/ui_lists.h"
#include "ui/bindings/UI_WindowGameMain.h"
#include "ui/framework/window.h"
#include "ui/windows/panels/panel_thing_info.h"

namespace Tolvaran {

namespace UI::InGame {
class UI_bnt_building;
}

// The main screen of a running game: heads of the disciples, clock, speed, orders, news and the small map.
// Files: wnd_game_main.cpp (its life, clock, news), wnd_game_main_heads.cpp, wnd_game_main_commands.cpp.
class Wnd_GameMain : public Window {
  GAME_CLASS(Wnd_GameMain)
 public:
  static Wnd_GameMain* get_Instance();  // null while no game's interface exists
  static bool get_HasInstance();
  static void ShowWnd();
  static void ShowOrUpdateWnd();
  static void HideWnd();

  Ref<UI::InGame::UI_WindowGameMain> UIInfo;  // null until the first showing
  Ref<Panel_ThingInfo> PanelThingInfo;

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnDispose() override;

  void ShowMainMenu();

  // --- Clock ---
  void UpdateClock();
  void UpdateWeathers();

  // --- News ---
  void UpdateMessageCount() { needupdatemessage = true; }
  void SetMessageCount(int count, int index);  // 0 warnings, 1 notices, 2 tips, 3 all

  // --- The line that says what the pointer does on the map ---
  void BeginHeadMsg(const Str& basetxt);
  void ChangeHeadMsg(const Str& txt);
  void LastHeadMsg() { ChangeHeadMsg(lastHeadMsg); }
  Str GetHeadMsg() const;
  void EndHeadMsg();
  void ChangeHeadMsgIcon(const Str& icon);

  // --- Orders ---
  void UpdateCMDS();
  void SelectCMD(const Str& name);  // as if the player clicked it
  int get__BtnSelectIndex() const { return btnSelectIndex; }
  void set__BtnSelectIndex(int v);  // 1: the counterparts that Ctrl shows

  static bool Unlocked(UIMainMenuListDef_Data* entry);
  static bool FitsGame(UIMainMenuListDef_Data* entry, bool editing);
  static void StartOrder(UIMainMenuListDef_Data* entry);  // the map waits for the player to show where

  // --- The build menu (wnd_game_main_build.cpp) ---
  bool builduistop = false;  // it is open and holds the game
  void OpenBuild();
  void CloseBuild();
  void UpdateList(const Str& type);
  void UpdateMainListLable(const Str& label);
  void UpdateStuffList();

  // --- What was laid out on the map waits for these (wnd_game_main_confirm.cpp) ---
  void OnClickDo();
  void OnClickCancel();

  // --- Heads of the disciples ---
  void UpdateNpcs();
  static bool ShowAsDisciple(Npc* npc);
  static Str GetNpcHeadTip(Npc* npc);

 private:
  void fillHead(int index, Element* entry);
  void clickHead(UI::Event* event);
  void followHead(UI::Event* event);
  void initBuild();
  void showEntry(UIMainMenuListDef_Data* entry, UI::InGame::UI_bnt_building* item);
  void chooseEntry(UIMainMenuListDef_Data* entry);  // null: none
  void initConfirm();
  void updateConfirm();
  void showMessages();
  void clickMessage(UI::Event* event);
  void removeMessage(UI::Event* event);
  void showSelection();
  void updateMap();
  void clickMap(UI::Event* event);
  void save();
  void onWeather(Thing*, const List<Value>&) { UpdateWeathers(); }

  List<Ref<Npc>> heads_ = List<Ref<Npc>>::make();
  bool needupdatemessage = false;
  int lastFrame = -1, btnSelectIndex = 0;
  Str HeadMsgBase, lastHeadMsg;
  Str listType, listLabel, LastStuff;  // of the build menu
  List<Ref<UIMainMenuListDef_Data>> showdatas = List<Ref<UIMainMenuListDef_Data>>::make();
  Ref<UIMainMenuListDef_Data> chosen_;
};

}  // namespace Tolvaran
