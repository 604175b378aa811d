#pragma once
#include "ui/bindings/UI_MutationTriggerDiyMainWindow.h"
#include "ui/framework/panel_base.h"

namespace Tolvaran {

class DifficultyPack;
class MutationUISelectorDef;

// The page of the set-up on which the player chooses what brings mutations. Over a running game it only shows that.
class MutationTriggerDiyMainPanel : public Panel_Base {
  GAME_CLASS(MutationTriggerDiyMainPanel)
 public:
  HIDDEN MutationTriggerDiyMainPanel(UI::InGame::UI_MutationTriggerDiyMainWindow* page, const Action<>& hide);

  void Show(DifficultyPack* pack);
  void OnHide() override;
  void OnUpdate(float dt) override;

 private:
  bool SecondUnLock() const;
  void addEntry(const Str& name, bool locked);
  void UpdateTriggerTypeDescListView();
  void OnClickEvent(const Str& name, bool locked);
  void SetMutationState(const Str& name, bool on);
  void OnConfirm();

  Ref<UI::InGame::UI_MutationTriggerDiyMainWindow> UIInfo;
  Action<> HideAction;
  Ref<DifficultyPack> curPack;  // changed only by confirming
  Ref<MutationUISelectorDef> m_SelectorDef;
  List<Str> hsSelector;  // what is chosen
  bool Dirty = false;
};

}  // namespace Tolvaran
