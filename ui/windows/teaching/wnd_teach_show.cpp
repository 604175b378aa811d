/*
 * Draws the layer over a running lesson and keeps it readable. Callers turn its panels on and off
 * with the Show and Hide methods, which set the widgets and the few fields that OnUpdate reads.
 * OnUpdate first repeats a covered task in the lesson panel, then places that panel and lastly
 * clears the way for windows; the order counts, as a hidden panel isn't placed. Skipping and
 * leaving end in TeachingMgr, whose NoQuit and InQuit are held while Quit's question is open.
 */
#include "ui/windows/teaching/wnd_teach_show.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "engine/app/time.h"
#include "engine/input/input.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "save/lesson_saves.h"
#include "ui/bindings/UI_Bntkey.h"
#include "ui/bindings/UI_PanelTeach.h"
#include "ui/bindings/UI_TeachTask.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/bindings/UI_WndBnt_Menu.h"
#include "ui/framework/windows_at.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/search/search_main_panel.h"
#include "ui/windows/teaching/wnd_teach_mash.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "ui/windows/tools/wnd_console_window.h"
#include "ui/windows/wnd_message.h"
#include "uikit/list_view.h"

namespace Tolvaran {

void Wnd_TeachShow::OnInit() {
  SingletonWindowEx::OnInit();
  openani = bringToFontOnClick = false;
  SetFull();
  UIInfo->fill();
  auto& info = *UIInfo;
  info.goOnButton()->onClick().add(this, &Wnd_TeachShow::HideShowChapter);
  info.quitButton()->onClick().add(this, &Wnd_TeachShow::Quit);
  info.skipButton()->onClick().add(this, &Wnd_TeachShow::skipStep);
  info.goOnButton()->permitted = info.quitButton()->permitted = info.skipButton()->permitted = true;
  info.testButton()->set_visible(false);  // for testers, whose scripts show it
  info.testButton()->permitted = true;
  info.testButton()->onClick().add([] {
    // The console needs its permits too, or a tester who opens it while the buttons are locked
    // couldn't close it.
    auto console = Wnd_ConsoleWindow::ToShow();
    console->UIInfo->m_DO->permitted = console->UIInfo->m_closeButton->permitted = true;
  });
  // Nothing shows until a step asks for it.
  for (Element* part : std::initializer_list<Element*>{info.lessonPanel(), info.tip(), info.cover(), info.keyPanel(),
                                                       info.filmPanel(), info.m_taskwindow})
    part->set_visible(false);
  info.lessonPanel()->set_touchable(false);
  Wnd_GameMain::AddTopTipWin(this);
}

void Wnd_TeachShow::OnHide() {
  Wnd_GameMain::RemoveTopTipWin(this);
  SingletonWindowEx::OnHide();
}

void Wnd_TeachShow::ShowTeachPanel(const Str& title, const Str& desc) {
  auto& panel = *UIInfo->lessonPanel();
  panel.set_visible(true);
  panel.set_title(title);
  panel.m_desc->set_text(desc);
  panel.m_desc->set_visible(!desc.empty());  // or it keeps a line free
}

void Wnd_TeachShow::HideTeachPanel() { UIInfo->lessonPanel()->set_visible(false); }

// Keys to be pressed together; after an empty text come others that do the same.
void Wnd_TeachShow::ShowInputPanel(const List<Str>& inputstrs) {
  enum Page { Keys = 0, RightClick = 2 };
  // Without keys nothing changes: a panel that is already up keeps its old ones until
  // HideInputPanel.
  if (!inputstrs || inputstrs.empty()) return;
  UIInfo->keyPanel()->set_visible(true);
  bool cancel = inputstrs.Count() == 1 && inputstrs[0] == "Cancel";
  UIInfo->m_input->set_selectedIndex(cancel ? RightClick : Keys);
  if (cancel) return;
  auto& list = *UIInfo->keys();
  auto add = [&list](const Str& text, bool sign) {
    auto key = as<UI::InGame::UI_Bntkey>(list.addItemFromPool());
    key->m_type->set_selectedIndex(sign);
    key->set_title(text);
  };
  list.removeChildrenToPool();
  for (int i = 0; i < inputstrs.Count(); ++i) {
    const bool others = inputstrs[i].empty();
    // {"Ctrl", "A", "", "F1"} reads Ctrl + A / F1: the plus comes before A, while F1 follows an
    // empty text and gets none.
    if (i > 0 && !others && !inputstrs[i - 1].empty()) add("+", true);
    others ? add("/", true) : add(inputstrs[i], false);
  }
}

// --- Texts that want to be read

void Wnd_TeachShow::ShowTips(int Type, const Str& Desc, bool Close, float timer) {
  prepare();
  auto& info = *UIInfo;
  time_ = timer;
  tipsclose_ = Close;
  info.tip()->set_visible(true);
  info.m_has->set_selectedIndex(Type);
  info.m_desc->set_text(Desc);
  // These hints start hidden. OnUpdate shows the countdown or the click hint if Close was set;
  // otherwise the text stays until HideShowTips.
  info.waitImage()->set_visible(false);
  info.waitText()->set_visible(false);
  info.m_clickHint->set_visible(false);
}

// The prologue's tasks stand on the main screen. While a window covers them, they stand here.
void Wnd_TeachShow::repeatCoveredTask() {
  auto screen = Wnd_GameMain::get_Ready();
  // Past this line the lesson panel belongs to the prologue and is set anew in each frame. Other
  // lessons return here and keep what ShowTeachPanel wrote.
  if (!screen || !TeachExMgr::Instance || !TeachExMgr::Instance->playsStory()) return;
  auto& task = *screen->UIInfo->m_TeachPanel;
  const bool covered = task.get_showing() && windowLiesAt(placeOnScreen(task));
  // Faded rather than hidden, as the check above needs the task to go on showing while it is
  // covered.
  task.set_alpha(covered ? 0 : 1);
  covered ? ShowTeachPanel(task.get_text(), {}) : HideTeachPanel();
}

// The text of the step stays clear of what it speaks of. Windows leave a strip free above them.
void Wnd_TeachShow::placeTeachPanel() {
  constexpr float High = 70, AboveWindows = 4, Low = 440, Margin = 12;
  auto& panel = *UIInfo->lessonPanel();
  if (!panel.get_visible()) return;
  const float high = windowLiesAt(placeOnScreen(*UIInfo)) ? AboveWindows : High;
  auto mask = Wnd_TeachMash::get_HasInstance() ? Wnd_TeachMash::get_Instance() : nullptr;
  if (!mask || !mask->get_isShowing()) return panel.set_y(high);
  auto& hole = *mask->UIInfo->m_Hole;
  Vec2 at = hole.toObject({0, 0}, UIInfo);
  // A panel 500 wide at x 400 is clear of a hole that starts right of 912 or ends left of 388. One
  // 100 high at y 70 is clear of a hole that starts below 182. If neither holds, the panel drops
  // to 440. A hole without width has nothing to keep clear of.
  bool beside = at.x > panel.get_x() + panel.get_width() + Margin || at.x + hole.get_width() < panel.get_x() - Margin;
  bool below = at.y > high + panel.get_height() + Margin;
  panel.set_y(beside || below || hole.get_width() == 0 ? high : Low);
}

// The tasks and the buttons make room for windows that open where they stand.
void Wnd_TeachShow::makeRoom() {
  constexpr float Left = 16, Beside = 370, Top = 62, Lower = 94, Gap = 10;
  constexpr float Tabs = 33;  // stand above their window
  auto& tasks = *UIInfo->m_taskwindow;
  auto screen = Wnd_GameMain::get_Ready();
  Rect place = placeOnScreen(tasks);
  // A window that starts up to 33 units below the tasks already reaches them with its tabs.
  place.height += Tabs;
  const bool covers = windowLiesAt(place) || (screen && screen->SearchMainPanel->isShowing);
  tasks.set_alpha(covers ? 0 : 1);
  // Faded tasks would still take the clicks meant for the window over them.
  tasks.set_touchable(!covers);
  Element &skip = *UIInfo->skipButton(), &quit = *UIInfo->quitButton();
  // Asks about the usual place, not the present one. Otherwise a button that has moved away would
  // find itself free and jump back in the next frame.
  const bool moves = windowLiesAt({Left, Top, skip.get_width(), skip.get_height()});
  const float x = moves ? Beside : Left, y = moves ? Lower : Top;
  skip.setPosition(x, y);
  // With a skip button 100 wide at x 16, quit stands at 126. In the prologue, where skip is
  // hidden, quit takes its place.
  quit.setPosition(skip.get_visible() ? x + skip.get_width() + Gap : x, y);
}

void Wnd_TeachShow::skipStep() {
  auto& lessons = TeachingMgr::Instance;
  if (!lessons) return;
  if (!lessons->canskip && !lessons->NoQuit && !lessons->cilckskip)
    Wnd_PublicTips::PopupToCheterSimple(TFMgr::Get("这一步不能跳过：照它说的做，或稍等片刻。"));
  // Called after the message as well: the message explains, it doesn't stop the call.
  lessons->Skip();
}

void Wnd_TeachShow::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  repeatCoveredTask();
  placeTeachPanel();
  makeRoom();
  film_.step(Engine::Time::realDelta());
  UIInfo->skipButton()->set_visible(!TeachExMgr::Instance || !TeachExMgr::Instance->playsStory());
  // Grey is a look here: a press still reaches skipStep, which can then say why the step must be
  // done.
  UIInfo->skipButton()->set_greyed(!TeachingMgr::Instance || !TeachingMgr::Instance->canskip);
  if (!tipsclose_ || !UIInfo->tip()->get_visible()) return;
  auto& info = *UIInfo;
  bool pressed = Engine::Input::wentDown(Engine::KeyCode::Mouse0);
  // A timer of 0 takes this branch at least once, a negative one goes straight to the click hint.
  // The number is cut, so 2.9 seconds read as 2, and max keeps the last frame from showing less
  // than 0.
  if (time_ >= 0) {
    time_ -= Engine::Time::delta();
    info.waitText()->set_text(formatText(TFMgr::Get("请阅读提示({0}秒)"), int(std::max(0.f, time_))));
    info.waitText()->set_visible(true);
    // Too early to close, so the title moves to draw the eye to the text.
    if (pressed) info.m_title->play();
  } else {
    info.waitText()->set_visible(false);
    info.m_clickHint->set_visible(true);
    if (pressed) HideShowTips();
  }
}

