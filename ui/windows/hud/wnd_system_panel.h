#pragma once
#include "ui/bindings/UI_SystemPanel.h"
#include "ui/framework/system_panel_item_data.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The menu of a running game: saving, leaving and the like. Whoever shows it says what it offers.
class Wnd_SystemPanel : public SingletonWindowEx<Wnd_SystemPanel, UI::InGame::UI_SystemPanel> {
  GAME_CLASS(Wnd_SystemPanel)
 public:
  List<Ref<SystemPanelItemData>> Items;

  static void Show(const List<Ref<SystemPanelItemData>>& items);
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
};

}  // namespace Tolvaran
