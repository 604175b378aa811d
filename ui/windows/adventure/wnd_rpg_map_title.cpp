/*
 * Shows a title and a description for a set time, then fades the window out over one more second
 * and hides it.
 */
#include "ui/windows/adventure/wnd_rpg_map_title.h"

#include "engine/app/time.h"

namespace Tolvaran {

void Wnd_RPGMapTitle::OnInit() {
  SingletonWindowEx::OnInit();
  clickback = true;
  set_touchable(false);
  center();
}

void Wnd_RPGMapTitle::DoShow(const Str& title, const Str& desc, float showtime) {
  secondsLeft_ = showtime;
  ShowOrUpdate();
  if (!title.empty()) UIInfo->set_title(title);
  if (!desc.empty()) UIInfo->m_desc->set_text(desc);
}

void Wnd_RPGMapTitle::OnUpdate() {
  constexpr float FadeSeconds = 1;
  SingletonWindowEx::OnUpdate();
  secondsLeft_ -= Engine::Time::realDelta();
  UIInfo->m_show->set_selectedIndex(secondsLeft_ > 0);
  // Stays at 1 until the time is up; 0.4 seconds later secondsLeft_ is -0.4 and alpha 0.6.
  set_alpha(std::clamp(1 + secondsLeft_ / FadeSeconds, 0.f, 1.f));
  if (secondsLeft_ <= -FadeSeconds) Hide();
}

}  // namespace Tolvaran

#include "ui/windows/adventure/wnd_rpg_map_title.inc"
