#pragma once
#include "ui/bindings/UI_NpcHealthPanel.h"
#include "ui/windows/npc/npc_page.h"

namespace Tolvaran {

class NpcBodyPart;

// What a body can still do, and where it is hurt.
class Panel_NpcHealth : public NpcPage {
  GAME_CLASS(Panel_NpcHealth)
 public:
  Ref<UI::InGame::UI_NpcHealthPanel> Panel;

  explicit Panel_NpcHealth(UI::InGame::UI_NpcHealthPanel* p);
  void UpdateData(Npc* me);
  void OnUpdate(float dt) override;

 private:
  void UpdateFunctions();
  void addPart(NpcBodyPart& part, bool lost);
  Str GetTip(NpcDamage& wound) const;
};

}  // namespace Tolvaran
