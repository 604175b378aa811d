/*
 * Lets a page wait for an animation or a time while a visible mask takes clicks; a click ends the
 * current wait early through CurAnim or SkipWait.
 */
#include "ui/windows/mutation/mutation_panel_base.h"

#include "engine/app/time.h"
#include "ui/enums/mutation_panel.h"

namespace Tolvaran {

MutationPanelBase::MutationPanelBase(UI::Component* page) : mask_(page->getChild("AnimMask")) {
  mask_->onClick().set([this] { OnClickAnimMask(); });
  mask_->set_visible(false);
}

void MutationPanelBase::OnHide() {
  Panel_Base::OnHide();
  CurAnim = nullptr;
  AnimComplete = false;
}

Task<> MutationPanelBase::WaitAnim(Ref<UI::Transition> anim) {
  mask_->set_visible(true);
  CurAnim = anim;
  // Cleared before play, so that a completion reported from within it is not lost.
  AnimComplete = false;
  anim->play(method(this, &MutationPanelBase::OnAnimComplete));
  while (!AnimComplete) co_await NextFrame();
}

void MutationPanelBase::OnAnimComplete() {
  mask_->set_visible(false);
  CurAnim = nullptr;
  AnimComplete = true;
}

Task<> MutationPanelBase::WaitForSecends(float seconds) {
  SkipWait = false;
  mask_->set_visible(true);
  for (float waited = 0; waited < seconds && !SkipWait; waited += Engine::Time::realDelta()) co_await NextFrame();
  mask_->set_visible(false);
}

void MutationPanelBase::OnClickAnimMask() {
  // stop is told to report completion, so OnAnimComplete ends the wait; the local reference
  // outlasts the CurAnim that it clears.
  if (Ref<UI::Transition> anim = CurAnim) anim->stop(true, /*callDone=*/true);
  SkipWait = true;
}

}  // namespace Tolvaran

#include "ui/windows/mutation/mutation_panel_base.inc"
