/*
 * Gives stories control over the stage: counted locks on input, a counted hiding of the interface,
 * waits for what the player does, and camera moves during which nothing on the map can be
 * selected. Hiding the interface also takes an input lock and showing it gives one back, so the
 * two calls belong in pairs and may be nested. Test starts a story as a coroutine and keeps its
 * handle, with which Destroy stops it before the counts are cleared.
 */
#include "ui/teaching/teach_ex_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_watch.h"
#include "things/thing.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/teaching/wnd_teach_mash.h"
#include "ui/windows/teaching/wnd_teach_show.h"
#include "uikit/button.h"
#include "uikit/list_view.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

void TeachExMgr::Destroy() {
  // The handle is taken out before the stop, so a second call finds nothing left to stop.
  if (auto story = std::exchange(story_, {})) story->stop();
  // A story stopped midway can't reach its own ShowUI, so the interface is brought back here.
  if (HideUICount > 0 && UILogicMgr::Instance) UILogicMgr::Instance->HideOrShowUI(true);
  LockCount = HideUICount = 0;
  Instance = nullptr;
}

void TeachExMgr::LockInput() {
  KLog::Dbg("LockInput");
  ++LockCount;
}

void TeachExMgr::UnLockInput() {
  // Surplus calls are ignored: the count can't fall below 0 and swallow a later lock.
  if (LockCount == 0) return;
  KLog::Dbg("UnLockInput");
  --LockCount;
}

void TeachExMgr::HideUI() {
  // Only the step from 0 to 1 hides anything and takes an input lock; further calls just count.
  if (HideUICount++ > 0) return;
  UILogicMgr::Instance->HideOrShowUI(false);
  LockInput();
}

void TeachExMgr::ShowUI() {
  // After two calls of HideUI the first ShowUI goes from 2 to 1 and returns, and the second shows
  // the interface.
  if (--HideUICount > 0) return;
  HideUICount = 0;
  UILogicMgr::Instance->HideOrShowUI(true);
  UnLockInput();
}

void TeachExMgr::ClearSelect() {
  Wnd_GameMain::get_Instance()->CancelSelect();
  UILogicMgr::Instance->BasicMode->ClearSelect();
  UILogicMgr::Instance->ChangeMode(g_emUILogicMode::Select);
}

// For key "4_2" and enPath "4-2" this gives "Sound/Talk/4_2" in simplified Chinese and
// "Sound/Talk_En/4-2" otherwise. With an empty enPath the key serves both.
Str TeachExMgr::GetLanguageVoice(const Str& key, const Str& enPath) const {
  bool chinese = TFMgr::Instance->get_IsSimpleChinese();
  return "Sound/" + Str(chinese ? "Talk/" : "Talk_En/") + (chinese || enPath.empty() ? key : enPath);
}

// --- Waiting ---

Task<> TeachExMgr::GWaitForSeconds(float s) {
  // The old values are put back after the wait, so a passage that was locked before it stays
  // locked.
  bool buttons = std::exchange(UI::Button::lockAll, true);
  bool selection = std::exchange(UILogicModeBase::SelectLock, true);
  Str keys = InputMgr::Instance->SpecialPermission;
  InputMgr::Instance->set_LockInput(true);
  co_await RealSeconds(s);
  UI::Button::lockAll = buttons;
  UILogicModeBase::SelectLock = selection;
  InputMgr::Instance->SpecialPermission = keys;
}

Task<> TeachExMgr::SetCmdState(bool v) {
  enum Page { Shown, Hidden };
  if (!Wnd_GameMain::get_Instance()->UIInfo) co_return;
  Wnd_GameMain::get_Instance()->UIInfo->m_CmdsHide->set_selectedIndex(v ? Shown : Hidden);
  // A moment for the row to change, as mine searches it for a button right afterwards.
  co_await RealSeconds(0.2);
}

Task<> TeachExMgr::SelectThing(Ref<Thing> t) {
  auto selection = UILogicMgr::Instance->BasicMode;
  // The limit outlasts this call, until JustThing is set again.
  selection->JustThing = t->ID;
  std::function<bool()> selected = [selection, t] { return selection->get_CurSelectThing() == t; };
  co_await Until(selected);
}

Task<> TeachExMgr::CommandLeave() {
  // Also true when no such command has been begun, so call this while one is being given.
  std::function<bool()> left = [] { return UILogicMgr::Instance->Mode != g_emUILogicMode::IndividualCommand; };
  co_await Until(left);
}

// --- The camera ---

Task<> TeachExMgr::MoveCamera(int key, float size, float moved, float sized, bool hideui) {
  if (!MapCamera::Instance) co_return;
  auto selection = UILogicMgr::Instance->BasicMode;
  TeachingMgr::Instance->NoQuit = true;
  MapCamera::Instance->LockAtThing(nullptr);
  // No thing can be selected during the flight; the limit in force before it returns afterwards.
  int justThing = std::exchange(selection->JustThing, -1);
  if (hideui) HideUI();
  co_await MapCamera::Instance->MoveCamera(key, size, moved, sized);
  if (hideui) ShowUI();
  selection->JustThing = justThing;
  TeachingMgr::Instance->NoQuit = false;
}

Task<> TeachExMgr::MoveCamera(Vec3 pos, float size, float moved, float sized) {
  if (!MapCamera::Instance) co_return;
  auto selection = UILogicMgr::Instance->BasicMode;
  TeachingMgr::Instance->NoQuit = true;
  MapCamera::Instance->LockAtThing(nullptr);
  int justThing = std::exchange(selection->JustThing, -1);
  HideUI();
  co_await MapCamera::Instance->MoveCamera(pos, size, moved, sized, 1);
  ShowUI();
  selection->JustThing = justThing;
}

Task<> TeachExMgr::MoveCameraSize(float v) {
  if (!MapCamera::Instance) co_return;
  // Locks input but leaves the interface visible, unlike the moves above that hide it.
  LockInput();
  co_await MapCamera::Instance->MoveCameraSize(v);
  UnLockInput();
}

// --- Stories ---

void TeachExMgr::Test() {
  Wnd_TeachShow::get_Instance()->ShowOrUpdate();  // with the way out
  story_ = GameWatch::Instance()->StartMonoCoroutine(DoTest());
}

Task<> TeachExMgr::DoTest2() {
  if (!Wnd_GameMain::get_Instance()->UIInfo) co_return;
  Ref<Element> first = Wnd_GameMain::get_Instance()->UIInfo->m_thinginfo->m_cmdbnts->getChildAt(0);
  co_await Wnd_TeachMash::clicked(first);
}

}  // namespace Tolvaran

#include "ui/teaching/teach_ex_mgr.inc"
