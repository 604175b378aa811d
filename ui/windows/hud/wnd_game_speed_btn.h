#pragma once
#include "game/main_manager.h"
#include "ui/bindings/UI_GameSpeedBtns.h"

namespace Tolvaran {

// The buttons for pause and speed, which several windows have. All of them show the same.
class Wnd_GameSpeedBtn : public Object {
  GAME_CLASS(Wnd_GameSpeedBtn)
 public:
  static constexpr float TopSpeed = MainManager::TopSpeed;

  static void Register(UI::InGame::UI_GoStopButton* stopBtn, UI::InGame::UI_SpeedBtn* speedBtn, UI::ListView* speedList,
                       bool hasTopSpeed);
  static void ResetSpeed(UI::InGame::UI_GoStopButton* stopBtn, UI::InGame::UI_SpeedBtn* speedBtn,
                         UI::ListView* speedList);  // leaves the top speed and pauses
  static void DisposeAll();
  static bool get_SelectTopSpeed();
  static bool get_InTopSpeedMode();
  static void SetBntSpeed(UI::InGame::UI_SpeedBtn* btn, float speed);
  static void UpdateInfo();
  HIDDEN static void pauseForPlayer();  // who has asked for it
  HIDDEN static void tellOfPause();
  HIDDEN static Str tipOfPause();  // of the button that ends it
};

}  // namespace Tolvaran
