/*
 * Shows update notes or a notice on two pages switched by m_Mode. OnInit loads the notes once; the
 * opening argument picks the page, and notices come in through SetNoticeText.
 */
#include "ui/windows/notices/wnd_update.h"

#include "game/game_watch.h"
#include "mods/mods_mgr.h"
#include "ui/framework/opened_with.h"
#include "ui/framework/show_window.h"
#include "ui/windows/menu/wnd_main_menu.h"
#include "ui/windows/notices/paragraphs.h"
#include "ui/windows/notices/wnd_cadpa12.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

void Wnd_Update::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  set_modal(true);
  UIInfo->m_Mode->set_selectedIndex(0);
  UIInfo->buttons()->onClickItem().add([] { showWindow<Wnd_Cadpa12>(); });
  SetUpdateText(ModsMgr::Instance->OpenTextLanguageOveride("Settings/Ui/UpdateNotes.txt"));
}

void Wnd_Update::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  GameWatch::Instance()->PlayUIAudio("Sound/UI/Story");
  CenterOn(Root::instance(), true);
  // Shown without an argument, the window keeps the page it had last, which is 0 after OnInit.
  if (!objs.empty()) UIInfo->m_Mode->set_selectedIndex(openedWith<Wnd_Update>(objs));
}

void Wnd_Update::OnUpdate() {
  // The menu is told at each update while page 0 is up, so opening page 1 alone doesn't count;
  // there may be no menu to tell.
  if (UIInfo->m_Mode->get_selectedIndex() == 0 && Wnd_MainMenu::Instance) Wnd_MainMenu::Instance->UpdateGotIt();
  SingletonWindowEx::OnUpdate();
}

void Wnd_Update::SetUpdateText(const Str& txt) { updatetxtarray = showParagraphs(UIInfo->updateText(), txt); }
void Wnd_Update::SetNoticeText(const Str& txt) { updatetxtarray = showParagraphs(UIInfo->noticeText(), txt); }

}  // namespace Tolvaran

#include "ui/windows/notices/wnd_update.inc"
