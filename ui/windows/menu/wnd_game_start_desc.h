#pragma once
#include "core/tasks/task.h"
#include "ui/bindings/UI_WindowGameBegin.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// A passage of the story over the whole screen. It ends after its seconds; without any, with a click. Times are real
// ones.
class Wnd_GameStartDesc : public SingletonWindowEx<Wnd_GameStartDesc, UI::InGame::UI_WindowGameBegin> {
  GAME_CLASS(Wnd_GameStartDesc)
 public:
  float wait = 0;                 // seconds left; 0: until a click
  float freezn = 0;               // seconds in which clicks don't count
  GAMES_OWN bool finale = false;  // the game ends with this window
  Action<> CallBack;              // at each hiding

  static Task<> ShowWait(Str txt, float fwait);  // ends with the window
  void Show(const Str& txt, float fwait, float freezn, bool Finale);
  void Show(const Action<>& hidden);  // the text stays as it was
  void OnClick();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void tell(const Str& txt, float seconds, float least);
};

}  // namespace Tolvaran
