#pragma once
#include "ui/bindings/UI_WindowGameMain.h"
#include "ui/framework/window.h"
#include "ui/windows/panels/panel_thing_info.h"

namespace Tolvaran {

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
};

}  // namespace Tolvaran
