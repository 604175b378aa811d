/*
 * Places a short text beside the pointer or at a fixed place of the map. Show with a text forgets
 * the fixed place, so SetPos has to come after it; both end in OnUpdate, which works out the
 * position anew from whichever applies.
 */
#include "ui/logic/wnd_tip_mouse.h"
#include "engine/input/input.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/ui_logic_mgr.h"
#include "uikit/package.h"
#include "uikit/root.h"

namespace Tolvaran {

Wnd_TipMouse* Wnd_TipMouse::get_Instance() { return UILogicMgr::GetWindow<Wnd_TipMouse>(); }

void Wnd_TipMouse::OnInit() {
  UIInfo = UI::Package::create<UI::InGame::UI_Tip_Mouse>("Tip_Mouse");
  addChild(UIInfo);  // not as the content, which would have to fit the window
  set_touchable(false);
}

void Wnd_TipMouse::Show(const Str& tip) {
  targetpos = {};
  if (!get_isShowing()) Show();
  UIInfo->m_title->set_text(tip);
  OnUpdate();
}

void Wnd_TipMouse::SetPos(Vec3 place) {
  targetpos = place;
  if (get_isShowing()) OnUpdate();
}

void Wnd_TipMouse::OnUpdate() {
  Vec2 at =
      targetpos ? ModeScreen::placeOnScreen(*targetpos) : UI::Root::instance()->fromScreen(Engine::Input::pointer());
  // Rounded to whole units: 10.6 becomes 11.
  setPosition(std::nearbyint(at.x), std::nearbyint(at.y));
}

}  // namespace Tolvaran

#include "ui/logic/wnd_tip_mouse.inc"
