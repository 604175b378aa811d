#pragma once
#include "ui/bindings/UI_WindowSchoolRule.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The sect's rules: which questions of stories its people answer by themselves, and how.
class Wnd_SchoolRuleConfig : public SingletonWindowEx<Wnd_SchoolRuleConfig, UI::InGame::UI_WindowSchoolRule> {
  GAME_CLASS(Wnd_SchoolRuleConfig)
 public:
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
  HIDDEN void takeChoices();
};

}  // namespace Tolvaran
