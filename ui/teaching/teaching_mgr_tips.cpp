// Steps that explain: texts beside an element, a cell or a thing, and the cards of chapters.
#include "engine/app/time.h"
#include "game/world.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_NewNewTips.h"
#include "ui/bindings/UI_TeachTask.h"
#include "ui/bindings/UI_Tip.h"
#include "ui/logic/ui_world_layer.h"
#include "ui/teaching/hole_of.h"
#include "ui/teaching/lesson_texts.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"
#include "ui/windows/teaching/wnd_teach_show.h"
#include "ui/windows/tips/wnd_arrow.h"
#include "uikit/pointer.h"
#include "uikit/root.h"

namespace Tolvaran {

namespace {

constexpr double Settling = 0.5;  // seconds that the pointer rests before its tip counts as seen

Wnd_TeachMash& mask() { return *Wnd_TeachMash::get_Instance(); }

void allowTips(bool allowed) {
  Root::instance()->keepsTips = allowed;
  Root::instance()->showsNoTips = !allowed;
}

// Leaves both flags as allowTips(false) would, and takes down the open tooltip and the lesson's
// text in between. The steps here call it once their text has been read.
void endTips() {
  Root::instance()->keepsTips = false;
  Root::instance()->hideTooltips();
  Root::instance()->showsNoTips = true;
  Wnd_TeachShow::get_Instance()->HideShowTips();
}

}  // namespace

// Returns once the text is hidden and InQuit is off; closing the text while InQuit is on does not
// end the wait. The position is set anew each frame.
Task<> TeachingMgr::readTip() {
  auto layer = Wnd_TeachShow::get_Instance();
  while (layer->UIInfo->tip()->get_visible() || InQuit) {
    SetShowTipsPos();
    co_await NextFrame();
  }
}

// Leaves free in the mask what the text speaks of.
Task<> TeachingMgr::maskTip(Ref<TeachTask> step, float glide) {
  enum What { Element_, ShortTip, ThingTip };
  if (!step->LockTipsUiData) co_return;
  Ref<TeachUiData> data = step->LockTipsUiData;
  Ref<Element> shown;
  if (data->Tips == ThingTip && Wnd_TipPopPanel::shown()) shown = Wnd_TipPopPanel::get_Instance()->UIInfo;
  if (data->Tips == ShortTip) shown = Root::instance()->get_openTip();
  // Only 1 and 2 name an open tip. Values such as 0 or 3 are looked up as an element, which find()
  // leaves in FObj.
  if (data->Tips < ShortTip || data->Tips > ThingTip) {
    if (!co_await find(data)) co_return;
    shown = FObj;
  }
  // With no such tip open, the mask stays as the step has set it.
  if (!shown) co_return;
  MaskHole hole = holeOf(*step, *data);
  hole.seconds = glide;
  hole.marked = false;
  mask().LockObject(shown, hole);
}

// Opens the element's tip for the player instead of waiting for the pointer to get there, keeps it
// up for half a second, then adds the lesson's text and waits until that is read. Returns false if
// the element is not found.
Task<bool> TeachingMgr::hoverUi(Ref<TeachTask> step) {
  Ref<TeachUiData> data = step->UiData;
  auto layer = Wnd_TeachShow::get_Instance();
  allowTips(true);
  layer->HideTeachPanel();
  if (!co_await find(data)) co_return false;
  // Kept apart from FObj, because maskTip() may call find() again and overwrite it, while the
  // RollOut at the end must reach this same element.
  Ref<Element> element = FObj;
  mask().LockObject(element, holeOf(*step, *data));
  NoQuit = false;
  auto& locks = UI::Pointer::instance().locks;
  // Real time is added only while InQuit is off. With frames of 0.25 seconds, two such frames are
  // enough.
  for (double rested = 0; rested < Settling;) {
    if (!InQuit) {
      const bool told = Root::instance()->get_openTip() || Wnd_TipPopPanel::shown();
      // Checked each frame, so a tip that has closed is opened again. An element with a tooltip
      // text has it shown directly; others get a RollOver, which their own handlers may answer
      // with a tip.
      if (!told && element->get_hasTooltip())
        Root::instance()->showTooltip(element->tooltipText(), 0);
      else if (!told)
        element->send(UI::EventType::RollOver);
      locks.mouse = locks.scroll = true;
      rested += Engine::Time::realDelta();
    }
    co_await NextFrame();
  }
  co_await RealSeconds(0.2);
  co_await maskTip(step, 0);
  if (auto tip = as<UI::InGame::UI_Tip>(Root::instance()->get_openTip())) tip->m_anim->play();
  MinTips(step->TaskDesc, true, /*close=*/true, data->Time);
  co_await readTip();
  locks.mouse = locks.scroll = false;
  element->send(UI::EventType::RollOut);
  endTips();
  co_return true;
}

// Unlike hoverUi(), this waits for the player: the pointer must rest on one of the wanted cells
// for half a second without a break before the text can be closed.
Task<> TeachingMgr::hoverCells(Ref<TeachTask> step) {
  Ref<TeachMapKeyData> data = step->MapKeyData;
  auto layer = Wnd_TeachShow::get_Instance();
  allowTips(true);
  layer->HideTeachPanel();
  // A copy, because the cells of things are added below and the task's own data must stay as it
  // is.
  auto cells = data->Keys.copy();
  // MapKey comes first, then LookKey, but the last thing found overrides both: with MapKey 0,
  // LookKey 500 and a thing on cell 620, centre is 620. Things are looked up once, so one that
  // walks on is not followed.
  int centre = data->MapKey >= 1 ? data->MapKey : step->LookKey;
  for (int id : data->Items)
    if (Thing* thing = ThingMgr::Instance->FindThingByID(id)) cells.Add(centre = thing->Key);
  if (data->Height > 0 && data->Width > 0 && centre > 0)
    mask().LockRect(centre, float(data->Width), float(data->Height), step->framed());
  NoQuit = false;
  MinTips(step->TaskDesc, true, /*close=*/false, 3);
  for (double rested = 0; rested < Settling;) {
    co_await NextFrame();
    // InQuit halts the count without resetting it.
    if (InQuit) continue;
    SetTipsPos(true);
    bool there = cells.Contains(UI_WorldLayer::get_Instance()->MouseGridKey);
    // Leaving the cells starts the count over: after 0.3 seconds on a cell and one frame beside
    // it, the full 0.5 is needed again.
    rested = there ? rested + Engine::Time::realDelta() : 0;
  }
  auto& locks = UI::Pointer::instance().locks;
  locks.mouse = true;
  co_await RealSeconds(0.2);
  co_await maskTip(step, 0.5f);
  MinTips(step->TaskDesc, true, /*close=*/true, data->Time);
  co_await readTip();
  locks.mouse = false;
  endTips();
}

// Frees a cell, a named element or nothing, in that order of preference; a single thing in Items
// then overrides the choice. Returns false when an element for the mask or an arrow cannot be
// found.
Task<bool> TeachingMgr::showTips(Ref<TeachTask> step) {
  constexpr int FirstOfElements = 100000;
  constexpr float ReadingTime = 3;
  Ref<TeachShowTipsData> data = step->TipsData;
  allowTips(true);
  bool masked = true;
  if (data->MaskKey >= 1) {
    mask().LockRect(data->MaskKey, float(data->Width), float(data->Height), step->framed());
  } else if (!data->ParentWindow.empty() && !data->Name.empty()) {
    if (!co_await find(data)) co_return false;
    MaskHole hole = holeOf(*step, *data);
    hole.pointedAt = data->HideTipArrow == 0;
    mask().LockObject(FObj, hole);
  } else {
    // Nothing is singled out, so the text has nothing to stand beside unless a single thing is
    // found below.
    masked = false;
    mask().LockRect(1, 0, 0, false);
  }
  auto things = data->Items;
  if (things.Count() == 1) {
    if (Ref<Thing> thing = ThingMgr::Instance->FindThingByID(things[0])) {
      masked = true;
      // With a LookKey, prepare() has already moved the camera, and that view is kept.
      if (step->LookKey <= 0) co_await TeachExMgr::Instance->MoveCamera(thing->get_ViewPos(), 0, 0, 0);
      mask().LockRect(thing->get_ViewPos(), float(data->Width), float(data->Height), step->framed());
    }
  }
  if (data->NeedArrow == 1) {
    for (int id : things) arrowAt(id, step->direction(Wnd_Arrow::UpperLeft));
    // Element arrows share the map with arrows keyed by thing id, so their keys count up from
    // 100000 to keep clear of lower ids.
    int next = FirstOfElements;
    for (auto& name : data->UINames.copy()) {
      co_await FindFObj(data->ParentWindow, name, data->ParentObject);
      if (Error) co_return false;
      arrows[next++] = Wnd_Arrow::ShowArrow(FObj, step->direction(Wnd_Arrow::UpperLeft));
    }
  }
  // An IsLook of 2 or more keeps the text from being placed beside the target even when there is
  // one.
  bool beside = masked && data->IsLook < 2;
  MinTips(data->Desc, beside, /*close=*/true, ReadingTime);
  NoQuit = false;
  auto layer = Wnd_TeachShow::get_Instance();
  // Waits as readTip() does, but moves the text only when it stands beside something.
  while (layer->UIInfo->tip()->get_visible() || InQuit) {
    if (beside) SetTipsPos(true);
    co_await NextFrame();
  }
  NoQuit = true;
  endTips();
  co_return true;
}

// --- Chapters ---

Task<> TeachingMgr::slideTasksOut() {
  auto& info = *Wnd_TeachShow::get_Instance()->UIInfo;
  if (!info.m_taskwindow->get_visible()) co_return;
  Ref<UI::Transition> out = info.m_out;
  out->play();
  std::function<bool()> done = [out] { return !out->get_playing(); };
  co_await Until(done);
  info.m_taskwindow->set_visible(false);
  info.set_alpha(1);  // the next title stands in the same layer
}

Task<> TeachingMgr::showChapter(Ref<TeachTask> step) {
  auto layer = Wnd_TeachShow::get_Instance();
  Wnd_GameMain::AddTopTipWin(layer);
  co_await slideTasksOut();
  auto info = layer->UIInfo;
  info->cover()->set_visible(true);
  // Emptied first, so that the previous chapter's title does not show during the 0.4 seconds
  // before the new one is set.
  info->m_chaptertxt->set_text("");
  info->m_showchapter->set_selectedIndex(1);
  co_await RealSeconds(0.4);
  info->m_chaptertxt->set_text(lessonText(step->TipsData->Desc));
  NoQuit = false;
  // The card counts as closed when the controller is back at 0. Nothing in this method sets it
  // back, so the wait depends on the window doing so.
  std::function<bool()> closed = [info] { return info->m_showchapter->get_selectedIndex() == 0; };
  co_await Until(closed);
  co_await RealSeconds(0.5);
  info->cover()->set_visible(false);
}

}  // namespace Tolvaran
