#include "ui/windows/guide/wnd_talk_panel.h"

#include "game/game_watch.h"

namespace Tolvaran {

void Wnd_TalkPanel::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
}

void Wnd_TalkPanel::OnShowUpdate(const Objects& objs) {
  constexpr float AboveTheEdge = 24;
  SingletonWindowEx::OnShowUpdate(objs);
  if (auto earlier = std::exchange(closed_, objs[2].to<Action<>>())) earlier();
  UIInfo->m_Title->set_text(objs[0].toText());
  text_ = objs[1].toText();
  typeUpTo(0);
  auto screen = Root::instance();
  setPosition(std::trunc((screen->get_width() - get_width()) / 2), screen->get_height() - get_height() - AboveTheEdge);
  screen->onClick().add(this, &Wnd_TalkPanel::Click);
  GameWatch::Instance()->PlayUIAudio("Sound/UI/Story");
}

void Wnd_TalkPanel::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (++frames_ % 2 == 0 && typed_ < text_.sv().size()) typeUpTo(typed_ + 1);
}

void Wnd_TalkPanel::OnHide() {
  Root::instance()->onClick().remove(this, &Wnd_TalkPanel::Click);
  SingletonWindowEx::OnHide();
  if (auto closed = std::exchange(closed_, {})) closed();
}

void Wnd_TalkPanel::Click() { typed_ < text_.sv().size() ? typeUpTo(text_.sv().size()) : Hide(); }

void Wnd_TalkPanel::typeUpTo(size_t bytes) {
  const std::string_view all = text_.sv();
  while (bytes < all.size() && (all[bytes] & 0xc0) == 0x80) ++bytes;  // never half a character
  typed_ = bytes;
  UIInfo->m_Txt->set_text(all.substr(0, bytes));
}

}  // namespace Tolvaran

#include "ui/windows/guide/wnd_talk_panel.inc"
