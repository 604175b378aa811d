/*
 * Declares the work window, which lists the workers with their kinds of work and holds the panel
 * for the daily timetable.
 */
#pragma once
#include "ui/bindings/UI_NpcWorkCheckList.h"
#include "ui/bindings/UI_NpcWorkCheckbox.h"
#include "ui/bindings/UI_WindowNpcWork.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/npc/panel_time_plan.h"

namespace Tolvaran {

enum class g_emBehaviourWorkKind;

// Who does which work, and when everybody sleeps, eats and practises.
class Wnd_NpcWork : public SingletonWindowEx<Wnd_NpcWork, UI::InGame::UI_WindowNpcWork> {
  GAME_CLASS(Wnd_NpcWork)
 public:
  Ref<Panel_TimePlan> PanelTime;

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  using Row = UI::InGame::UI_NpcWorkCheckList;
  using Cell = UI::InGame::UI_NpcWorkCheckbox;

  void showRows();
  // Also runs again for a row that showed someone else.
  void showRow(Row& row, Npc* npc);
  void showShortage();
  void showAutomation();
  void automate(int mode, bool again);
  // With changes the work is flipped, without it the present state is confirmed.
  void clickCell(Cell& cell, Npc* npc, g_emBehaviourWorkKind kind, bool changes);

  // A copy of the manager's list; the item index of a row is the index here.
  List<Ref<Npc>> workers_;
  EventWatch events_;
};

}  // namespace Tolvaran
