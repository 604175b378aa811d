#include "ui/windows/map_editor/map_tools.h"

#include "ui/framework/window.h"
#include "ui/logic/ui_logic_mgr.h"

namespace Tolvaran {

void takeMapTool(g_emUILogicMode mode, const Str& icon, g_emUICommandType command, int id) {
  auto entry = make<UIMainMenuListDef_Data>();
  entry->Icon = icon;
  List<Value> arguments{command};
  if (id > 0) arguments.Add(id);
  UILogicMgr::Instance->ChangeMode(mode, entry, false, arguments);
}

// The buttons that confirm what was laid out stand in the other corner.
void standBeside(Window& window) {
  constexpr float Left = 200, Top = 76;
  window.clickback = true;
  window.setPosition(Left, Top);
}

}  // namespace Tolvaran
