// Operations that are declared and not built yet.
#include "npc/npc_property_mgr.h"

namespace Tolvaran {

NpcPropertyMgr::~NpcPropertyMgr() {}

}  // namespace Tolvaran
