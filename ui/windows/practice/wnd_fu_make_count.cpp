/*
 * Asks for a number from 1 to a given maximum with a slider, and hands the answer to a callback
 * when the dialog closes, however it closes.
 */
#include "ui/windows/practice/wnd_fu_make_count.h"

#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_FuMakeCountPress.h"
#include "ui/bindings/UI_StoriesSkillSliderH.h"
#include "ui/bindings/UI_WindowCloseButton.h"

namespace Tolvaran {

Wnd_FuMakeCount* Wnd_FuMakeCount::Show(int maxcount, const Action<int>& act) {
  auto dialog = new Wnd_FuMakeCount;
  dialog->UpdateShow(maxcount, act);
  return dialog;
}

void Wnd_FuMakeCount::UpdateShow(int maxcount, const Action<int>& a) {
  _callBack = a;
  _maxcount = maxcount;
  ShowOrUpdate();
}

void Wnd_FuMakeCount::OnInit() {
  OneTimeDialog::OnInit();
  set_closeButton(UIInfo->m_cancel);
  UIInfo->countRow()->m_level->onChanged().add([this] { showChosen(); });
  UIInfo->m_ok->onClick().add([this] {
    if (UIInfo->m_ok->get_greyed()) return;
    // The number is only stored here and goes out in OnHide. On any other way of closing, count_
    // is still 0.
    count_ = chosen();
    Hide();
  });
}

void Wnd_FuMakeCount::OnShowUpdate(const Objects& objs) {
  // The slider starts at 0 and chosen() adds 1. With a maximum of 5 it runs from 0 to 4, and the
  // answers from 1 to 5.
  UIInfo->countRow()->m_level->set_max(float(_maxcount - 1));
  UIInfo->countRow()->m_level->set_value(0);
  showChosen();
  OneTimeDialog::OnShowUpdate(objs);
}

int Wnd_FuMakeCount::chosen() const { return int(UIInfo->countRow()->m_level->get_value()) + 1; }
void Wnd_FuMakeCount::showChosen() { UIInfo->countRow()->m_leveltxt->set_text(std::to_string(chosen())); }

void Wnd_FuMakeCount::OnHide() {
  // The callback is taken out before the call, so it can't be answered twice.
  if (auto answer = std::exchange(_callBack, {})) answer(count_);
  OneTimeDialog::OnHide();
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_fu_make_count.inc"
