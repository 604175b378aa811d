#pragma once
// While the main screen is put away, this still shows what the map's mode asks for, and its buttons.
#include "ui/bindings/UI_WindowImmerseCMD.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_ImmerseCMD : public SingletonWindowEx<Wnd_ImmerseCMD, UI::InGame::UI_WindowImmerseCMD> {
  GAME_CLASS(Wnd_ImmerseCMD)
 public:
  void OnInit() override;
  void OnUpdate() override;
};

}  // namespace Tolvaran
