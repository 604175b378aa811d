// The order of things in a lesson: what is prepared for each step, and what follows it.
#include "core/log/log.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_TeachTask.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/teaching/lesson_texts.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/teaching/wnd_teach_mash.h"
#include "ui/windows/teaching/wnd_teach_show.h"
#include "ui/windows/tips/wnd_arrow.h"
#include "uikit/button.h"
#include "uikit/pointer.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

using enum TeachTaskType;

// Runs the tasks of teachingDef in order, each through run(). A step that returns false or throws
// leaves done false, so replacement() is asked for a task to run in its place under the same
// index; the lesson goes on only when a step succeeds or is skipped.
Task<> TeachingMgr::DoTeach() {
  if (!teachingDef || !inLesson()) co_return;
  auto stage = TeachExMgr::Instance;
  handedOn_ = false;
  stage->HideUI();
  co_await RealSeconds(1);
  stage->ShowUI();
  Window::NoMove = UI::Pointer::instance().locks.rightButton = true;
  auto layer = Wnd_TeachShow::get_Instance();
  layer->ShowOrUpdate();
  layer->UIInfo->m_taskwindow->set_visible(false);
  for (int i = 0; i < teachingDef->Tasks.Count(); ++i) {
    step = teachingDef->Tasks[i];
    while (step) {
      KLog::Dbg("{0} {1}", teachingDef->Name, i);
      bool done = false;
      try {
        done = co_await run(step);
      } catch (const std::exception& e) { KLog::Err("{0} {1}: {2}", teachingDef->Name, i, e.what()); }
      // When handedOn_ was set while the step ran, the coroutine ends here and finish() is not
      // called. The flag is cleared at the start, so only a change during this lesson counts.
      if (handedOn_) co_return;
      if (done) break;
      // Null means the step was skipped: the while loop ends and the next index follows. An
      // injected task goes round the loop again and, if it fails too, may be replaced in turn.
      step = co_await replacement();
    }
  }
  step = nullptr;
  finish();
}

// After a step that failed, a script may provide another one; else the player skips it, or leaves.
Task<Ref<TeachTask>> TeachingMgr::replacement() {
  // Reverses what prepare() set for the step, NoQuit on and canskip off, since a failed step would
  // otherwise hold the player.
  NoQuit = false;
  canskip = true;
  Wnd_TeachMash::get_Instance()->Hide();
  Ref<TeachingMgr> keep = this;
  // The predicate holds its own reference, so the manager outlives the wait. A task already in
  // InjectTask ends the wait at once, because prepare() clears doskip but not InjectTask.
  std::function<bool()> decided = [keep] { return keep->InjectTask || keep->doskip; };
  co_await Until(decided);
  Error = doskip = false;
  // Taking the task out leaves InjectTask null; otherwise a second failure would fetch the same
  // task again without waiting. If a task and a skip are both there, the task wins.
  co_return std::exchange(InjectTask, nullptr);
}

void TeachingMgr::hideArrows() {
  for (auto& [id, arrow] : arrows)
    if (arrow) arrow->DoHide();
  arrows.Clear();
}

void TeachingMgr::arrowAt(int id, int dir) { arrows[id] = Wnd_Arrow::ShowArrow(id, dir); }
void TeachingMgr::arrowAtCell(int key, int dir) {
  // An arrow already standing under this key is kept, while arrowAt() puts a new one in its place.
  if (!arrows.get(key)) arrows[key] = Wnd_Arrow::ShowArrowKey(key, dir);
}

