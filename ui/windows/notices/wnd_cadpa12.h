#pragma once
#include "ui/bindings/UI_WindowUpdate.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// For what age the game is meant.
class Wnd_Cadpa12 : public SingletonWindowEx<Wnd_Cadpa12, UI::InGame::UI_WindowUpdate> {
  GAME_CLASS(Wnd_Cadpa12)
 public:
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
};

}  // namespace Tolvaran
