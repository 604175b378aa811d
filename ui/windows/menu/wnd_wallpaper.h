#pragma once
#include "ui/bindings/UI_WindowWallpaper.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The landscapes of the menu, to look at and to copy into the player's folder of pictures.
class Wnd_Wallpaper : public SingletonWindowEx<Wnd_Wallpaper, UI::InGame::UI_WindowWallpaper> {
  GAME_CLASS(Wnd_Wallpaper)
 public:
  int showselectidx = 0;

  void ShowPic();
  HIDDEN void SavePic();  // it writes outside the player's folder

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  void turn(int by);
};

}  // namespace Tolvaran
