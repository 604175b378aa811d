/*
 * Routes messages by their name to a waiting box, the menu's load text or a question with renamed
 * buttons. The waiting box is kept between calls, so a later text changes it and an empty one
 * closes it. The questions hand the player's choice to the callback that came with the value;
 * names not known here are ignored.
 */
#include "ui/stage/service_notes.h"

#include "assets/tf_mgr.h"
#include "engine/app/app.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/windows/menu/wnd_main_menu.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

static void showWaiting(const Str& text) {
  static Ref<Wnd_Message> box;
  if (box && !box->get_isShowing()) box = nullptr;  // the scene has changed
  if (text.empty()) {
    if (box) std::exchange(box, nullptr)->Close();
  } else if (box) {
    box->UpdateShow(text);
  } else if (Engine::App::attended()) {
    box = Wnd_Message::Show(text, Wnd_Message::NoButton, {}, true);
  }
}

static void askWhatToDo(const Str& text, bool canRetry, const Action<bool>& answer) {
  // With nobody there to press a button, the answer is no at once.
  if (!Engine::App::attended()) return answer(false);
  // OK carries the exit title here, so "1" answers false and whatever else answers true, which
  // means a retry.
  auto box = Wnd_Message::Show(
      text, canRetry ? Wnd_Message::OkCancel : Wnd_Message::Ok, [answer](const Str& value) { answer(value != "1"); },
      true);
  box->UIInfo->okButton()->set_title(Wnd_MainMenu::GetExitBtnTxt());
  box->UIInfo->okAlone()->set_title(Wnd_MainMenu::GetExitBtnTxt());
  if (canRetry) box->UIInfo->cancelButton()->set_title(TFMgr::Get("重试"));
  box->UIInfo->m_frame->closeButton()->set_visible(false);
}

static void askToSignIn(const Str& text, const Action<bool>& answer) {
  if (!Engine::App::attended()) return;  // whoever wants a game gives up at some time
  // The other way round from askWhatToDo: OK is the retry, so "1" answers true.
  auto box = Wnd_Message::Show(
      text, Wnd_Message::OkCancel, [answer](const Str& value) { answer(value == "1"); }, true);
  box->UIInfo->okButton()->set_title(TFMgr::Get("重试"));
  box->UIInfo->cancelButton()->set_title(TFMgr::Get("退出"));
  box->UIInfo->m_frame->closeButton()->set_visible(false);
}

void tellOfServices(const Str& what, const Value& value) {
  if (what == "waiting") return showWaiting(value.toText());
  if (what == "starting") return Wnd_MainMenu::SetLoadText(value.toText());
  // Comes before the conversion, as just these two are read as lists.
  if (what != "service failed" && what != "not signed in") return;
  auto words = value.to<List<Value>>();
  if (what == "not signed in") return askToSignIn(words[0].toText(), words[1].to<Action<bool>>());
  askWhatToDo(words[0].toText(), words[1].toBool(), words[2].to<Action<bool>>());
}

}  // namespace Tolvaran
