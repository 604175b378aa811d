/*
 * Covers the left or right edge with a black bar as wide as SafeInset, in a full-size window that
 * takes no touches. Each update puts it back at the end of the root's children if another has got
 * there.
 */
#include "ui/windows/hud/wnd_game_safe_area.h"

#include "uikit/graph.h"
#include "uikit/root.h"

namespace Tolvaran {

void Wnd_GameSafeArea::Show() { get_Instance()->ShowOrUpdate(); }

void Wnd_GameSafeArea::showIfNeeded() {
  if (SafeInset != 0 && !shown()) Show();
}

void Wnd_GameSafeArea::OnInit() {
  SingletonWindowEx::OnInit();
  openani = bringToFontOnClick = false;
  noclose = clickback = true;
  set_touchable(false);
  SetFull();
  for (auto& bar : {UIInfo->leftBar(), UIInfo->rightBar()}) bar->drawRect(0, {}, {0, 0, 0, 1});
}

void Wnd_GameSafeArea::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // The sign picks the side: 40 gives a left bar of 40 and a right one of 0, and -40 the reverse.
  const float left = std::max(SafeInset, 0.f), right = std::max(-SafeInset, 0.f);
  UIInfo->leftBar()->setSize(left, get_height());
  UIInfo->rightBar()->setSize(right, get_height());
  UIInfo->rightBar()->setPosition(get_width() - right, 0);
}

// Nothing lies above it.
void Wnd_GameSafeArea::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  auto root = Root::instance();
  if (int last = root->get_childCount() - 1; root->getChildAt(last) != this) root->setChildIndex(this, last);
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_game_safe_area.inc"
