#pragma once
#include "ui/bindings/UI_WindowGameBegin.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The picture at the end of the game. The world stands still behind it until it is clicked away.
class Wnd_Finale : public SingletonWindowEx<Wnd_Finale, UI::InGame::UI_WindowGameBegin> {
  GAME_CLASS(Wnd_Finale)
 public:
  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  Ref<UI::Element> picture_;
  float shown_ = 0;  // real seconds
};

}  // namespace Tolvaran
