#pragma once
#include "game/difficulty_pack.h"
#include "ui/bindings/UI_SetConstraints.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Seed and surroundings alone, for maps that have no set-up of their own.
class Wnd_SetConstraints : public WindowEx<UI::InGame::UI_SetConstraints> {
  GAME_CLASS(Wnd_SetConstraints)
 public:
  static Wnd_SetConstraints* DoShow(const Action<DifficultyPack*>& back, const Str& seed,
                                    OrNull<DifficultyPack> old = nullptr);
  static void ofNextGame();

  void OnInit() override;
  void OnHide() override;

 private:
  Action<DifficultyPack*> back;
  Ref<DifficultyPack> pack = make<DifficultyPack>();
  Ref<DifficultyPack> oldpack;  // what `back` hears when the player cancels
};

}  // namespace Tolvaran
