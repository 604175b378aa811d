#pragma once
// The card of one member of the party: portrait, name, health and energy.
#include "ui/bindings/UI_Panel_RoleState_RPG.h"
#include "ui/framework/panel_base.h"

namespace Tolvaran {

class Npc;
class NpcRolepaintUI;

class Panel_RoleState_RPG : public Panel_Base {
  GAME_CLASS(Panel_RoleState_RPG)
 public:
  enum InfoPage { Properties, Social, Health, Practice, Equipment };  // of the window of a person

  Panel_RoleState_RPG() = default;
  Panel_RoleState_RPG(UI::InGame::UI_Panel_RoleState_RPG* panel, const Action<>& takeTheLead);

  void UpdateData(OrNull<Npc> npc, bool isSimple);
  void SelectNpc(int page);
  void OnUpdate(float dt) override;

 private:
  Ref<Npc> npc_;
  Ref<UI::InGame::UI_Panel_RoleState_RPG> panel_;
  Ref<NpcRolepaintUI> portrait_;
};

}  // namespace Tolvaran
