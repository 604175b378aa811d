#pragma once
#include "ui/bindings/UI_panel_NpcInfo.h"
#include "ui/framework/starof_david.h"
#include "ui/windows/npc/npc_page.h"

namespace Tolvaran {

// Who somebody is: age, base values, skills, traits and past.
class Panel_NpcInfoPanel : public NpcPage {
  GAME_CLASS(Panel_NpcInfoPanel)
 public:
  Ref<UI::InGame::UI_panel_NpcInfo> Panel;

  explicit Panel_NpcInfoPanel(UI::InGame::UI_panel_NpcInfo* p);
  void UpdateData(Npc* n);
  void UpdateSkill();
  void UpdateObsessionMind();
  void OnUpdate(float dt) override;

 private:
  void showFigures();
  void showLives();  // what was chosen for him before the game
  void showEntries();

  Ref<StarofDavid> SoDObj;
  bool needupdate = false;
};

}  // namespace Tolvaran
