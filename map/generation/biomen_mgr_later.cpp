// Operations that are declared and not built yet.
#include "map/generation/biomen_mgr.h"

namespace Tolvaran {

// Bodies for the country manager that pass a label to LATER and return its result where one is
// due; Init and Destroy have theirs in the header.
Str BiomenMgr::get_Desc() const { return LATER("desc"); }
void BiomenMgr::InitConfig() { LATER("init config"); }
BiomeDef* BiomenMgr::GetBiomenDef(const Str&) { return LATER("get biomen def"); }
BiomeReplaceDef* BiomenMgr::GetReplaceDef(const Str&) { return LATER("get replace def"); }
List<Str> BiomenMgr::GetPlantFromGroup(const Str&, const Str&) { return LATER("get plant from group"); }
void BiomenMgr::InitPlantGroups() { LATER("init plant groups"); }

}  // namespace Tolvaran
