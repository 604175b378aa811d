/*
 * Shows a lesson's card and passes the pressed button on as an Answer. ShowTeach stores the
 * lessons, the kind and the handler before ShowOrUpdate, because OnShowUpdate fills the card from
 * them. OnHide drops the handler, so a card that closes without DoHide answers nobody.
 */
#include "ui/windows/teaching/wnd_teaching_tip.h"

#include "ui/bindings/UI_TipContext.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/teaching/lesson_texts.h"
#include "ui/teaching/teaching_def.h"

namespace Tolvaran {

void Wnd_TeachingTip::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  for (auto [button, index] :
       {std::pair{info.startButton(), Close}, {info.nextButton(), Next}, {info.menuButton(), ToMenu}}) {
    button->onClick().add(this, &Wnd_TeachingTip::DoHide, int(index));
    button->permitted = true;
  }
  set_modal(true);
  noclose = true;
}

void Wnd_TeachingTip::ShowTeach(OrNull<TeachingDef> nextdef, OrNull<TeachingDef> def, int type,
                                const Action<int>& action) {
  _nextdef = nextdef;
  _def = def;
  _type = type;
  _action = action;
  ShowOrUpdate();
}

void Wnd_TeachingTip::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  TeachingDef* shown = _nextdef ? _nextdef : _def;
  // With neither lesson the card keeps what it showed before.
  if (!shown) return;
  auto& info = *UIInfo;
  info.m_type->set_selectedIndex(_type);
  info.m_dlc->set_selectedIndex(0);
  info.m_txtn5->set_text(lessonText(shown->Desc));
  info.lessonName()->set_text(shown->DisplayName);
  info.picture()->set_icon(lessonPicture(*shown));
  // Before a lesson there is no way on to the next, even if one was given.
  info.nextButton()->set_visible(_nextdef && _type != Beginning);
  CenterOn(Root::instance(), true);
}

void Wnd_TeachingTip::DoHide(int index) {
  Ref<Wnd_TeachingTip> keep = this;
  // Copied before Hide, as OnHide empties _action. Called last, so the handler is free to show the
  // card again.
  auto answer = _action;
  Hide();
  if (answer) answer(index);
}

void Wnd_TeachingTip::OnHide() {
  _action = {};
  _nextdef = nullptr;
  SingletonWindowEx::OnHide();
}

}  // namespace Tolvaran

#include "ui/windows/teaching/wnd_teaching_tip.inc"
