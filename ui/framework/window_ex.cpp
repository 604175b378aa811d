/*
 * Makes a window's content in OnInit, gives that content and the window to each part, and later
 * passes showing, updating and hiding on to the parts in list order.
 */
#include "ui/framework/window_ex.h"

#include "core/script/before_call.h"

namespace Tolvaran {

// A script may call a window's operations before it was ever shown; they need its content.
static void prepareForScript(Object* self, const ClassDef& owner) {
  // The owner's base is tested, so functions owned by WindowExBase or Window themselves prepare
  // nothing.
  if (owner.base()->isA(WindowExBase::classInfo())) static_cast<Window*>(self)->prepare();
}
[[maybe_unused]] static const auto Prepared = beforeScriptCall = prepareForScript;

void WindowExBase::OnInit() {
  Ref<Component> pane = CreateUIInfo();
  set_GUIInfo(pane);
  // Read back, as WindowEx keeps null if the pane isn't of its binding class.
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
