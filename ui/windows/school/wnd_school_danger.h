#pragma once
#include "ui/bindings/UI_SchoolDanger.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// A warning, shown with its text, for which the game stands still.
class Wnd_SchoolDanger : public SingletonWindowEx<Wnd_SchoolDanger, UI::InGame::UI_SchoolDanger> {
  GAME_CLASS(Wnd_SchoolDanger)
 public:
  void DoShow(const Str& txt, const Action<>& back = {});  // back: when it has been read

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  HIDDEN static void opensWith(const Str& text);
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  Action<> action;
};

}  // namespace Tolvaran
