#pragma once
#include "ui/bindings/UI_MutationMainWindow.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/mutation/mutation_panel_base.h"

namespace Tolvaran {

class MutationCardSaveData;
class MutationSelectResult;

// Fills the screen and holds the game while heaven stirs. It plays the waiting offers one after the other, then the
// cards that have changed their effect, and closes itself: the player can't.
class Wnd_MutationMain : public SingletonWindowEx<Wnd_MutationMain, UI::InGame::UI_MutationMainWindow>,
                         public IEscOverride {
  GAME_CLASS(Wnd_MutationMain)
 public:
  HIDDEN static void opensWith(MutationCardSaveData* changed);

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
  void OnDispose() override;
  void Esc() override {}

 private:
  void RegisetPanel(const Ref<MutationPanelBase>& panel) { Panels[panel->get_Type()] = panel; }
  MutationPanelBase& OpenPanel(g_emMutationPanel type, bool flowing = true);
  Task<> run(bool withOffers);
  Task<> RunTriggerQueue();
  Task<> RunTianDaoTrigger(Ref<MutationData> data);
  Task<> RunHaldornChangeCard(Ref<MutationCardSaveData> card);
  void stop();

  Dict<g_emMutationPanel, Ref<MutationPanelBase>> Panels;
  List<Ref<MutationSelectResult>> SelectResults;
  List<Ref<MutationCardSaveData>> lstWaitShowCard;
  RoutineRef sequence_;
  bool queuing = false;
};

}  // namespace Tolvaran
