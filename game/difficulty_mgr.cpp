#include "game/difficulty_mgr.h"

namespace Tolvaran {

Ref<DifficultyMgr> DifficultyMgr::Instance;
Set<DLC> DifficultyMgr::ClosedDLC = Set<DLC>::make();

}  // namespace Tolvaran

#include "game/difficulty_mgr.inc"
