#pragma once
// The developers' menu of commands. It exists only while the test switch is on (GEnv), and the tool window shows it.
// Its branches are in debug/commands/.
#include "game/i_manager_module.h"
#include "ui/windows/tools/gm_menu_data.h"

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
  List<Str> TestBuilding, TestPlant;                 // stand on a test map from the start
  int count = 0;                                     // of the messages that tests have made
  Str lastplace, laststory;                          // as typed last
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
  static void ShowTools();  // the tool window with these commands
  static Thing* GetSelectThing();
  void GameStart();  // fills a test map

 private:
  Ref<TestOverlay> overlay_;
};

}  // namespace Tolvaran
