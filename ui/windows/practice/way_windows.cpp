/*
 * Opens two dialogs of three ways each and hands the callback on as the first object, where
 * WayWindow takes it up. The answer is the place of the clicked button in the list given to
 * offer(), so the order of those lists is what callers depend on.
 */
#include "ui/windows/practice/way_windows.h"

#include "npc/npc.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_MakeFabaoBtn.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {

Wnd_FabaoMakeWindow* Wnd_FabaoMakeWindow::Show(const Action<Str>& act, Npc* npc) {
  get_Instance()->ShowOrUpdate({Value(act), npc});
  return get_Instance();
}

void Wnd_FabaoMakeWindow::OnInit() {
  WayWindow::OnInit();
  offer(UIInfo->closeButton(), {UIInfo->m_normal, UIInfo->m_make, UIInfo->m_doublemake});
}

void Wnd_FabaoMakeWindow::OnShowUpdate(const Objects& objs) {
  WayWindow::OnShowUpdate(objs);
  auto [chosen, maker] = openedWith<Wnd_FabaoMakeWindow>(objs);
  auto npc = as<Npc>(maker);
  // Without a maker nothing is held back. Greying is enough to bar the way, as choose() ignores
  // greyed buttons.
  bool early = npc && npc->get_Practice()->get_GongStateLevel() < g_emGongStageLevel::God;
  UIInfo->m_doublemake->set_greyed(early);
  UIInfo->m_doublemake->set_tooltip(
      early ? tr("未达到元神期，无法进行元神寄托的仪式。")
            : tr("元神期的修行者可以以自身的元神分神为载体，将自己对修行的体会寄托于装备之上。"));
}

Wnd_BookShelfWindow* Wnd_BookShelfWindow::Show(const Action<Str>& act, Npc*) {
  get_Instance()->ShowOrUpdate({Value(act)});
  return get_Instance();
}

void Wnd_BookShelfWindow::OnInit() {
  WayWindow::OnInit();
  // Answers "0", "1" and "2" in this order.
  offer(UIInfo->closeButton(), {UIInfo->m_eso, UIInfo->m_gong, UIInfo->m_suoxue});
}

}  // namespace Tolvaran

#include "ui/windows/practice/way_windows.inc"
