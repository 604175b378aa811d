#pragma once
#include "ui/bindings/UI_RPGSetting.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// What holds on the whole of an edited map: its landscape, fog, and whether anybody can fly.
class Wnd_RPGSetting : public SingletonWindowEx<Wnd_RPGSetting, UI::InGame::UI_RPGSetting> {
  GAME_CLASS(Wnd_RPGSetting)
 public:
  void Save();

  void OnInit() override;
  void OnShown(const Objects& objs) override;
};

}  // namespace Tolvaran
