#pragma once
#include "npc/evolution/animal_thoughts.h"
#include "ui/bindings/UI_NpcPracticePanel.h"

namespace Tolvaran {

// What the cultivation tab shows of an animal that thinks: its essence, its aggregates, the final nodes that the
// player fuses of them, and the button that opens its mind.
class ThinkingAnimalPage : public Object {
  GAME_CLASS(ThinkingAnimalPage)
 public:
  explicit ThinkingAnimalPage(UI::InGame::UI_NpcPracticePanel* panel);

  void forget() { npc = nullptr; }  // the next update begins anew
  void OnUpdate_Ys(Npc* animal);
  void OnUpdate_Ys_ToHuman(Npc* halfDemon);  // its coming thunder, on whatever page

 private:
  static constexpr int Slots = 10;

  AnimalToHuman& mind() const;
  void Ys_ResetPracticePanel();
  void showAggregates();
  void showFinals();
  Str GetYsFNodeTip(int slot) const;

  void ClickOnAgg(ThinkAggregate* aggregate);
  void OpenFNodeCreate();
  void HideFNodeCreate();
  bool IsSelect3Agg() const;
  void ClickFNodeYes();
  void AddFNode();
  void flyTo(UI::InGame::UI_A2HFNode* place);

  Str GetToHumanTip() const;
  void ClickToHuman();

  Ref<UI::InGame::UI_NpcPracticePanel> Panel;
  Ref<Npc> npc;
  List<Ref<UI::InGame::UI_A2HFNode>> fNodes;
  List<Ref<ThinkAggregate>> selectedAgg;               // to be fused: scene, target, emotion; null where none is chosen
  int ys_aggs_c = -1, ys_fnode_c = -1, ys_a2h_s = -1;  // as last shown
};

}  // namespace Tolvaran
