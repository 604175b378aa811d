#pragma once
#include "ui/bindings/UI_GameMenu.h"
#include "ui/framework/window.h"

namespace Tolvaran {

// The first screen of the game.
class Wnd_MainMenu : public Window {
  GAME_CLASS(Wnd_MainMenu)
 public:
  static inline Ref<Wnd_MainMenu> Instance;
  static inline bool FristOpen = true;  // the title covers the menu until it is clicked

  Ref<UI::InGame::UI_GameMenu> UIInfo;

  static void Open();  // a new one, for a new scene
  void NewGame(DifficultyPack* pack);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;

 private:
  void hideUnused();
  void leaveTitle();
  void tellWhyLoadingFailed();
};

}  // namespace Tolvaran
