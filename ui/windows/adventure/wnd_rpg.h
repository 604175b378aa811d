#pragma once
// The screen of an adventure: the party, what its leader can do, the enemies, and the thing that is selected.
#include "ui/bindings/UI_WindowRPG.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/adventure/enemy_list.h"
#include "ui/windows/adventure/map_skills.h"
#include "ui/windows/adventure/panel_role_state_rpg.h"
#include "ui/windows/adventure/panel_thing_info_rpg.h"
#include "ui/windows/adventure/powers_bar.h"

namespace Tolvaran {

class Wnd_RPG : public SingletonWindowEx<Wnd_RPG, UI::InGame::UI_WindowRPG> {
  GAME_CLASS(Wnd_RPG)
 public:
  static inline int isflying = 0;  // what the player wishes; the leader follows when the place allows it
  HIDDEN MapSkills mapSkills;
  HIDDEN CountDown countDown;

  void UpdatePlayerData(Npc* npc, const List<Ref<Npc>>& npcs);
  void UpdateThingInfo(OrNull<Thing> selectedThing, const List<Ref<Thing>>& selectedThingList);
  void passLeadTo(Npc* member);
  void ChangeMoveState();
  void DoSprint();
  void StopJob();
  void QuickAtk();
  void SelectEnemyNcp() { enemies_.selectNext(); }

  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnHide() override;
  void OnUpdate() override;

 private:
  void bindInfoPages();
  void bindPickers();
  void showOthers();
  void showCultivation();
  void showTreasures();
  void switchTo(int index);
  void UpdateFly();

  Ref<Npc> leader_;
  List<Ref<Npc>> others_ = List<Ref<Npc>>::make();  // a ring that goes on from the leader
  Ref<Panel_RoleState_RPG> leaderCard_;
  List<Ref<Panel_RoleState_RPG>> cards_ = List<Ref<Panel_RoleState_RPG>>::make();
  Ref<Panel_ThingInfo_RPG> thingPanel_;
  PowersBar powers_;
  EnemyList enemies_;
  EventWatch events_;
};

}  // namespace Tolvaran
