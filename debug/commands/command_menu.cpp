#include "debug/commands/command_menu.h"

#include "ui/logic/ui_logic_mgr.h"

namespace Tolvaran {

Thing* selectedThing() {
  IBasicMode* selection = UILogicMgr::Instance ? UILogicMgr::Instance->GetViewAndTestMode() : nullptr;
  return selection ? selection->get_CurSelectThing() : nullptr;
}

}  // namespace Tolvaran
