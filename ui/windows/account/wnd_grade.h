#pragma once
#include "core/tasks/task.h"
#include "ui/bindings/UI_WindowGrade.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// How many have given one star, two, and so on
class StarData : public Object {
  GAME_CLASS(StarData, RECORD)
 public:
  int Start1 = 0, Start2 = 0, Start3 = 0, Start4 = 0, Start5 = 0;

  HIDDEN int& of(int stars);
};

// Asks how the player likes the game. A rating joins the tally that all players share; a suggestion goes to the makers.
class Wnd_Grade : public SingletonWindowEx<Wnd_Grade, UI::InGame::UI_WindowGrade> {
  GAME_CLASS(Wnd_Grade)
 public:
  static constexpr bool CanPopup = false;  // it never comes by itself

  bool get_PauseWhenUiOpen() const override { return true; }

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;

  int starCount = 0;

 private:
  void rate(int stars);
  void cancel();
  void submit();
};

}  // namespace Tolvaran
