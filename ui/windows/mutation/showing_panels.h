#pragma once
// The pages of the mutation window that the player only watches.
#include "ui/bindings/UI_MutationResultPanel.h"
#include "ui/bindings/UI_MutationStartPanel.h"
#include "ui/bindings/UI_MutationTriggerPanel.h"
#include "ui/enums/mutation_panel.h"
#include "ui/windows/mutation/mutation_panel_base.h"

namespace Tolvaran {

class MutationCardSaveData;
class MutationSelectResult;

// Says what has stirred heaven.
class Panel_MutationTrigger : public MutationPanelBase {
  GAME_CLASS(Panel_MutationTrigger)
 public:
  HIDDEN explicit Panel_MutationTrigger(UI::InGame::UI_MutationTriggerPanel* page)
      : MutationPanelBase(page), UIInfo(page) {}
  g_emMutationPanel get_Type() const override { return g_emMutationPanel::Trigger; }
  HIDDEN Task<> Run(Ref<MutationData> data, Ref<Object>) override;

 private:
  Ref<UI::InGame::UI_MutationTriggerPanel> UIInfo;
};

// Names an offer's triggers, extent and type. The window's own sequences pass it by.
class Panel_MutationStart : public MutationPanelBase {
  GAME_CLASS(Panel_MutationStart)
 public:
  HIDDEN explicit Panel_MutationStart(UI::InGame::UI_MutationStartPanel* page)
      : MutationPanelBase(page), UIInfo(page) {}
  g_emMutationPanel get_Type() const override { return g_emMutationPanel::Start; }
  HIDDEN Task<> Run(Ref<MutationData> data, Ref<Object>) override;

 private:
  Ref<UI::InGame::UI_MutationStartPanel> UIInfo;
};

// Shows the card that was chosen, or one that has changed its effect.
class Panel_MutationResult : public MutationPanelBase {
  GAME_CLASS(Panel_MutationResult)
 public:
  HIDDEN explicit Panel_MutationResult(UI::InGame::UI_MutationResultPanel* page)
      : MutationPanelBase(page), UIInfo(page) {}
  g_emMutationPanel get_Type() const override { return g_emMutationPanel::Result; }
  HIDDEN Task<> Run(Ref<MutationData>, Ref<Object> choiceOrCard) override;

 private:
  void DoShowResult(const MutationSelectResult& result);
  void DoShowChange(const MutationCardSaveData& card);

  Ref<UI::InGame::UI_MutationResultPanel> UIInfo;
};

}  // namespace Tolvaran
