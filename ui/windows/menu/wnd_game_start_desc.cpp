/*
 * Shows a text over the whole screen, closes it after a time or by a click, and may end the game
 * when it hides. The text and both times are set by tell, OnUpdate counts them down, and OnHide
 * calls back before it deals with the ending. OnShowUpdate resets wait and finale, so both are set
 * after ShowOrUpdate.
 */
#include "ui/windows/menu/wnd_game_start_desc.h"

#include "core/files/script_reach.h"
#include "engine/app/time.h"
#include "game/enums/world_flag.h"
#include "game/game_main.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "game/world_debug_value.h"
#include "ui/windows/menu/wnd_finale.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

// The coroutine's own reference keeps the window alive until it is hidden. Without a window, or
// with QuickEnter, the task ends at once.
Task<> Wnd_GameStartDesc::ShowWait(Str txt, float fwait) {
  Ref<Wnd_GameStartDesc> window = get_Instance();
  if (!window || WorldDebugValue::QuickEnter) co_return;
  window->tell(txt, fwait, window->freezn);
  window->UIInfo->m_enter->play();
  std::function<bool()> closed = [window] { return !window->get_isShowing(); };
  co_await Until(closed);
}

// Clicks are held off for at least three seconds: a least of 1 becomes 3.
void Wnd_GameStartDesc::Show(const Str& txt, float fwait, float least, bool Finale) {
  tell(txt, fwait, std::max(least, 3.f));
  finale =
      Finale && (inAdventure() || !ScriptActs::now());  // for scripts, the way to the end leads through the last one
}

void Wnd_GameStartDesc::Show(const Action<>& hidden) {
  CallBack = hidden;
  ShowOrUpdate();
}

void Wnd_GameStartDesc::tell(const Str& txt, float seconds, float least) {
  ShowOrUpdate();
  UIInfo->m_title->set_text(txt);
  wait = seconds;
  freezn = least;
}

void Wnd_GameStartDesc::OnInit() {
  SingletonWindowEx::OnInit();
  openani = false;
  noclose = true;
  set_modal(true);
  SetFull();
  UIInfo->set_opaque(true);
  UIInfo->onClick().add(this, &Wnd_GameStartDesc::OnClick);
}

void Wnd_GameStartDesc::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  finale = false;
  wait = 0;
  UIInfo->m_enter->stop();
  UIInfo->m_leave->stop();
  UIInfo->set_alpha(1);
  UIInfo->clickHint()->set_visible(false);
}

void Wnd_GameStartDesc::OnClick() {
  if (freezn <= 0 && wait <= 0) Hide();
}

void Wnd_GameStartDesc::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (Wnd_Finale::shown()) return;
  float passed = Engine::Time::realDelta();
  // While wait is positive freezn stands still; it runs down afterwards. The hint needs wait to be
  // exactly 0, so it stays away after a timed passage.
  if (wait <= 0) {
    freezn = std::max(freezn - passed, 0.f);
    UIInfo->clickHint()->set_visible(wait == 0 && freezn == 0);
    return;
  }
  if ((wait -= passed) > 0) return;
  // A negative value marks the time as run out: the branch above then returns, and m_leave isn't
  // started again in each frame.
  wait = -1;
  UIInfo->m_leave->play([this] { Hide(); });
}

void Wnd_GameStartDesc::OnHide() {
  SingletonWindowEx::OnHide();
  if (CallBack) CallBack();
  // The flag is cleared as it is read, so a later hiding doesn't end the game once more.
  if (!std::exchange(finale, false) || !World::Instance) return;
  World::Instance->SetFlag(g_emWorldFlag::FinaleFinish, 1);
  if (!GameMain::Instance->RPGMap) return GameMain::Instance->DoGameEnd();
  if (RPGMapMgr::RPGNow) RPGMapMgr::RPGNow->endsGame = true;  // when the party is home
  RPGMapMgr::Instance->LeaveRPGWorld();
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_game_start_desc.inc"
