/*
 * Asks whether a new game is played with mutations and hands the answer on to Wnd_GameDIY. Each
 * click goes through choose, which keeps selectMode and the buttons in step; confirm reads
 * selectMode and passes the caller's callback along. A window serves one choice: ShowSelectMode
 * makes a new one and OnHide disposes of it.
 */
#include "ui/windows/menu/wnd_select_game_mode.h"

#include "assets/tf_mgr.h"
#include "ui/bindings/UI_SeasonSureBtn.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_bnt_UpdateBig.h"
#include "ui/windows/menu/wnd_game_diy.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

Wnd_SelectGameMode* Wnd_SelectGameMode::ShowSelectMode(const Start& callback) {
  auto window = make<Wnd_SelectGameMode>();
  window->callback = callback;
  window->Show();
  return window;
}

void Wnd_SelectGameMode::OnInit() {
  WindowEx::OnInit();
  set_modal(true);
  set_closeButton(UIInfo->m_frame->closeButton());
  set_dragArea(nullptr);
  UIInfo->classicButton()->onClick().add([this] { choose(Classic); });
  UIInfo->mutationsButton()->onClick().add([this] { choose(WithMutations); });
  UIInfo->okButton()->onClick().add(this, &Wnd_SelectGameMode::confirm);
  // Opens with neither mode marked and OK greyed.
  choose(None);
  CenterOn(Root::instance(), true);
}

void Wnd_SelectGameMode::choose(Mode mode) {
  selectMode = mode;
  UIInfo->classicButton()->set_selected(mode == Classic);
  UIInfo->mutationsButton()->set_selected(mode == WithMutations);
  UIInfo->okButton()->set_greyed(mode == None);
}

void Wnd_SelectGameMode::confirm() {
  if (selectMode == None) return Prompt::tip(TFMgr::Get("需要先选择游戏模式！"));
  // Pass the callback on before Hide, because OnHide empties it.
  Wnd_GameDIY::ShowWnd(callback, nullptr, false, {}, selectMode == WithMutations);
  Hide();
}

void Wnd_SelectGameMode::OnHide() {
  WindowEx::OnHide();
  callback = {};
  Dispose();
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_select_game_mode.inc"
