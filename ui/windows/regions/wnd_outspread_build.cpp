/*
 * Opens a notice about one building and fills it with the def's name, icon, effect and
 * description. ShowBuild hands over just the build's name; OnShowUpdate reads it back from the
 * opening values and looks the def up again.
 */
#include "ui/windows/regions/wnd_outspread_build.h"

#include "ui/bindings/UI_Bntkey.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt_StorySelect.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/pickers/picking.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

void Wnd_OutspreadBuild::ShowBuild(const Str& build) {
  // An unknown name opens nothing.
  if (OutspreadMgr::GetBuildDef(build)) ShowOrUpdate({Value(build)});
}

void Wnd_OutspreadBuild::ShowBuild(OutspreadBuildDef* build) {
  if (build) ShowBuild(build->Name);
}

void Wnd_OutspreadBuild::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  UIInfo->m_yes->keyCap()->set_visible(false);
  UIInfo->m_yes->onClick().set([this] { Hide(); });
}

void Wnd_OutspreadBuild::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto build = openedWith<Wnd_OutspreadBuild>(objs);
  OutspreadBuildDef* def = build.empty() ? nullptr : OutspreadMgr::GetBuildDef(build);
  // Opened without a name, the window leaves its texts as they were.
  if (!def) return;
  UIInfo->m_frame->set_text(def->DisplayName);
  UIInfo->m_icon->set_url(def->Icon);
  UIInfo->m_effect->set_text(def->Effect);
  UIInfo->m_desc->set_text(def->Desc);
}

}  // namespace Tolvaran

#include "ui/windows/regions/wnd_outspread_build.inc"
