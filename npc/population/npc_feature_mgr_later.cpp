// Operations that are declared and not built yet.
#include "npc/population/npc_feature_mgr.h"

namespace Tolvaran {

NpcFeatureMgr::NpcFeatureMgr() {}
NpcFeatureDef* NpcFeatureMgr::GetDef(const Str&) { return LATER("get def"); }
Str NpcFeatureMgr::GetRandomFeature() { return LATER("get random feature"); }
void NpcFeatureMgr::DebugPrint() { LATER("debug print"); }

}  // namespace Tolvaran
