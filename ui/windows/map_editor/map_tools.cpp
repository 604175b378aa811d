/*
 * Switches the UI logic to a tool mode with its icon and command, and centres windows that are
 * opened over the map.
 */
#include "ui/windows/map_editor/map_tools.h"

#include "ui/framework/window.h"
#include "ui/logic/ui_logic_mgr.h"

namespace Tolvaran {

void takeMapTool(g_emUILogicMode mode, const Str& icon, g_emUICommandType command, int id) {
  auto entry = make<UIMainMenuListDef_Data>();
  entry->Icon = icon;
  List<Value> arguments{command};
  // An id of 0 or below is left out of the arguments.
  if (id > 0) arguments.Add(id);
  UILogicMgr::Instance->ChangeMode(mode, entry, false, arguments);
}

void openOverMap(Window& window) {
  window.clickback = true;
  window.center();
}

}  // namespace Tolvaran
