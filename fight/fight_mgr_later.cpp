// Operations that are declared and not built yet.
#include "fight/fight_mgr.h"

namespace Tolvaran {

FightMgr::~FightMgr() {}

}  // namespace Tolvaran
