// Operations that are declared and not built yet.
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

void RPGMapMgr::DoRPGEvent(Thing*, const Str&, const List<Value>&) { LATER("rpgmap mgr: do rpgevent"); }
void RPGMapMgr::RemoveInteractiveObjectForThingID(int) { LATER("rpgmap mgr: remove interactive object for thing id"); }

}  // namespace Tolvaran
