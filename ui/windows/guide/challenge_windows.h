#pragma once
// How far the five great goals are: of the running game, or of a save.
#include "ui/bindings/UI_WindowChallenge.h"
#include "ui/bindings/UI_WindowChallenge_KillBoss.h"
#include "ui/bindings/UI_WindowChallenge_KillOld.h"
#include "ui/bindings/UI_WindowChallenge_School.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Fills its window when it is shown and whenever a goal's counter changes.
class WndPart_FollowChallenge : public WindowPart {
  GAME_CLASS(WndPart_FollowChallenge)
 public:
  void OnInit() override;
  void OnShown(const Window::Objects&) override;
  void OnShowUpdate(const Window::Objects&) override { fill(); }
  void OnHide() override;

  Action<> fill;

 private:
  EventWatch events_;
};

template <class Wnd, class T>
class ChallengeWindow : public SingletonWindowEx<Wnd, T> {
 public:
  bool get_PauseWhenUiOpen() const override { return true; }
  List<Ref<WindowPart>> GetParts() override {
    auto follow = make<WndPart_FollowChallenge>();
    follow->fill = [this] { static_cast<Wnd*>(this)->Refresh(); };
    return {Ref<WindowPart>(new WndPart_SystemPause), Ref<WindowPart>(follow)};
  }
};

// Shown with a save's counters (none: the running game) and the packs that are switched off.
class Wnd_Challenge : public ChallengeWindow<Wnd_Challenge, UI::InGame::UI_WindowChallenge> {
  GAME_CLASS(Wnd_Challenge)
 public:
  HIDDEN static void opensWith(const Value& record, const Value& closedPacks);
  void Refresh();
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
};

class Wnd_ChallengeKillBoss : public ChallengeWindow<Wnd_ChallengeKillBoss, UI::InGame::UI_WindowChallenge_KillBoss> {
  GAME_CLASS(Wnd_ChallengeKillBoss)
 public:
  void Refresh();
};

class Wnd_ChallengeKillOld : public ChallengeWindow<Wnd_ChallengeKillOld, UI::InGame::UI_WindowChallenge_KillOld> {
  GAME_CLASS(Wnd_ChallengeKillOld)
 public:
  void Refresh();
};

class Wnd_ChallengeSchool : public ChallengeWindow<Wnd_ChallengeSchool, UI::InGame::UI_WindowChallenge_School> {
  GAME_CLASS(Wnd_ChallengeSchool)
 public:
  void Refresh();
};

}  // namespace Tolvaran
