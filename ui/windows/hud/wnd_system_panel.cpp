/*
 * Shows a menu built from the items its caller hands over. Show replaces a spoilt window, stores
 * the items and only then opens it, because OnShowUpdate rebuilds the buttons from Items each
 * time.
 */
#include "ui/windows/hud/wnd_system_panel.h"

#include "core/script/own_step.h"
#include "ui/bindings/UI_Button_iconOnly_Fit.h"
#include "ui/bindings/UI_WndBnt_MenuSystem.h"
#include "ui/windows/hud/wnd_camera.h"
#include "uikit/root.h"

namespace Tolvaran {

void Wnd_SystemPanel::Show(const List<Ref<SystemPanelItemData>>& items) {
  // Scripts had laid too much on it, or disposed of what it holds: he gets a new one.
  const auto isSpoilt = [](Wnd_SystemPanel* old) {
    return OwnStep::rests(old) || (old->UIInfo && old->UIInfo->entries()->get_disposed());
  };
  if (isSpoilt(get_Instance())) get_Instance()->Dispose();
  auto window = get_Instance();
  if (!window) return;
  window->Items = items;
  window->ShowOrUpdate();
}

void Wnd_SystemPanel::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->closeButton());
}

void Wnd_SystemPanel::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto& list = *UIInfo->entries();
  list.removeChildrenToPool();
  for (auto& item : Items) {
    auto button = as<UI::InGame::UI_WndBnt_MenuSystem>(list.addItemFromPool());
    button->set_title(item->Display);
    button->set_icon(item->Icon);
    button->set_name(item->Name);
    button->set_enabled(item->Name != "Photo" || !Wnd_Camera::get_Instance()->get_isShowing());
    button->m_HasNew->set_selectedIndex(0);
    // Buttons come back from the pool, so set replaces the handler of an earlier showing where add
    // would keep it. The action is copied, so it doesn't depend on Items, and it runs after the
    // menu is hidden.
    button->onClick().set([this, act = item->Action_] {
      Hide();
      if (act) act();
    });
  }
  constexpr float Frame = 86;  // above and below the list
  // Fitted first, since the window takes its height from the list: 300 for the list gives 386.
  list.resizeToFit();
  list.scrollToView(0);
  set_height(list.get_height() + Frame);
  CenterOn(Root::instance(), true);
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_system_panel.inc"
