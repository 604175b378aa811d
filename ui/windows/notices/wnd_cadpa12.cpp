/*
 * Shows one fixed text in the layout of the update window, with that layout's buttons hidden;
 * OnInit loads it once and each showing scrolls back to the top.
 */
#include "ui/windows/notices/wnd_cadpa12.h"

#include "assets/tf_mgr.h"
#include "mods/mods_mgr.h"
#include "ui/bindings/UI_IllustratedHandbookTxt.h"
#include "ui/bindings/UI_UpdateContext.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

void Wnd_Cadpa12::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  set_modal(true);
  useFrame(this, info.m_frame);
  info.m_Mode->set_selectedIndex(0);
  info.buttons()->set_visible(false);
  info.m_frame->set_title(TFMgr::Get("适龄提示"));
  // Added here and not in OnShowUpdate, where each showing would add the same text again.
  as<UI::InGame::UI_UpdateContext>(info.updateText()->addItemFromPool())
      ->m_content->set_title(ModsMgr::Instance->OpenTextLanguageOveride("Settings/Ui/cadpa.txt"));
  CenterOn(Root::instance(), true);
}

void Wnd_Cadpa12::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  UIInfo->updateText()->scrollToView(0);
}

}  // namespace Tolvaran

#include "ui/windows/notices/wnd_cadpa12.inc"
