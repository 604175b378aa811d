#pragma once
#include "ui/bindings/UI_BlueprintWindow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Lists all blueprints, and shows one with its picture and its needs.
class Wnd_BlueprintWindow : public SingletonWindowEx<Wnd_BlueprintWindow, UI::InGame::UI_BlueprintWindow> {
  GAME_CLASS(Wnd_BlueprintWindow)
 public:
  static void askToDelete(int key, const Action<>& then);  // which runs after either answer

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  void UpdateList();
  void showBlueprint(int key);

  int curbluekey = 0;
};

}  // namespace Tolvaran
