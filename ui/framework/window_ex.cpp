#include "ui/framework/window_ex.h"

namespace Tolvaran {

void WindowExBase::OnInit() {
  Ref<Component> pane = CreateUIInfo();
  set_GUIInfo(pane);
  set_contentPane(get_GUIInfo());
  parts = GetParts();
  for (auto& part : parts) {
    part->set_GInfo(pane);
    part->set_mainWindow(this);
    part->OnInit();
  }
}

void WindowExBase::OnShown(const Objects& objs) {
  for (auto& part : parts) part->OnShown(objs);
}

void WindowExBase::OnShowUpdate(const Objects& objs) {
  for (auto& part : parts) part->OnShowUpdate(objs);
}

void WindowExBase::OnHide() {
  for (auto& part : parts) part->OnHide();
}

void WindowExBase::OnUpdate() {
  Window::OnUpdate();
  for (auto& part : parts) part->OnUpdate();
}

}  // namespace Tolvaran

#include "ui/framework/window_ex.inc"
