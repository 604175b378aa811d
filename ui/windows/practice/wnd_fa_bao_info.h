#pragma once
#include "ui/bindings/UI_FabaoInfoWindow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class ItemThing;
class Thing;

// Presents a treasure that has just been made. The work goes on when the window closes.
//   Stage::Get().ShowWindow("Wnd_FaBaoInfo", {treasure, Action<>(goOn)});
class Wnd_FaBaoInfo : public SingletonWindowEx<Wnd_FaBaoInfo, UI::InGame::UI_FabaoInfoWindow> {
  GAME_CLASS(Wnd_FaBaoInfo)
 public:
  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  HIDDEN static void opensWith(ItemThing* treasure, const Action<>& closed);
  static void Show(OrNull<Thing> thing, ItemThing* fabao, const Action<>& makeSure = {});
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  List<Action<>> MakeSure;  // several, when two disciples finish at the same moment
};

}  // namespace Tolvaran
