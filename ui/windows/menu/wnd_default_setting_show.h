#pragma once
#include "ui/bindings/UI_DefaultSetting.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Tells at the first start which graphics were chosen for this machine.
class Wnd_DefaultSettingShow : public SingletonWindowEx<Wnd_DefaultSettingShow, UI::InGame::UI_DefaultSetting> {
  GAME_CLASS(Wnd_DefaultSettingShow)
 public:
  HIDDEN static void opensWith(bool memoryIsScarce);
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
};

}  // namespace Tolvaran
