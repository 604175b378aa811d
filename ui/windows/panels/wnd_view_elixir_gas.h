#pragma once
#include "ui/bindings/UI_WindowViewElixirGas.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The gas that elixirs have left over the map: its elements, the ling it adds, what it brings about.
class Wnd_ViewElixirGas : public SingletonWindowEx<Wnd_ViewElixirGas, UI::InGame::UI_WindowViewElixirGas> {
  GAME_CLASS(Wnd_ViewElixirGas)
 public:
  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
  void UpdateShow();

 private:
  EventWatch events_;
};

class ElixirGasItemMaker : public Object {
  GAME_CLASS(ElixirGasItemMaker)
 public:
  static void DoViewUI(UI::InGame::UI_ElixirGasItem* item);  // the elements as a pie
};

}  // namespace Tolvaran
