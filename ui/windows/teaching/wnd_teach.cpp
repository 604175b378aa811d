/*
 * Shows a card with a text and a picture, either for a lesson that a task waits on or for hints
 * from a queue. Show hands its arguments over to OnShowUpdate, which fills the card. OnHide runs
 * the closing callback and, if help_ says that a hint was shown, goes on to the next one.
 */
#include "ui/windows/teaching/wnd_teach.h"

#include "defs/ui_lists.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "ui/bindings/UI_RichTextMid.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/framework/opened_with.h"
#include "ui/framework/show_window.h"
#include "ui/teaching/lesson_texts.h"
#include "ui/windows/guide/wnd_talk_panel.h"

namespace Tolvaran {

constexpr const char* TutorialPicture = "ui/Teach/teach1";

void Wnd_Teach::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  set_closeButton(UIInfo->gotItButton());
  UIInfo->gotItButton()->permitted = true;
}

void Wnd_Teach::Show(const Str& desc, const Str& icon, int mode) {
  showWindow<Wnd_Teach>(desc, icon, Action<>());
  UIInfo->m_Mode->set_selectedIndex(mode);
  if (mode != 0) HideImmediately();
}

Task<> Wnd_Teach::ShowTeach(int mode, Str desc, Str icon, Str voice) {
  Ref<Wnd_Teach> card = get_Instance();
  bool lesson = inLesson();
  card->Show(desc, lesson ? Str(TutorialPicture) : icon);
  card->help_ = false;
  // Set after Show, which puts the mode back to 0 and would hide the card at once if it were given
  // another.
  card->UIInfo->m_Mode->set_selectedIndex(mode);
  Wnd_TalkPanel::PlayVoice(Wnd_TalkPanel::voiceOf(voice));
  std::function<bool()> closed = [card] { return !card->get_isShowing(); };
  co_await Until(closed);
}

void Wnd_Teach::ShowMiniHelp(int id) {
  MiniHelps.Add(id);
  if (auto card = get_Instance(); !card->get_isShowing()) card->ShowHelp();
}

void Wnd_Teach::ShowHelp() {
  // Cleared before any Hide, because OnHide would otherwise call ShowHelp again.
  help_ = false;
  if (MiniHelps.empty()) return Hide();
  Ref<MiniHelpDef> hint = UILogicMgr::Instance->GetMiniHelpData(MiniHelps[0]);
  MiniHelps.RemoveAt(0);
  if (!hint) return Hide();
  Show(hint->Txt, hint->Pic);
  help_ = true;
  Wnd_TalkPanel::PlayVoice(Wnd_TalkPanel::voiceOf(hint->Voice));
}

void Wnd_Teach::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto [desc, icon, closed] = openedWith<Wnd_Teach>(objs);
  // A card that is shown anew replaces the earlier one, whose callback still gets its call here.
  // The exchange comes first, so it can't run twice.
  if (auto earlier = std::exchange(closed_, closed)) earlier();
  UIInfo->m_title->set_text("[color=#2b2420]" + desc + "[/color]");
  UIInfo->m_icon->set_icon(lessonPicture(icon));
  UIInfo->m_Mode->set_selectedIndex(0);
  CenterOn(Root::instance(), true);
  GameWatch::Instance()->PlayUIAudio("Sound/UI/Story");
}

void Wnd_Teach::OnHide() {
  SingletonWindowEx::OnHide();
  if (auto closed = std::exchange(closed_, {})) closed();
  if (help_) ShowHelp();
}

}  // namespace Tolvaran

#include "ui/windows/teaching/wnd_teach.inc"
