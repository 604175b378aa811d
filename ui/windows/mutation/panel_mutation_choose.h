#pragma once
#include "ui/bindings/UI_MutationChoosePanel.h"
#include "ui/enums/mutation_panel.h"
#include "ui/windows/mutation/mutation_panel_base.h"

namespace Tolvaran {

class MutationSelectResult;
enum class g_emMutationExtent;
enum class g_emMutationType;

// The player answers an offer: with one of some cards, or with one entry of each of two lists.
class Panel_MutationChoose : public MutationPanelBase {
  GAME_CLASS(Panel_MutationChoose)
 public:
  HIDDEN Panel_MutationChoose(UI::InGame::UI_MutationChoosePanel* page, const Action<MutationSelectResult*>& chosen);
  g_emMutationPanel get_Type() const override { return g_emMutationPanel::Choose; }
  HIDDEN Task<> Run(Ref<MutationData> data, Ref<Object>) override;
  void OnHide() override;

 private:
  void ResetAnimUI();
  void showHeading();
  void listCards();
  void listParts();
  Task<> tellOfTriggers();
  Str whatIsMissing() const;
  void UpdateConfirmBtn();
  void confirm();

  // The random choice and its animation
  void OnClickAnimMask() override;
  Task<> RunRandom();
  Task<> doRandom(Ref<UI::ListView> lis, int result);
  std::pair<int, int> RandomResult() const;

  Ref<UI::InGame::UI_MutationChoosePanel> UIInfo;
  Action<MutationSelectResult*> OnFillResult;
  Ref<MutationData> Data;
  g_emMutationExtent Extent = {};
  g_emMutationType MutationType = {};
  Ref<MutationSelectResult> Result;
  RoutineRef spin_;
  bool SkipRandom = false;
};

}  // namespace Tolvaran
