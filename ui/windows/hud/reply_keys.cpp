#include "ui/windows/hud/reply_keys.h"

#include "engine/app/time.h"
#include "engine/input/input.h"
#include "uikit/image.h"

namespace Tolvaran {

using Engine::Input;
using Engine::KeyCode;

constexpr int Keys = 9;
constexpr float KeySpeed = 6.5f;  // a key is held for about 0.15 seconds

void ReplyKeys::step(UI::ListView& replies) {
  auto key = [](int item) { return KeyCode(int(KeyCode::Alpha1) + item); };
  int count = std::min(replies.get_childCount(), Keys);
  for (int i = 0; i < count && held_ < 0; ++i)
    if (Input::wentDown(key(i))) held_ = i;
  if (held_ < 0) return;
  auto bar = as<UI::Image>(as<UI::Component>(replies.getChildAt(held_))->getChild("n12"));
  bar->set_fillAmount(Input::held(key(held_)) ? bar->get_fillAmount() + KeySpeed * Engine::Time::realDelta() : 0);
  if (bar->get_fillAmount() > 0 && bar->get_fillAmount() < 1) return;
  int chosen = std::exchange(held_, -1);
  if (bar->get_fillAmount() >= 1) replies.clickItem(chosen);
}

}  // namespace Tolvaran
