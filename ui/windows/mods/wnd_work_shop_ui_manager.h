#pragma once
#include "ui/bindings/UI_ModMainWindow.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/mods/mod_choices.h"

namespace Tolvaran {

// The installed mods: the player switches them on and off and puts them in order.
class Wnd_WorkShopUIManager : public SingletonWindowEx<Wnd_WorkShopUIManager, UI::InGame::UI_ModMainWindow> {
  GAME_CLASS(Wnd_WorkShopUIManager)
 public:
  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnHide() override;  // keeps the choices, however it is closed
  static Str GetTagStr(const Str& tag);

 private:
  void ResWorkShopInfoList();
  void OpenModContent(int row);
  void ActiveModOrClose(int row, bool on);
  void moveUp(int row);
  void warnOfOrder(int row);
  void showParents(int row);
  void showPictures(const ModData& mod);

  ModChoices choices_;
  int selected_ = 0;
};

}  // namespace Tolvaran
