#pragma once
#include "ui/actions/thing_ui_action_bnt_base.h"
#include "ui/bindings/UI_ThingInfo2.h"
#include "ui/framework/cadence.h"

namespace Tolvaran {

class Npc;

// The small panel of the target that the player points at while directing people, with what they can do to it.
// Files: panel_thing_info2.cpp, panel_thing_info2_actions.cpp.
class Panel_ThingInfo2 : public Object {
  GAME_CLASS(Panel_ThingInfo2)
 public:
  explicit Panel_ThingInfo2(UI::InGame::UI_ThingInfo2* info2);
  Panel_ThingInfo2() = default;

  Ref<UI::InGame::UI_ThingInfo2> Panel;
  Ref<Thing> _thing;
  Ref<AreaBase> _area;

  void Show(OrNull<Thing> thing, OrNull<AreaBase> area, bool showcmd);
  void Hide();
  void OnUpdate();

  static Npc* GetInControlNpc();
  static void DoAttackEnemy(Thing* t);
  static void AttackNpc(Npc* t, Npc* attacker);

 private:
  void UpdateInfo();
  void UpdateThingCMD();
  void showOdds();

  Ref<Thing> weighed_;
  Cadence weighing_{0.1f};
};

}  // namespace Tolvaran
