#include "ui/framework/enter_key.h"

#include "engine/input/input.h"
#include "game/game_watch.h"
#include "ui/framework/window.h"
#include "ui/windows/hud/top_window.h"
#include "uikit/pointer.h"

namespace Tolvaran {

// The key that has led to a window, or has answered what lay above it, isn't for the window, too.
void hearEnter(Window* window) {
  static const Window* onTop = nullptr;  // a frame ago
  if (!window->listens(UI::EventType::Submit)) return;
  const bool isTop = topWindow() == window, wasTop = onTop == window;
  if (isTop || wasTop) onTop = isTop ? window : nullptr;
  const bool heard =
      isTop && wasTop && !UI::Pointer::instance().isUnread(window) && Engine::Input::wentDown(Engine::KeyCode::Return);
  if (heard && GameWatch::Instance()->LoadTeachKey.empty()) window->send(UI::EventType::Submit);
}

void enterPresses(Window* window, Element* button) {
  window->on(UI::EventType::Submit).add([button] {
    if (button->get_showing() && button->get_touchable()) UI::Pointer::instance().click(button);
  });
}

}  // namespace Tolvaran
