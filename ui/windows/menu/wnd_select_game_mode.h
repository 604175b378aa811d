#pragma once
#include "ui/bindings/UI_WindowSelectGameMode.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class DifficultyPack;

// The choice between the classic game and the one with mutations, before the set-up.
class Wnd_SelectGameMode : public WindowEx<UI::InGame::UI_WindowSelectGameMode> {
  GAME_CLASS(Wnd_SelectGameMode)
 public:
  using Start = Action<DifficultyPack*, List<Str>>;  // settings and season affixes of the new game

  static Wnd_SelectGameMode* ShowSelectMode(const Start& callback);

  void OnInit() override;
  void OnHide() override;

 private:
  enum Mode { None, Classic, WithMutations };
  void choose(Mode mode);
  void confirm();

  Start callback;
  Mode selectMode = None;
};

}  // namespace Tolvaran
