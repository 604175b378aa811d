/*
 * Asks UILogicMgr::Instance whether Shift counts just now, which it doesn't while BasicMode has a
 * JustThing of 1 or more, and leaves the mode through it.
 */
#include "ui/logic/ui_logic_mode_base.h"

#include "engine/input/input.h"
#include "map/areas/area_base.h"
#include "npc/npc.h"
#include "things/thing.h"
#include "ui/logic/ui_logic_mgr.h"

namespace Tolvaran {

bool UILogicModeBase::get_InShift() const {
  auto basic = UILogicMgr::Instance->BasicMode.get();
  return HaveShift && Engine::Input::held(Engine::KeyCode::LeftShift) && (!basic || basic->JustThing < 1);
}

void UILogicModeBase::pressCancel() { UILogicMgr::Instance->leaveMode(); }

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_base.inc"