void Wnd_TeachShow::ShowVideo(const Str& videopath) {
  UIInfo->filmPanel()->set_visible(true);
  // "films/a.mp4" becomes "a.mp4". Without a slash rfind gives npos, which plus 1 is 0, so the
  // whole name is kept.
  Str name = videopath.sv().substr(videopath.sv().rfind('/') + 1);
  film_.show(UIInfo->film(), LessonSaves::film(name.str()));
}

void Wnd_TeachShow::HideVideo() {
  UIInfo->filmPanel()->set_visible(false);
  film_.stop();
}

// --- Leaving

void Wnd_TeachShow::Quit() {
  Ref<TeachingMgr> lessons = TeachingMgr::Instance;
  const bool prologue = TeachExMgr::Instance && TeachExMgr::Instance->playsStory();  // it can be left at any time
  // InQuit keeps a second press from opening a second question.
  if (!lessons || lessons->InQuit || (lessons->NoQuit && !prologue)) return;
  // The lock is lifted so that the question's buttons answer. Both old states are remembered for a
  // player who stays.
  bool locked = std::exchange(UI::Button::lockAll, false), ran = MainManager::Instance->get_Runing();
  const bool held = std::exchange(lessons->NoQuit, true);
  lessons->InQuit = true;
  if (ran) MainManager::Instance->Pause(false);
  auto dialog = Wnd_Message::Show(
      TFMgr::Get("是否确认退出当前教学？"), Wnd_Message::OkCancel,
      [lessons, locked, ran, held](const Str& answer) {
        // Restored before the answer is looked at, so StopTeach meets the flags as they were
        // before the question.
        lessons->NoQuit = held;
        lessons->InQuit = false;
        if (answer == "1") {
          lessons->StopTeach();
          return GameWatch::Instance()->Back2Menu({.told = true});
        }
        // A game that was paused before the question stays paused.
        if (ran) MainManager::Instance->Play(0, false);
        UI::Button::lockAll = locked;
      },
      true);
  Wnd_GameMain::AddTopTipWin(dialog);
}

}  // namespace Tolvaran

#include "ui/windows/teaching/wnd_teach_show.inc"
