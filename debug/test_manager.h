#pragma once
// The developers' menu of commands. It exists only while the test switch is on (GEnv), and the tool window shows it.
// Its branches are in debug/commands/.
#include "game/i_manager_module.h"
#include "ui/windows/tools/gm_menu_data.h"
#include "uikit/popup_menu.h"

namespace Tolvaran {

class AreaBase;
class Npc;
class Thing;
class TestOverlay;

class TestManager : public IManagerModule {
  GAME_CLASS(TestManager)
 public:
  static TestManager* get_Instance();  // null while no game exists

  List<Ref<GM_MenuData>> Roots = List<Ref<GM_MenuData>>::make();
  List<Str> TestBuilding = List<Str>::make(), TestPlant = List<Str>::make();  // stand on a test map from the start
  int count = 0;                                                              // of the messages that tests have made
  Str lastplace, laststory;                                                   // as typed last
  List<Ref<Npc>> WorkNpcs = List<Ref<Npc>>::make();  // at the places of a building that was tried

  // For scripts to set: what some commands look at
  Ref<Npc> npc;
  Ref<AreaBase> area;
  Ref<Thing> atktarget;

  void InitConfig() override {}
  void Init() override;
  void OnBeginRun() override;
  void Render(float dt) override;
  void Destroy() override;
  bool get_NotPauseRender() const override { return true; }

  void InitMenu();
  static void ShowTools();         // the tool window with these commands
  void ShowMenu();                 // the same in small menus at the pointer; scripts open it
  static Thing* GetSelectThing();  // what the commands work on: selected on the map, or null
  void GameStart();                // fills a test map

 private:
  void showMenu(const List<Ref<GM_MenuData>>& entries);

  Ref<TestOverlay> overlay_;
  Ref<UI::PopupMenu> menu_;
};

}  // namespace Tolvaran
