// Operations that are declared and not built yet.
#include "map/terrain_mgr.h"

namespace Tolvaran {

Str TerrainMgr::get_Desc() const { return LATER("desc"); }
void TerrainMgr::InitConfig() { LATER("init config"); }
void TerrainMgr::Destroy() { LATER("destroy"); }
TerrainDef* TerrainMgr::GetTerraniDef(const Str&) { return LATER("get terrani def"); }

}  // namespace Tolvaran
