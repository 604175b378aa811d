// Operations that are declared and not built yet.
#include "npc/population/npc_mgr.h"

namespace Tolvaran {

// Each body here hands LATER a short name of its operation and does nothing else, so no caller may
// count on an effect. The parameters have no names because no body reads them.
Npc* NpcMgr::SplitNpc(Npc*) { return LATER("split npc"); }
NpcRebornSaveData* NpcMgr::GetRebornSaveData(Npc*, int) { return LATER("get reborn save data"); }
// Without a result to give, LATER is a plain statement.
void NpcMgr::AfterRebornNpc(Npc*, NpcRebornSaveData*) { LATER("after reborn npc"); }
void NpcMgr::RebornNpc(Npc*, bool, int) { LATER("reborn npc"); }
Str NpcMgr::RandomJYRace(TerrainDef*, Map*) { return LATER("random jy race"); }
Npc* NpcMgr::CreateEliteEnemy(const Str&, int, Map*, int, int, float, bool) { return LATER("create elite enemy"); }
// What LATER returns has to convert to a list here, just as it does to a pointer or a Str above.
// Keep that in mind when changing its type.
List<Ref<Npc>> NpcMgr::CreateEliteEnemysAtKey(const Str&, int, Map*, int, int, int, float, const Str&, bool) {
  return LATER("create elite enemys at key");
}
List<Ref<Npc>> NpcMgr::CreateEliteEnemysAtSide(const Str&, g_emThingDir, Map*, int, int, int, float, const Str&) {
  return LATER("create elite enemys at side");
}
void NpcMgr::DoCheckWorkFree() { LATER("do check work free"); }
void NpcMgr::UpdateWorkNpcList() { LATER("update work npc list"); }
void NpcMgr::AutoDistributionWorks() { LATER("auto distribution works"); }
void NpcMgr::AutoDistributionWorksDedicated(const List<Ref<Npc>>&) { LATER("auto distribution works dedicated"); }
void NpcMgr::AutoDistributionWorksSaturation(const List<Ref<Npc>>&) { LATER("auto distribution works saturation"); }

}  // namespace Tolvaran
