#pragma once
#include "ui/bindings/UI_FuMakeCount.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

// Asks how many talismans to make. The answer always comes: 0 unless the player confirms.
class Wnd_FuMakeCount : public OneTimeDialog<UI::InGame::UI_FuMakeCount> {
  GAME_CLASS(Wnd_FuMakeCount)
 public:
  static Wnd_FuMakeCount* Show(int maxcount, const Action<int>& act);
  void UpdateShow(int maxcount, const Action<int>& a);
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  int chosen() const;
  void showChosen();

  Action<int> _callBack;
  int _maxcount = 1, count_ = 0;
};

}  // namespace Tolvaran
