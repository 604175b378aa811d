#pragma once
#include <deque>

#include "npc/npc.h"
#include "practice/body_practice.h"
#include "ui/bindings/UI_WindowBodyRollLabel.h"
#include "ui/bindings/UI_item_RollLabel.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Turns the draws of a finished tempering into qualities of the part; it asks only where the player cares.
//   Stage::Get().ShowWindow("Wnd_BodyRollLabel", {npc, tempering, whether the cards lie face up});
class Wnd_BodyRollLabel : public SingletonWindowEx<Wnd_BodyRollLabel, UI::InGame::UI_WindowBodyRollLabel> {
  GAME_CLASS(Wnd_BodyRollLabel)
 public:
  List<Ref<BPDrawnLabel>> Labels;    // to choose from, the plain one first
  List<Ref<BPDrawnLabel>> rslabels;  // gained since the last SelectLabel

  void SelectLabel(Npc* n, DoQuenchingData* data, bool im);
  void SelectLabel(Npc* n, const Str& part);  // what was drawn there; then the tempering goes on

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  HIDDEN static void opensWith(Npc* npc, DoQuenchingData* results, bool atOnce);
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  struct Draw {
    Ref<Npc> npc;
    Ref<DoQuenchingData> run;
    int seed = 0;
    bool last = false, faceUp = false;
  };

  void ShowData();
  int plainest() const;
  bool needsChoice() const;
  void takePlainest();
  void gain(const Str& label, int level);
  void finishDraw();
  void showCards();
  void OnClickItem(UI::InGame::UI_item_RollLabel* row, BPDrawnLabel* entry);
  void SetBodyRs(BPDrawnLabel* choice);

  std::deque<Draw> draws_;
};

}  // namespace Tolvaran
