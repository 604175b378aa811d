/*
 * Keeps the main screen's picker pinned to a place on the map. SelectBind stores the place, shows
 * the picker, lets the caller fill it and positions it at once. OnUpdate repeats the positioning
 * and hides the picker when the place leaves the view or top speed begins. Until SelectBind finds
 * a main screen, UIInfo is null and showing, hiding and updating do nothing.
 */
#include "ui/windows/hud/wnd_item_select_common.h"

#include "ui/bindings/UI_CloseBnty.h"
#include "ui/framework/windows_at.h"
#include "ui/windows/hud/wnd_boss_fouse_window.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_game_speed_btn.h"
#include "ui/windows/tips/map_anchor.h"

namespace Tolvaran {

Wnd_ItemSelectCommon* Wnd_ItemSelectCommon::get_Instance() {
  if (!instance_) instance_ = new Wnd_ItemSelectCommon;
  return instance_;
}

void Wnd_ItemSelectCommon::SelectBind(Vec3 worldPos, const Action<UI::InGame::UI_ItemSelectCommon*>& onDraw) {
  auto screen = Wnd_GameMain::get_Ready();
  if (!screen) return;
  UIInfo = screen->UIInfo->itemPicker();
  UIInfo->closeButton()->onClick().set([] { get_Instance()->Hide(); });
  _bindPos = worldPos;
  ShowOrUpdate();
  // Filled before OnUpdate, which places it by its width and height.
  if (onDraw) onDraw(UIInfo);
  OnUpdate();
}

void Wnd_ItemSelectCommon::ShowOrUpdate() {
  if (!UIInfo) return;
  UIInfo->set_visible(true);
  auto screen = UIInfo->get_parent();
  screen->setChildIndex(UIInfo, screen->get_childCount() - 1);  // or the five elements cover some of its lines
}

void Wnd_ItemSelectCommon::Hide() {
  if (UIInfo) UIInfo->set_visible(false);
}

void Wnd_ItemSelectCommon::OnUpdate() {
  constexpr float Top = 84, Gap = 8;  // clear of the clock, the small buttons and the news
  auto at = get_isShowing() ? onScreen(_bindPos) : std::nullopt;
  auto screen = Wnd_GameMain::get_Ready();
  if (!at || !screen) return;
  // Its cell can be half out of sight and still be clicked.
  const float cell = onScreen(_bindPos + Vec3(1, 0))->x - at->x;
  // One cell of margin on each side: with cells 40 wide, x = -30 still counts as seen, while x =
  // -50 hides the picker.
  const Rect seen{-cell, -cell, screen->get_width() + 2 * cell, screen->get_height() + 2 * cell};
  if (!seen.contains(*at) || Wnd_GameSpeedBtn::get_InTopSpeedMode()) return Hide();
  const float right = screen->UIInfo->m_msg->get_x() - Gap;
  const float width = UIInfo->get_width(), height = UIInfo->get_height();
  // The bottom edge sits on the point unless that reaches above Top: at a height of 120, y = 300
  // gives 180, but y = 150 gives 84 instead of 30.
  Rect place{std::min(at->x, right - width), std::max(at->y - height, Top), width, height};
  if (auto beast = Wnd_BossFouseWindow::Newest.get()) {  // its panel lies over the main screen
    const Rect taken = placeOnScreen(*beast);
    if (taken.overlaps(place)) place.y = std::min(taken.bottom() + Gap, screen->get_height() - height);
  }
  UIInfo->setPosition(place.x, place.y);
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_item_select_common.inc"