// Brings the screen to a known state before each step: it waits out InQuit, takes down what the
// previous step left, locks input, and only then moves the camera and selects.
Task<> TeachingMgr::prepare(Ref<TeachTask> step) {
  Ref<TeachingMgr> keep = this;
  std::function<bool()> stays = [keep] { return !keep->InQuit; };
  co_await Until(stays);
  auto layer = Wnd_TeachShow::get_Instance();
  Root::instance()->hideTooltips();
  Wnd_TeachMash::get_Instance()->Hide();
  layer->HideVideo();
  layer->HideTeachPanel();
  MapCamera::Instance->LockAtThing(nullptr);
  if (MainManager::Instance->get_Runing()) MainManager::Instance->Pause(false);
  // Hover steps show TaskDesc themselves through MinTips(), so the panel is not filled with the
  // same text.
  bool hovers = step->Type == HoverUi || step->Type == HoverKey;
  if (!step->TaskDesc.empty() && !hovers) layer->ShowTeachPanel(lessonText(step->TaskDesc), "");
  hideArrows();

  UI::Button::lockAll = UILogicModeBase::SelectLock = Root::instance()->LockBringTop = NoQuit = true;
  InputMgr::Instance->set_LockInput(true);
  canskip = doskip = false;

  if (step->LookKey > 0) co_await TeachExMgr::Instance->MoveCamera(step->LookKey, 0, 0, 0, false);
  if (step->LookThing > 0) {
    Thing* thing = ThingMgr::Instance->FindThingByID(step->LookThing);
    // Selection was locked a few lines above, so the lock is lifted for this one call. An id that
    // finds nothing still passes null to SelectThing(), but the camera is not tied to it.
    UILogicModeBase::SelectLock = false;
    UILogicMgr::Instance->BasicMode->SelectThing(thing);
    UILogicModeBase::SelectLock = true;
    if (thing) MapCamera::Instance->LockAtThing(thing);
  }
  NoQuit = true;
  if (step->VideoData) layer->ShowVideo("TeachVideo/" + step->VideoData->Videopath);
}

Task<bool> TeachingMgr::run(Ref<TeachTask> step) {
  const int justThing = UILogicMgr::Instance->BasicMode->JustThing;  // before a mask that still stands goes
  co_await prepare(step);
  if (step->UiLock && step->Type != ClickUi) {
    // find() leaves its result in FObj, which the arrow then points at. If it finds nothing, the
    // step fails before its own work begins.
    if (!co_await find(step->UiLock)) co_return false;
    Wnd_Arrow::get_Instance()->ArrowUI(FObj, step->direction(Wnd_Arrow::Above), 0, 0);
  }
  co_await NextFrame();

  // Starts as true, so a step whose data is missing counts as done: a ClickItem without ItemData
  // is passed over instead of waiting in replacement().
  bool done = true;
  switch (step->Type) {
    case ClickUi:
      if (step->UiData) done = co_await clickUi(step);
      break;
    case ClickItem:
      if (step->ItemData) co_await clickItem(step);
      break;
    case ClickArea:
      if (step->AreaData) co_await clickArea(step);
      break;
    case ClickCodeKey:
      if (step->InputData) co_await clickKey(step);
      break;
    case ClickMapKey:
      if (step->MapKeyData) co_await clickCells(step);
      break;
    case WaitCMD:
      if (step->ItemData) co_await waitForOrders(step);
      break;
    case WaitTime:
      if (step->WaitTime > 0) co_await waitSeconds(step);
      break;
    case HoverUi:
      if (step->UiData) done = co_await hoverUi(step);
      break;
    case HoverKey:
      if (step->MapKeyData) co_await hoverCells(step);
      break;
    case Draging:
      if (step->DragingData) co_await dragOver(step);
      break;
    case Special:
      if (!step->Special.empty()) done = co_await special(step);
      break;
    case BluePrint:
      if (step->BlueprintData) done = co_await placeBuildings(step);
      break;
    case ShowTips:
      if (step->TipsData) done = co_await showTips(step);
      break;
    case DrawArea:
      if (step->AreaData) co_await drawArea(step);
      break;
    case ChapterShow:
      if (step->TipsData) co_await showChapter(step);
      break;
    case WaitDrawFu: co_await drawTalisman(); break;
    case None: break;
  }
  // Special steps keep whatever alpha they gave the task window; after the others it is opaque
  // again.
  if (step->Type != Special) Wnd_TeachShow::get_Instance()->UIInfo->m_taskwindow->set_alpha(1);
  UILogicMgr::Instance->BasicMode->JustThing = justThing;
  if (Wnd_Arrow::get_HasInstance()) Wnd_Arrow::get_Instance()->Hide();
  co_return done;
}

}  // namespace Tolvaran
