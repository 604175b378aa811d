#pragma once
#include "ui/bindings/UI_Panel_NpcFavour.h"
#include "ui/windows/npc/npc_page.h"

namespace Tolvaran {

class NpcRelationData;

// What somebody thinks of one other, and why.
class Panel_NpcRelation : public NpcPage {
  GAME_CLASS(Panel_NpcRelation)
 public:
  Ref<UI::InGame::UI_Panel_NpcFavour> Panel;

  explicit Panel_NpcRelation(UI::InGame::UI_Panel_NpcFavour* p);
  static constexpr float Span = 200;  // favour goes from -100 to 100
  Ref<Npc> him;

  void UpdateData(OrNull<Npc> me, OrNull<Npc> h);
  void OnUpdate(float dt) override;

 private:
  NpcRelationData* relation() const;
  Str GetTip(const List<Value>& labels) const;
};

}  // namespace Tolvaran
