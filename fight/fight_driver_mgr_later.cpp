// Operations that are declared and not built yet.
#include "fight/fight_driver_mgr.h"

namespace Tolvaran {

Str FightDriverMgr::get_Desc() const { return LATER("desc"); }
void FightDriverMgr::InitConfig() { LATER("init config"); }
FightDriverDef* FightDriverMgr::GetDef(const Str&) { return LATER("get def"); }

}  // namespace Tolvaran
