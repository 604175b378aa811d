#pragma once
#include "ui/bindings/UI_RPGMapSize.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

// Begins a new map for an adventure: its size, and whether it has a landscape from the start.
class Wnd_RPGMapSize : public OneTimeDialog<UI::InGame::UI_RPGMapSize> {
  GAME_CLASS(Wnd_RPGMapSize)
 public:
  static constexpr int MAPSIZES[] = {48, 96, 128, 196, 256};

  static Wnd_RPGMapSize* DoShow();
  void OnInit() override;

 private:
  int side() const;
  void create();
};

}  // namespace Tolvaran
