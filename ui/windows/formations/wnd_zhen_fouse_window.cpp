/*
 * Opens a small window for a formation, at most one for each, by searching the screen's children
 * before making another. While open it redraws stability and miniature twice a second, and checks
 * in every update whether the formation still exists.
 */
#include "ui/windows/formations/wnd_zhen_fouse_window.h"

#include "engine/app/time.h"
#include "practice/formations/zhen_mgr.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/windows/panels/thing_panel.h"
#include "uikit/root.h"

namespace Tolvaran {

Wnd_ZhenFouseWindow* Wnd_ZhenFouseWindow::Find(Zhen* zhen) {
  Root& screen = *Root::instance();
  for (int i = 0; i < screen.get_childCount(); ++i)
    if (auto window = as<Wnd_ZhenFouseWindow>(screen.getChildAt(i)); window && window->_zhen == zhen) return window;
  return nullptr;
}

Wnd_ZhenFouseWindow* Wnd_ZhenFouseWindow::Get(Zhen* zhen) {
  if (!zhen || !zhen->coreNpc) return nullptr;
  if (auto open = Find(zhen)) return open;
  Ref<Wnd_ZhenFouseWindow> window = new Wnd_ZhenFouseWindow;
  // Has to precede Show, because OnInit reads the formation.
  window->_zhen = zhen;
  window->Show();
  return window;
}

void Wnd_ZhenFouseWindow::OnInit() {
  WindowEx::OnInit();
  set_draggable(true);
  CenterOn(Root::instance());
  UIInfo->m_close->onClick().add(this, &Window::Hide);
  UIInfo->m_Ling->m_title->set_visible(false);
  UIInfo->m_name->set_text(_zhen->shape->ShapeName);
  UIInfo->m_NpcCamp->set_selectedIndex(_zhen->coreNpc->get_IsEnemyThing());
  refresh();
}

void Wnd_ZhenFouseWindow::OnUpdate() {
  constexpr float Interval = 0.5f;
  if (!ZhenMgr::Instance) return;
  // The lookup by ID must give this very object; a formation that is gone or replaced closes the
  // window.
  if (_zhen->get_NeedBroken() || ZhenMgr::Instance->GetZhen(_zhen->ID) != _zhen) return Hide();
  if ((timer += Engine::Time::delta()) < Interval) return;
  timer = 0;
  refresh();
}

void Wnd_ZhenFouseWindow::refresh() {
  auto& ui = *UIInfo;
  const float total = _zhen->get_fTotalStability();
  const float firm = total > 0 ? std::clamp(_zhen->fStability / total, 0.f, 1.f) : 1;
  ui.m_Ling->set_max(100);
  ui.m_Ling->set_value(_zhen->fStability);
  // The colour runs from red to green: stability 50 of 200 makes firm 0.25, red 191 and green 63,
  // hence bar:BF3F00. The bar's length and the text still show 50, not the share.
  ui.m_Ling->m_bar->set_skin(formatText("bar:{0:X2}{1:X2}00", int((1 - firm) * 255), int(firm * 255)));
  ui.m_level->set_text(formatText("{0:F0}%", _zhen->fStability));
  ThingPanel::SetZhenShape(_zhen, ui.miniature());
}

}  // namespace Tolvaran

#include "ui/windows/formations/wnd_zhen_fouse_window.inc"
