#pragma once
#include "ui/bindings/UI_Panel_TimePlan.h"
#include "ui/bindings/UI_pop_selectTimePlan.h"
#include "ui/framework/panel_base.h"

namespace Tolvaran {

// What the sect does in each hour of the day. The rows show the hours 1 to 24.
class Panel_TimePlan : public Panel_Base {
  GAME_CLASS(Panel_TimePlan)
 public:
  Ref<UI::InGame::UI_Panel_TimePlan> Panel;
  Ref<UI::InGame::UI_pop_selectTimePlan> SelectPop;
  Action<int> presetMatched;  // hears which preset the plan equals, or -1

  explicit Panel_TimePlan(UI::InGame::UI_Panel_TimePlan* p);
  void ChangePresetPlan(const Str& planName);  // "normal", "hard" or "monster"
  int ContainsPlan();
  void RefreshTimeList();
  void OnShow(const List<Value>& objs) override;
  void OnUpdate(float dt) override;

 private:
  void OnClickLable(int row);
  void planHour(int row, int kind);

  int picked_ = -1;  // the kind that was chosen last: a right click gives it to another hour
};

}  // namespace Tolvaran
