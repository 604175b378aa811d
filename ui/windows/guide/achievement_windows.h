#pragma once
#include <deque>

#include "story/progress/achievement_mgr.h"
#include "ui/bindings/UI_PlayerAccountWindowTemp.h"
#include "ui/bindings/UI_WindowAchievement.h"
#include "ui/bindings/UI_WindowAchievementShow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_AchievementsEntrance;

// Leads to what outlasts a game: the achievements, the biographies and the handbook.
class Wnd_AchievementsEntrance
    : public SingletonWindowEx<Wnd_AchievementsEntrance, UI::InGame::UI_PlayerAccountWindowTemp> {
  GAME_CLASS(Wnd_AchievementsEntrance)
 public:
  void OnInit() override;
  void UpdateaSaveNpcBioFile();
};

// All achievements that aren't secret, and the counters behind them.
class Wnd_Achievement : public SingletonWindowEx<Wnd_Achievement, UI::InGame::UI_WindowAchievement> {
  GAME_CLASS(Wnd_Achievement)
 public:
  static void ShowWnd() { get_Instance()->ShowOrUpdate(); }
  void RefreshAchievement();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  void RenderAchievementItem(int index, Element* entry);
  void showInfo(AchievementData* data, Element* beside);  // none: closes it

  List<Ref<AchievementData>> Datas;
  Ref<AchievementData> chosen_;
};

// Announces achievements, one after the other.
class Wnd_AchievementShow : public SingletonWindowEx<Wnd_AchievementShow, UI::InGame::UI_WindowAchievementShow> {
  GAME_CLASS(Wnd_AchievementShow)
 public:
  int AID = 0;
  float t = 0;  // seconds left

  static void AchievementShow(int id);
  HIDDEN static void goOn();  // with those that still wait
  static void Clear() { UnlockList.clear(); }

  void OnInit() override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void DoShow();  // the next, or none

  HIDDEN static inline std::deque<int> UnlockList;
};

}  // namespace Tolvaran
