/*
 * Two small windows: one lists the mods in use and marks those with faults, the other shows a
 * single picture until it is clicked.
 */
#include "ui/windows/mods/small_mod_windows.h"

#include "core/text/format.h"
#include "mods/mod_data.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/windows/mods/mod_widgets.h"

namespace Tolvaran {

void Wnd_ActiveModList::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
}

void Wnd_ActiveModList::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  UIInfo->m_modlist->removeChildrenToPool();
  // Shown without arguments, the window has a null list and stays empty.
  for (auto& mod : objs.empty() ? nullptr : objs[0].to<List<Ref<ModData>>>()) {
    auto item = UIInfo->m_modlist->addItemFromPool();
    // Two decimals are shown, so version 1.5 reads "v1.50".
    Str title = formatText("{0} v{1:F2}", mod->DisplayName, mod->Version);
    // A null fault means that the mod is fine: then title and tip stay unmarked.
    const Str fault = ModWidgets::faultsOf(*mod), tip = formatText("{0} \nBy:{1}", title, mod->Author);
    item->set_text(fault.isNull() ? title : ModWidgets::marked(title));
    item->set_tooltip(fault.isNull() ? tip : tip + "\n" + fault);
  }
  CenterOn(Root::instance(), true);
}

void Wnd_ModPreviewWindow::OnInit() {
  SingletonWindowEx::OnInit();
  onClick().add([this] { Hide(); });
  // Modal, so that the closing click doesn't reach the windows behind it.
  set_modal(true);
}

void Wnd_ModPreviewWindow::ShowPreview(const Str& path) {
  // A mod without a picture opens no window.
  if (path.empty()) return;
  ShowOrUpdate();
  UIInfo->m_icon->set_url(path);
  SetFull();
}

}  // namespace Tolvaran

#include "ui/windows/mods/small_mod_windows.inc"
