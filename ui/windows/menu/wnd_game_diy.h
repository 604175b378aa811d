#pragma once
#include "game/difficulty_pack.h"
#include "ui/bindings/UI_WindowGameDiyAndroid.h"
#include "ui/framework/window.h"

namespace Tolvaran {

// The player chooses how hard a new game is, and how large its map.
class Wnd_GameDIY : public Window {
  GAME_CLASS(Wnd_GameDIY)
 public:
  Ref<UI::InGame::UI_WindowGameDiyAndroid> UIInfo;
  Action<DifficultyPack*> CallBack;
  Ref<DifficultyPack> pack = make<DifficultyPack>();

  static Wnd_GameDIY* ShowWnd(const Action<DifficultyPack*>& cb);

  void OnInit() override;
  void OnHide() override;

 private:
  void hideUnused();
  void showDifficulties();
  void SelectDifficulty(int level);
  void showMapSizes();
  void ClickSure();
};

}  // namespace Tolvaran
