/*
 * Lets a window hold the game's pause, close itself after a short time or clear what it showed,
 * through the hooks that the window calls on its parts.
 */
#include "ui/framework/window_part.h"

#include "engine/app/time.h"
#include "ui/framework/system_pause.h"
#include "ui/framework/window_ex.h"
#include "uikit/root.h"

namespace Tolvaran {
namespace {

constexpr float popupKeeps = 0.1f;

}  // namespace

void WndPart_SystemPause::OnShown(const Window::Objects&) {
  // Holds once, however often it is shown before it hides, so that one release is enough.
  if (!std::exchange(pause_, true)) SystemPause::hold();
}

void WndPart_SystemPause::OnHide() {
  if (std::exchange(pause_, false)) SystemPause::release();
}

void WindowPart_PopupAutoClose::OnShowUpdate(const Window::Objects& objs) {
  auto window = get_mainWindow();
  Vec2 at = Root::instance()->popupPosition(get_GInfo(), nullptr);
  window->setPosition(at.x, at.y);
  keep_ = popupKeeps;
  stay_ = !objs.empty() && objs[0].to<bool>();
}

void WindowPart_PopupAutoClose::OnUpdate() {
  // At 0 or below it has already hidden the window, and waits for the next showing.
  if (stay_ || keep_ <= 0) return;
  keep_ -= Engine::Time::realDelta();
  if (keep_ <= 0) get_mainWindow()->Hide();
}

void WndPart_AutoClear::OnHide() { get_mainWindow()->CallInHide(); }

}  // namespace Tolvaran

#include "ui/framework/window_part.inc"
