/*
 * Types out a spoken text or a queued hint at the foot of the screen and plays its voice. Both
 * kinds pass through showWindow to OnShowUpdate, which resets the typing; OnUpdate then adds
 * letters until a click or Esc completes the text, and the next one hides it. Hiding waits a
 * moment in which a new talk or the next hint can take over the open panel. help_ tells whether a
 * next hint is looked for.
 */
#include "ui/windows/guide/wnd_talk_panel.h"

#include "assets/tf_mgr.h"
#include "defs/ui_lists.h"
#include "engine/app/time.h"
#include "game/game_watch.h"
#include "ui/bindings/UI_WndBnt_Menu.h"
#include "ui/framework/opened_with.h"
#include "ui/framework/show_window.h"
#include "ui/windows/guide/wnd_help.h"
#include "ui/windows/wnd_message.h"
#include "uikit/tweens.h"

namespace Tolvaran {

// --- Ways to speak ---

Task<> Wnd_TalkPanel::ShowTalk(Str title, Str txt, Str voice) {
  Str path = voiceOf(voice);
  return ShowTalkAllPath(title, txt, path);
}

Task<> Wnd_TalkPanel::ShowTalkAllPath(Str title, Str txt, Str voice) {
  Ref<Wnd_TalkPanel> panel = get_Instance();
  panel->help_ = false;
  Talk(title, txt, voice);
  // leaving_ ends the wait before the panel is gone, so a caller that speaks again at once keeps
  // it open.
  std::function<bool()> ended = [panel] { return panel->leaving_ || !panel->get_isShowing(); };
  co_await Until(ended);
}

void Wnd_TalkPanel::Talk(const Str& title, const Str& txt, const Str& voice) {
  showWindow<Wnd_TalkPanel>(title, txt, Action<>());
  PlayVoice(voice);
}

void Wnd_TalkPanel::ShowMiniHelp(int id) {
  // While the panel shows, the id just waits in the list; a hint that closes takes the next one
  // from there.
  MiniHelps.Add(id);
  if (auto panel = get_Instance(); !panel->get_isShowing()) panel->ShowHelp();
}

// The next hint, if there is one. Its picture stands in the middle of the screen.
bool Wnd_TalkPanel::ShowHelp() {
  Ref<MiniHelpDef> hint;
  if (!MiniHelps.empty()) {
    hint = UILogicMgr::Instance->GetMiniHelpData(MiniHelps[0]);
    MiniHelps.RemoveAt(0);
  }
  help_ = bool(hint);
  if (!hint) {
    if (get_isShowing()) HideImmediately();
    return false;
  }
  // Comes before the picture and the link are set, because OnShowUpdate hides both.
  showWindow<Wnd_TalkPanel>(TFMgr::Get("提示"), hint->Txt, Action<>());
  auto& info = *UIInfo;
  info.pictureBox()->set_visible(!hint->Pic.empty());
  info.m_icon->set_icon(hint->Pic);
  info.linkButton()->set_visible(!hint->Link.empty());
  info.linkButton()->onClick().set([this, topic = hint->Link] {
    Wnd_Help::get_Instance()->ShowHelp(topic);
    Hide();
  });
  // The picture's y counts from the panel's top. With a screen 1080 high, a panel of 200 and a
  // picture of 400 it is -540: the panel starts at 880, the picture at 340, and its middle is at
  // 540.
  float height = info.pictureBox()->get_height();
  info.pictureBox()->set_y(-std::trunc((Root::instance()->get_height() + height) / 2 - get_height()));
  PlayVoice(voiceOf(hint->Voice));
  return true;
}

Str Wnd_TalkPanel::voiceOf(const Str& name) {
  if (name.empty()) return {};
  return "Sound/" + Str(TFMgr::Instance->get_IsSimpleChinese() ? "Help/" : "Help_En/") + name;
}

void Wnd_TalkPanel::PlayVoice(const Str& path) {
  if (!path.empty()) GameWatch::Instance()->PlayVoice(path);
}

// --- Its life ---

void Wnd_TalkPanel::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
}

void Wnd_TalkPanel::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto [title, text, closed] = openedWith<Wnd_TalkPanel>(objs);
  // A talk that is replaced never reaches OnHide, so its callback runs here, after the new one is
  // stored.
  if (auto earlier = std::exchange(closed_, closed)) earlier();
  auto& info = *UIInfo;
  info.m_Title->set_text(title);
  info.pictureBox()->set_visible(false);
  info.linkButton()->set_visible(false);
  text_ = text;
  leaving_ = false;
  UI::Tweens::kill(this);  // it was about to go
  typeUpTo(0);
  auto screen = Root::instance();
  setPosition(std::trunc((screen->get_width() - get_width()) / 2), screen->get_height() - get_height());
  screen->onClick().add(this, &Wnd_TalkPanel::Click);
  GameWatch::Instance()->PlayUIAudio("Sound/UI/Story");
}

void Wnd_TalkPanel::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  whole_ += Engine::Time::readingDelta();
  if (++frames_ % 2 == 0 && typed_ < text_.sv().size()) GoNextIndex();
}

// Stays for a moment, in which more may be said.
void Wnd_TalkPanel::DoHideAnimation() {
  constexpr float Moment = 0.1f;
  Root::instance()->onClick().remove(this, &Wnd_TalkPanel::Click);
  // A second call must not start the wait again.
  if (std::exchange(leaving_, true)) return;
  UI::Tweens::wait(this, Moment, [this] {
    if (!help_ || !ShowHelp()) HideImmediately();
  });
}

void Wnd_TalkPanel::OnHide() {
  Root::instance()->onClick().remove(this, &Wnd_TalkPanel::Click);
  SingletonWindowEx::OnHide();
  // Emptied before the call, so that it runs once and may itself set up another talk.
  if (auto closed = std::exchange(closed_, {})) closed();
}

// --- Typing ---

void Wnd_TalkPanel::Click() {
  if (as<Wnd_Message>(Root::instance()->get_topWindow())) return;  // the click is its answer
  typed_ < text_.sv().size() ? typeUpTo(text_.sv().size()) : Hide();
}

// Whoever closes several windows by this key doesn't mean a talk that has just begun.
void Wnd_TalkPanel::Esc() {
  constexpr float Moment = 0.5f;
  // typeUpTo sets whole_ to zero, so after a key that completed the text the next one counts only
  // half a second later.
  if (typed_ < text_.sv().size() || whole_ >= Moment) Click();
}

// A tag comes as a whole, with the letter behind it. A bracket that is never closed is a letter.
void Wnd_TalkPanel::GoNextIndex() {
  // In "[b]Hi" the bracket closes at 2, so the text grows to 4 bytes, "[b]H". Needs typed_ to be
  // inside the text, which OnUpdate checks.
  size_t end = text_.sv()[typed_] == '[' ? text_.sv().find(']', typed_) : std::string_view::npos;
  typeUpTo(std::min(text_.sv().size(), end == std::string_view::npos ? typed_ + 1 : end + 2));
}

void Wnd_TalkPanel::typeUpTo(size_t bytes) {
  const std::string_view all = text_.sv();
  while (bytes < all.size() && (all[bytes] & 0xc0) == 0x80) ++bytes;  // never half a character
  typed_ = bytes;
  whole_ = 0;
  UIInfo->m_Txt->set_text(all.substr(0, bytes));
}

}  // namespace Tolvaran

#include "ui/windows/guide/wnd_talk_panel.inc"
