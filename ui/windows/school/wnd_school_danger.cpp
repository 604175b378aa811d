/*
 * Shows a warning in a centred modal window and runs a callback when it closes. DoShow sends the
 * text to OnShowUpdate as an argument and keeps the callback in action until OnHide.
 */
#include "ui/windows/school/wnd_school_danger.h"

#include "ui/bindings/UI_WndBnt.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

void Wnd_SchoolDanger::DoShow(const Str& txt, const Action<>& back) {
  ShowOrUpdate({txt});
  action = back;
}

void Wnd_SchoolDanger::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  UIInfo->m_Ok->onClick().add([this] { Hide(); });
  set_modal(true);
}

void Wnd_SchoolDanger::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  if (auto text = openedWith<Wnd_SchoolDanger>(objs); !text.empty()) UIInfo->warning()->set_text(text);
  center();
}

void Wnd_SchoolDanger::OnHide() {
  SingletonWindowEx::OnHide();
  // The field is emptied before the call, so the callback runs once and may itself open the next
  // warning with a new one.
  if (auto back = std::exchange(action, {})) back();
}

}  // namespace Tolvaran

#include "ui/windows/school/wnd_school_danger.inc"
