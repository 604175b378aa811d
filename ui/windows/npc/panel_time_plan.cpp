/*
 * Shows the school's plan for the day as 24 rows and changes it by single hours or whole presets.
 * A change goes from planHour or ChangePresetPlan through plan as a replay command, and
 * RefreshTimeList then reads the school's TimePlanning back into the rows and reports the matching
 * preset. Rows and hours are one apart, which hourOf settles. picked_, set by a choice in the
 * popup, lets a right click repeat that choice.
 */
#include "ui/windows/npc/panel_time_plan.h"

#include "game/replay/replay_mgr.h"
#include "game/world.h"
#include "ui/bindings/UI_TimePlanLable.h"
#include "ui/bindings/UI_WorkplanSlider.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/panels/texts.h"
#include "uikit/list_view.h"
#include "uikit/root.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using UI::InGame::UI_TimePlanLable;

namespace {

constexpr int Hours = 24;
// A letter's place is the enum's value as well as the index into both tables below and the page of
// m_Kind, so all of them must keep this order.
constexpr std::string_view Letters = "-SEP";  // free, sleep, eat, practise
constexpr const char* KindNames[] = {"劳作", "睡觉", "吃饭", "练功"};
constexpr const char* KindTips[] = {"劳作", "睡觉。睡足了的人会早起干活。", "吃饭", "练功"};

struct Preset {
  const char *name, *hours;  // from hour 0 on
  g_emTimePlanning at(int hour) const { return g_emTimePlanning(Letters.find(hours[hour])); }
};
constexpr Preset Presets[] = {{"normal", "SSSSSPPE-----E-----E---S"},
                              {"hard", "-SSSSPPE-----------E----"},
                              {"monster", "-SSSSP-------E----------"}};

void plan(const List<g_emTimePlanning>& hours) {
  auto& school = *SchoolMgr::Instance;
  ReplayMgr::perform<ReplayCommandSchoolPlan>(hours, school.FoodIndex, school.AutoCook);
}

// Row 0 is hour 1 and row 23 is hour 0, which ends the day as 24.
int hourOf(int row) { return (row + 1) % Hours; }

void showKind(UI::Element* entry, int kind, const Str& caption) {
  auto label = as<UI_TimePlanLable>(entry);
  label->m_Kind->set_selectedIndex(kind);
  label->caption()->set_text(caption);
  label->set_tooltip(tr(KindTips[kind]));
}

}  // namespace

Panel_TimePlan::Panel_TimePlan(UI::InGame::UI_Panel_TimePlan* p) : Panel(p) {
  Panel->hours()->onClickItem().add([this] { OnClickLable(Panel->hours()->get_selectedIndex()); });
  Panel->hours()->onRightClickItem().add([this](UI::Event* event) {
    if (picked_ >= 0) planHour(Panel->hours()->getChildIndex(as<UI::Element>(event->data.toObject())), picked_);
  });
  Panel->clock()->set_touchable(false);
}

void Panel_TimePlan::OnShow(const List<Value>& objs) {
  Panel_Base::OnShow(objs);
  RefreshTimeList();
}

void Panel_TimePlan::ChangePresetPlan(const Str& planName) {
  List<g_emTimePlanning> hours;
  for (auto& preset : Presets)
    for (int hour = 0; planName == preset.name && hour < Hours; ++hour) hours.Add(preset.at(hour));
  if (!hours.empty()) plan(hours);
  RefreshTimeList();
}

int Panel_TimePlan::ContainsPlan() {
  for (int i = 0; i < int(std::size(Presets)); ++i) {
    int hour = 0;
    while (hour < Hours && SchoolMgr::Instance->TimePlanning[hour] == Presets[i].at(hour)) ++hour;
    if (hour == Hours) return i;
  }
  return -1;
}

void Panel_TimePlan::RefreshTimeList() {
  for (int row = 0; row < Hours; ++row) {
    auto entry = Panel->hours()->getChildAt(row);
    const int kind = int(SchoolMgr::Instance->TimePlanning[hourOf(row)]);
    showKind(entry, kind, formatText("{0}", row + 1));
    // showKind has just set the tooltip afresh, so the hint doesn't pile up from one refresh to
    // the next.
    if (picked_ >= 0 && picked_ != kind)
      entry->set_tooltip(entry->get_tooltip() + "\n" + tr("右键：也改成{0}", tr(KindNames[picked_])));
  }
  if (presetMatched) presetMatched(ContainsPlan());
}

void Panel_TimePlan::OnClickLable(int row) {
  if (!SelectPop) SelectPop = UI::InGame::UI_pop_selectTimePlan::CreateInstance();
  auto kinds = SelectPop->kinds().get();
  for (int kind = 0; kind < int(Letters.size()); ++kind) showKind(kinds->getChildAt(kind), kind, tr(KindNames[kind]));
  kinds->set_selectedIndex(int(SchoolMgr::Instance->TimePlanning[hourOf(row)]));
  // set replaces the handler of an earlier click. With add, the popup, which is shared by the
  // rows, would change the earlier rows too.
  kinds->onClickItem().set([this, kinds, row] {
    planHour(row, kinds->get_selectedIndex());
    UI::Root::instance()->hidePopup(SelectPop);
  });
  UI::Root::instance()->showPopup(SelectPop, Panel->hours()->getChildAt(row));
}

void Panel_TimePlan::planHour(int row, int kind) {
  auto hours = SchoolMgr::Instance->TimePlanning.copy();
  hours[hourOf(row)] = g_emTimePlanning(picked_ = kind);
  plan(hours);
  RefreshTimeList();
}

void Panel_TimePlan::OnUpdate(float) {
  if (SelectPop && !SelectPop->get_parent()) Panel->hours()->clearSelection();
  // The clock starts with row 0 at hour 1: hour 13 gives 36 mod 24 = 12, half of the day, so 50.
  // Adding Hours keeps hour 0 from going negative.
  Panel->clock()->set_value(std::fmod(World::Instance->get_DayHour() + Hours - 1, Hours) / Hours * 100);
}

}  // namespace Tolvaran

#include "ui/windows/npc/panel_time_plan.inc"
