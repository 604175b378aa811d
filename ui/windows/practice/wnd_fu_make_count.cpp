#include "ui/windows/practice/wnd_fu_make_count.h"

#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_FuMakeCountPress.h"
#include "ui/bindings/UI_StoriesSkillSliderH.h"
#include "ui/bindings/UI_WindowCloseButton.h"

namespace Tolvaran {

Wnd_FuMakeCount* Wnd_FuMakeCount::Show(int maxcount, const Action<int>& act) {
  auto dialog = new Wnd_FuMakeCount;
  dialog->_callBack = act;
  dialog->ShowOrUpdate();
  auto& info = *dialog->UIInfo;
  auto chosen = [slider = info.countRow()->m_level.get()] { return int(slider->get_value()) + 1; };
  auto showCount = [chosen, label = info.countRow()->m_leveltxt.get()] { label->set_text(std::to_string(chosen())); };
  dialog->set_closeButton(info.m_cancel);
  info.countRow()->m_level->set_max(float(maxcount - 1));
  info.countRow()->m_level->set_value(0);
  info.countRow()->m_level->onChanged().add(showCount);
  info.m_ok->onClick().add([dialog, chosen] {
    dialog->count_ = chosen();
    dialog->Hide();
  });
  showCount();
  return dialog;
}

void Wnd_FuMakeCount::OnHide() {
  if (auto answer = std::exchange(_callBack, {})) answer(count_);
  OneTimeDialog::OnHide();
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_fu_make_count.inc"
