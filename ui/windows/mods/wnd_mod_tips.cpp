/*
 * Shows one notice at a time through Newest and passes the player's answer to the caller's action
 * once, whether it comes from a button or from the window being hidden.
 */
#include "ui/windows/mods/wnd_mod_tips.h"

#include "assets/tf_mgr.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_WindowMessage.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

Wnd_ModTips* Wnd_ModTips::DoShow(const Str& txt, const Answer& action, const Str& head) {
  if (!Newest) Newest = make<Wnd_ModTips>();
  Newest->m_backaction = action;
  Newest->ShowOrUpdate();
  Newest->UIInfo->dialog()->m_frame->set_title(head.empty() ? TFMgr::Get("提示") : head);
  Newest->UIInfo->dialog()->m_text->set_text(txt);
  Newest->CenterOn(Root::instance(), true);
  return Newest;
}

void Wnd_ModTips::OnInit() {
  WindowEx::OnInit();
  auto& dialog = *UIInfo->dialog();
  useFrame(this, dialog.m_frame);
  dialog.m_frame->m_hasClose->set_selectedIndex(1);
  dialog.m_tip->set_visible(false);
  for (auto [button, accepted] : {std::pair{dialog.okButton(), 1}, {dialog.cancelButton(), 0}})
    button->onClick().add([this, accepted = accepted] {
      answer(accepted, UIInfo->notAgain()->get_selected());
      Hide();
    });
  set_modal(true);
}

void Wnd_ModTips::answer(int accepted, bool ticked) {
  // Emptying m_backaction first makes the later call from OnHide do nothing after a button has
  // answered.
  if (Answer pending = std::exchange(m_backaction, nullptr)) pending(accepted, ticked);
}

void Wnd_ModTips::OnHide() {
  // Newest may hold the last reference, and clearing it below would otherwise destroy the window
  // in mid-method.
  Ref self = this;
  WindowEx::OnHide();
  if (Newest == this) Newest = nullptr;
  // Hiding without a button counts as a refusal with the box unticked.
  answer(0, false);
  Dispose();
}

}  // namespace Tolvaran

#include "ui/windows/mods/wnd_mod_tips.inc"
