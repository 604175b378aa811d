/*
 * Keeps the layer beneath the open window in step with it: the shade, the two back buttons and the
 * pause. DoShow is the centre: it is told of the window, or of none, and sets all of these anew.
 * One button cancels through the main screen, the other leaves the current mode. The pause goes
 * through hold, which remembers whether this layer holds the game.
 */
#include "ui/windows/hud/wnd_game_main_back.h"

#include "save/player_settings.h"
#include "ui/bindings/UI_ComeBackButton.h"
#include "ui/framework/system_pause.h"
#include "ui/windows/hud/wnd_game_main.h"

namespace Tolvaran {

void wnd_GameMainBack::OnInit() {
  bringToFontOnClick = openani = false;
  SingletonWindowEx::OnInit();
  fill();
  UIInfo->backButton()->onClick().add([] { Wnd_GameMain::get_Instance()->Cancel(); });
  UIInfo->modeBackButton()->onClick().add([] {
    auto& logic = *UILogicMgr::Instance;
    auto& screen = *Wnd_GameMain::get_Instance();
    // A step back to the earlier choice needs a mode other than the default, a closed build menu
    // and no SelectLock. Otherwise the command and the selection are both dropped.
    const bool choosing = logic.Mode != logic.DefaultMode && !screen.builduistop && !UILogicModeBase::SelectLock;
    if (choosing) return logic.leaveMode();  // as Escape does: back to the choice that led there
    logic.CancelCurModeCMD();
    screen.CancelSelect();
  });
  DoShow(nullptr, false);
}

bool wnd_GameMainBack::CanClickBackInGameMain() {
  auto& logic = *UILogicMgr::Instance;
  return logic.Mode != logic.DefaultMode || logic.GetCurMode()->Esc_Global_HasAction();
}

void wnd_GameMainBack::DoShow(Window* window, bool pause) {
  if (!UIInfo) return;
  // A window with clickback set counts as no cover: no shade, and the mode's back button may still
  // show.
  bool covers = window && !window->clickback;
  UIInfo->shade()->set_visible(covers);
  UIInfo->backButton()->set_visible(covers && !window->noclose);
  UIInfo->m_GameMode->set_selectedIndex(covers ? 0 : defselect);
  auto& logic = *UILogicMgr::Instance;
  UIInfo->modeBackButton()->set_visible(!covers && (defselect || logic.Mode != logic.DefaultMode));
  auto main = Wnd_GameMain::get_HasInstance() ? Wnd_GameMain::get_Instance()->UIInfo.get() : nullptr;
  if (main)  // the button lies over what is told of a cell
    for (auto& part : {main->m_cellHour, main->cellText()})
      part->set_alpha(UIInfo->backButton()->get_visible() ? 0 : 1);
  hold(pause && PlayerSettings::UIPauseGame.on());
}

void wnd_GameMainBack::hold(bool pause) {
  // Acts only on a change, so two calls with true take a single hold, and OnHide can call it with
  // false at any time.
  if (std::exchange(isPauseSys, pause) != pause) pause ? SystemPause::hold() : SystemPause::release();
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_game_main_back.inc"
