/*
 * Mirrors the head message and the confirm, undo and cancel buttons of Wnd_GameMain. Clicks are
 * passed on to that window's own handlers, and each update copies text, icons, visibility and the
 * row's place from its elements, so nothing is kept here. Both need the main window to exist, even
 * if it isn't seen.
 */
#include "ui/windows/hud/wnd_immerse_cmd.h"

#include "ui/bindings/UI_Button_Cancel.h"
#include "ui/bindings/UI_Button_Do.h"
#include "ui/bindings/UI_Button_Paste.h"
#include "ui/bindings/UI_Panel_HeadMsg.h"
#include "ui/windows/hud/wnd_game_main.h"

namespace Tolvaran {

void Wnd_ImmerseCMD::OnInit() {
  SingletonWindowEx::OnInit();
  fill();
  UIInfo->confirmButton()->onClick().set([] { Wnd_GameMain::get_Instance()->OnClickDo(); });
  UIInfo->undoButton()->onClick().set([] { Wnd_GameMain::get_Instance()->OnClickPaste(); });
  UIInfo->cancelButton()->onClick().set([] { Wnd_GameMain::get_Instance()->OnClickCancel(); });
}

void Wnd_ImmerseCMD::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  auto& screen = *Wnd_GameMain::get_Instance()->UIInfo;
  auto &line = *UIInfo->m_HeadMsg, &hidden = *screen.m_HeadMsg;
  line.set_visible(hidden.get_visible());
  line.set_text(hidden.get_text());
  line.m_ShowIcon->set_selectedIndex(hidden.m_ShowIcon->get_selectedIndex());
  line.m_headIcon->set_url(hidden.m_headIcon->get_url());
  const auto& row = *screen.confirmRow();
  // Page 0 of m_c1 hides the row even if the row's own flag says visible, so both are asked.
  UIInfo->buttonRow()->set_visible(screen.m_c1->get_selectedIndex() != 0 && row.get_visible());
  UIInfo->buttonRow()->setPosition(row.get_x(), row.get_y());
  UIInfo->confirmButton()->set_visible(screen.confirmButton()->get_visible());
  UIInfo->undoButton()->set_visible(screen.undoButton()->get_visible());
  UIInfo->cancelButton()->set_visible(screen.cancelButton()->get_visible());
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_immerse_cmd.inc"
