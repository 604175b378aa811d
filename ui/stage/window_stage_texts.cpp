// What the player reads and answers.
#include "core/log/log.h"
#include "engine/app/app.h"
#include "engine/app/guarded.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "ui/bindings/UI_WindowGameBegin.h"
#include "ui/framework/g_my_loader.h"
#include "ui/framework/show_window.h"
#include "ui/replay/replay_interface.h"
#include "ui/stage/window_stage.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/menu/wnd_game_start_desc.h"
#include "ui/windows/menu/wnd_input_npc.h"
#include "ui/windows/menu/wnd_new_game_name.h"
#include "ui/windows/messages/wnd_message_box.h"
#include "ui/windows/panels/wnd_entry_description_panel.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "ui/windows/scripted/script_window.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "ui/windows/wnd_message.h"
#include "uikit/root.h"
#include "view/overlay.h"

namespace Tolvaran {

using Engine::App;

void WindowStage::ShowMessage(const Str& text, const Str& title) {
  // While an answer from Choose runs, messages are gathered line by line: "A" and then "B" become
  // two lines of one text. This happens whether or not anybody attends.
  if (outcome_)
    *outcome_ += outcome_->empty() ? text : "\n" + text;
  else if (App::attended())
    Engine::guarded("a message", [&] { Wnd_Message::Show(text, Wnd_Message::Ok, {}, false, title); });
}

void WindowStage::Announce(const Str& text, Message_ImportanceLevel level, Object* message) {
  // The message is cast to MessageData, and it is dropped while the main window is not ready.
  if (App::attended() && Wnd_GameMain::get_Ready()) Wnd_MessageBox::Announce(text, level, as<MessageData>(message));
}

void WindowStage::ShowTip(const Str& text) {
  if (App::inWindow()) Wnd_PublicTips::PopupToCheterSimple(text);
}

void WindowStage::Ask(const Str& text, const Str& title, Action<bool> answer) {
  if (!App::attended()) return Stage::Ask(text, title, answer);
  Wnd_Message::Show(
      text, Wnd_Message::OkCancel,
      [answer](const Str& value) {
        // Ok gives "1"; any other value counts as no.
        if (answer) answer(value == "1");
      },
      true, title);
}

void WindowStage::Choose(const Str& text, const Str& title, const List<Str>& choices, Action<int> answer) {
  if (!App::attended() || !World::Instance) return Stage::Choose(text, title, choices, answer);
  // Runs when the player chooses, after Choose has returned, so it holds the stage by Ref.
  auto tell = [keep = Ref<WindowStage>(this), answer](int choice) {
    // Must come before the answer, because ShowMessage looks at it. An exception from the answer
    // is caught and logged, so that gathering still ends and later messages open windows again.
    keep->outcome_ = Str();
    try {
      if (answer) answer(choice);
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
    // Takes the text and leaves no value behind. The fallback serves an answer that has ended the
    // gathering itself.
    return std::exchange(keep->outcome_, {}).value_or(Str());
  };
  constexpr int MostOnScreen = 8;
  // Nine choices without a text go to the list; eight, or any number with a text, go to the story
  // window.
  if (text.empty() && choices.Count() > MostOnScreen) {  // the last is the present one; closing the list keeps it
    // With nine choices, closing the list without picking answers 8, the index of the last.
    auto picked = [tell, last = choices.Count() - 1](List<int> chosen) { tell(chosen.empty() ? last : chosen[0]); };
    auto withoutIcon = [](Wnd_SelectCommon::Entry*, int) {};
    return Wnd_SelectCommon::get_Instance()->Select(choices, picked,
                                                    {.title = title,
                                                     .chosen = List<int>{choices.Count() - 1},
                                                     .draw = withoutIcon,
                                                     .modal = true,
                                                     .showsTip = false});
  }
  Wnd_StorySelect::Select(title, text, tell, choices);
}

Ref<Object> WindowStage::ShowStory(const Str& title, const Str& text, const Fn<Str(int)>& answer) {
  if (!App::attended() || !World::Instance) return nullptr;
  Ref<Object> window;
  // The window stays null if Select does not get to its end.
  Engine::guarded("a story", [&] { window = Wnd_StorySelect::Select(title, text, answer); });
  return window;
}

void WindowStage::AskSectName(const Str& proposal, const List<Str>& endings, Action<Str, Str> answer) {
  if (!App::attended()) return Stage::AskSectName(proposal, endings, answer);
  Wnd_Message::ShowSchoolNamed(answer)->SetRandomInput([proposal] { return proposal; });
}

void WindowStage::AskName(Action<Str, Str, g_emNpcSex> answer) {
  if (!App::attended()) return Stage::AskName(answer);
  auto window = Wnd_InputNpc::get_Instance();
  // The window gives five values; the third and the fifth are not part of the answer.
  window->InputName([answer](Str family, Str given, Str, g_emNpcSex sex, Str) { answer(family, given, sex); }, {}, {},
                    Wnd_InputNpc::Newborn);
  window->ShowCloseButton(false);
}

void WindowStage::AskSaveName(const Str& proposal, Action<Str> answer) {
  if (!App::attended()) return Stage::AskSaveName(proposal, answer);
  showWindow<Wnd_NewGameName>(answer, proposal);
}

// A save tells its progress in a small note, so that the map stays in sight.
bool WindowStage::showSaving(const Str& text, const Str& title) {
  if (text.empty() || !GameWatch::Instance()->Saving) {
    // The member is emptied before Close runs, so whatever Close sets off finds no note.
    if (savingNote_) std::exchange(savingNote_, nullptr)->Close();
    return false;
  }
  if (savingNote_) {
    savingNote_->UpdateShow(text, Wnd_Message::NoButton, {}, title);
    return true;
  }
  constexpr float BelowMessage = 270;
  // Read before the note is shown, because the note is a Wnd_Message as well and could become the
  // newest itself.
  const bool isMessageOpen = Wnd_Message::Newest;
  keepOutOfReplays(savingNote_ = Wnd_Message::Show(text, Wnd_Message::NoButton, {}, true, title));
  if (isMessageOpen) {
    savingNote_->center(/*stay=*/false);
    // Counts from the centred position, so centring has to come first. The note then stands lower
    // than the message that was open already.
    savingNote_->set_y(savingNote_->get_y() + BelowMessage);
  }
  return true;
}

// --- Texts over the whole screen ---

void WindowStage::cover(const Str& text) {
  if (!cover_) cover_ = UI::InGame::UI_WindowGameBegin::CreateInstance();
  if (!cover_) return;
  cover_->set_text(text);
  cover_->clickHint()->set_visible(false);
  UI::Root::instance()->showWindow(cover_);
  cover_->fill();
}

// The cover is dropped, not kept hidden; the next loading text makes a new one.
void WindowStage::uncover() {
  if (cover_) UI::Root::instance()->hideWindow(cover_);
  cover_ = nullptr;
}

void WindowStage::ShowLoading(const Str& text, const Str& title, const Str& tip) {
  if (!App::attended()) return;
  // Asked first, as a save must not cover the map. An empty text clears both: showSaving closes
  // its note and returns false, and then uncover removes the cover.
  if (showSaving(text, title)) return;
  if (text.empty()) return uncover();
  // Empty parts bring no blank lines: title "A", text "B" and no tip give A, a blank line and B.
  cover((title.empty() ? title : title + "\n\n") + text + (tip.empty() ? tip : "\n\n" + tip));
}

void WindowStage::Say(Thing* who, const Str& text, float seconds) { Overlay::get().showSpeech(who, text, seconds); }

void WindowStage::Tell(const Str& text, float seconds, Action<> closed) {
  if (!App::attended()) return Stage::Tell(text, seconds, closed);
  uncover();
  // The values are parameters, not captures. Parameters are copied into the coroutine and last
  // through the wait, while the lambda and its captures would be gone once this statement ends.
  GameWatch::Instance()->StartMonoCoroutine([](Str text, float seconds, Action<> closed) -> Task<> {
    co_await Wnd_GameStartDesc::ShowWait(text, seconds);
    if (closed) closed();
  }(text, seconds, closed));
}

void WindowStage::CloseWindows() {
  auto root = UI::Root::instance();
  root->hidePopup();
  std::vector<Ref<UI::Component>> windows;  // hiding one may take others along
  // Gathered before anything is hidden, since hiding changes the children and their indices. The
  // Refs keep each window alive until its turn.
  for (int i = root->get_childCount() - 1; i >= 0; --i)
    if (auto window = as<UI::Component>(root->getChildAt(i))) windows.emplace_back(window);
  for (auto& window : windows) Engine::guarded("the end of a window", [&] { root->hideWindow(window); });
  ScriptWindow::disposeOfEnded();
  root->brokenOut = false;
  // The loop above has dealt with the cover if it was on screen; just the reference is left to
  // drop.
  cover_ = nullptr;
  Wnd_GameMain::ClearTopTips();
  Wnd_EntryDescriptionPanel::Clear();
  GMyLoader::SClear();
}

}  // namespace Tolvaran
