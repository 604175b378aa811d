#pragma once
#include "ui/bindings/UI_CustomSelect.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

// Asks what kind of item is to be made.
class Wnd_CustomSelectType : public OneTimeDialog<UI::InGame::UI_CustomSelect> {
  GAME_CLASS(Wnd_CustomSelectType)
 public:
  static Wnd_CustomSelectType* ShowSelect(const Action<int>& action);  // CustItemType; -1: none

  void OnInit() override;
  void OnHide() override;

 private:
  void answer(int kind);

  Action<int> m_action;
};

}  // namespace Tolvaran
