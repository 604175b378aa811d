#include "ui/windows/hud/reply_keys.h"

#include "assets/tf_mgr.h"
#include "engine/app/time.h"
#include "ui/framework/input_mgr.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "uikit/image.h"
#include "uikit/pointer.h"

namespace Tolvaran {

constexpr int Keys = 9;
constexpr const char* WaitGauge = "n12";  // of replies in stories and in talks
constexpr float KeySpeed = 6.5f;          // a key counts when it is held for about 0.15 seconds

void ReplyKeys::open(UI::ListView& replies, float& wait) {
  held_ = -1;
  wait = UI::Pointer::ReadingTime;
  replies.set_touchable(false);  // at once: a click of this very frame was meant for what stood there
}

void ReplyKeys::keepWaiting(UI::ListView& replies, float& wait) {
  wait -= Engine::Time::readingDelta();
  replies.set_touchable(wait <= 0);
}

void ReplyKeys::step(UI::ListView& replies) {
  auto& input = *InputMgr::Instance;
  auto key = [](int item) { return Str("Story" + std::to_string(item + 1)); };
  int count = std::min(replies.get_childCount(), Keys);
  for (int i = 0; i < count && held_ < 0; ++i)
    if (input.GetInputKeyDown(key(i))) held_ = i;
  if (held_ < 0) return;
  auto bar = as<UI::Image>(as<UI::Component>(replies.getChildAt(held_))->getChild(WaitGauge));
  float filled = bar->get_fillAmount() + KeySpeed * Engine::Time::realDelta();
  const bool held = input.GetInputKey(key(held_)), chosen = held && filled >= 1;
  bar->set_fillAmount(held && !chosen ? filled : 0);
  if (chosen) return replies.clickItem(std::exchange(held_, -1));
  if (held) return;
  auto reply = replies.getChildAt(std::exchange(held_, -1));
  constexpr int Size = 20;
  constexpr float Rising = 0.2f, Staying = 4, Fading = 0.3f, Way = 30;
  Wnd_PublicTips::Popup(reply, {}, TFMgr::Get("按住这个键片刻，便是作答。"), Size, Rising, Staying, Fading, Way);
}

}  // namespace Tolvaran
