// Operations that are declared and not built yet.
#include "practice/beasts/ling_shou_mgr.h"

namespace Tolvaran {

bool LingShouMgr::CanToLs(const Str&) { return LATER("ling shou mgr: can to ls"); }
void LingShouMgr::BuildTreeToNpc(Npc*, bool, const Str&) { LATER("ling shou mgr: build tree to npc"); }
void LingShouMgr::SetBuildWorkable(BuildingThing*, bool) { LATER("ling shou mgr: set build workable"); }

}  // namespace Tolvaran
