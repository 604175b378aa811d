#pragma once
#include "core/tasks/task.h"
#include "ui/bindings/UI_WindowTeach.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// A card with a picture that explains something. The game waits until it is closed.
class Wnd_Teach : public SingletonWindowEx<Wnd_Teach, UI::InGame::UI_WindowTeach> {
  GAME_CLASS(Wnd_Teach)
 public:
  HIDDEN static void opensWith(const Str& desc, const Str& icon, const Action<>& closed);

  void Show(const Str& desc, const Str& icon, int mode = 0);
  static Task<> ShowTeach(int mode, Str desc, Str icon, Str voice);  // ends when the card is closed
  static void ShowMiniHelp(int id);                                  // hints, one after the other
  void ShowHelp();
  static inline List<int> MiniHelps = List<int>::make();

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  bool help_ = false;
  Action<> closed_;
};

}  // namespace Tolvaran
