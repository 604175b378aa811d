#pragma once
#include "ui/bindings/UI_Panel_NpcMood.h"
#include "ui/windows/npc/npc_page.h"

namespace Tolvaran {

// Somebody's mood and its causes.
class Panel_NpcMood : public NpcPage {
  GAME_CLASS(Panel_NpcMood)
 public:
  Ref<UI::InGame::UI_Panel_NpcMood> Panel;

  explicit Panel_NpcMood(UI::InGame::UI_Panel_NpcMood* p);
  void UpdateData(Npc* n);
  void OnUpdate(float dt) override;

 private:
  Str GetTip(const List<Value>& moods) const;
  float listed_ = 0;  // the sum of all causes
};

}  // namespace Tolvaran
