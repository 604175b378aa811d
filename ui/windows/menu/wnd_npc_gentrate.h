#pragma once
#include "ui/bindings/UI_NpcGenerate.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/menu/panel_npc_property_panel.h"

namespace Tolvaran {

class NpcRandomMechine;

// The player looks at the first disciples, changes them, and enters the game with them.
class Wnd_NpcGentrate : public SingletonWindowEx<Wnd_NpcGentrate, UI::InGame::UI_NpcGenerate> {
  GAME_CLASS(Wnd_NpcGentrate)
 public:
  Ref<NpcRandomMechine> Mechine;
  bool Frist = false;  // they begin a new game
  Ref<Panel_NpcPropertyPanel> NpcPropertyPanel;

  static void Begin(NpcRandomMechine* people, bool first);

  void InitData(NpcRandomMechine* mechine);
  void RefreshNpcCount() { InitData(Mechine); }
  void ClearNpcSolt(int count);  // 0: as many as the experiences of the lead ask for
  void RandomNpc(int index);
  void UpdateNpcsMaxSkillScore();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void select(int index);
  int selected() const;
  void markLead();
  void rename();
  void clickOK();
  void warnAboutNumber();
  void enter();
  void OnNpcSlotChanged(Thing* thing, const List<Value>& args);

  bool isButtonClicked = false, pause = false;
  bool randoming = false;  // changes of the number wait in newslot
  int newslot = 0;
};

}  // namespace Tolvaran
