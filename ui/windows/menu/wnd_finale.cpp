/*
 * Fades a picture in and lets a click close it once the fade is over. Showing the window sets
 * shown_ to zero, each update adds to it, and the picture's alpha, the click hint and the click
 * handler depend on it. The sound blends to another snapshot on showing and back on hiding.
 */
#include "ui/windows/menu/wnd_finale.h"

#include "engine/app/time.h"
#include "engine/sound/mixer.h"
#include "uikit/loader.h"

namespace Tolvaran {

static constexpr float FadeSeconds = 1.5f, SilenceSeconds = 1;

void Wnd_Finale::OnInit() {
  SingletonWindowEx::OnInit();
  openani = false;
  noclose = true;
  set_modal(true);
  SetFull();
  picture_ = UI::Loader::create();
  picture_->set_icon("icon/finale");
  // Directly above the backdrop, so that the children after it, such as the hint, stay visible.
  UIInfo->addChildAt(picture_, UIInfo->getChildIndex(UIInfo->backdrop()) + 1);
  UIInfo->m_title->set_visible(false);
  UIInfo->set_opaque(true);
  UIInfo->onClick().add([this] {
    if (shown_ >= FadeSeconds) Hide();
  });
}

void Wnd_Finale::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  shown_ = 0;
  Engine::Mixer::blendTo("CG", SilenceSeconds);
}

void Wnd_Finale::OnHide() {
  Engine::Mixer::blendTo("Normal", SilenceSeconds);
  SingletonWindowEx::OnHide();
}

void Wnd_Finale::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  shown_ += Engine::Time::realDelta();
  picture_->setSize(UIInfo->get_width(), UIInfo->get_height());
  picture_->set_alpha(std::min(shown_ / FadeSeconds, 1.f));
  UIInfo->clickHint()->set_visible(shown_ >= FadeSeconds);
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_finale.inc"
