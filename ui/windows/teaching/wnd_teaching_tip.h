#pragma once
#include "ui/bindings/UI_TeachTipWindow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class TeachingDef;

// The card before and after a lesson.
class Wnd_TeachingTip : public SingletonWindowEx<Wnd_TeachingTip, UI::InGame::UI_TeachTipWindow> {
  GAME_CLASS(Wnd_TeachingTip)
 public:
  enum Kind { Beginning, EndWithNext, LastEnd };
  enum Answer { Close, Next, ToMenu };

  // Tells of `nextdef`, else of `def`; the handler hears which button was pressed.
  void ShowTeach(OrNull<TeachingDef> nextdef, OrNull<TeachingDef> def, int type, const Action<int>& action);
  void DoHide(int index);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  Ref<TeachingDef> _nextdef, _def;
  Action<int> _action;
  int _type = 0;
};

}  // namespace Tolvaran
