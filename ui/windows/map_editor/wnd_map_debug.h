#pragma once
#include "ui/bindings/UI_RPGDebug.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Starts a trial of the map that is being edited.
class Wnd_MapDebug : public SingletonWindowEx<Wnd_MapDebug, UI::InGame::UI_RPGDebug> {
  GAME_CLASS(Wnd_MapDebug)
 public:
  void ShowDebug();
  void EnterMap();

  void OnInit() override;

 private:
  void begin();
};

}  // namespace Tolvaran
