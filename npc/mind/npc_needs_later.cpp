// Operations that are declared and not built yet.
#include "npc/mind/npc_needs.h"

namespace Tolvaran {

void NpcNeeds::AddNeed(NeedBase*) { LATER("add need"); }
float NpcNeeds::GetNeedValue(g_emNeedType) const { return LATER("get need value"); }
int NpcNeeds::GetNeedLevel(g_emNeedType) const { return LATER("get need level"); }
float NpcNeeds::AddNeedValue(g_emNeedType, float) { return LATER("add need value"); }
void NpcNeeds::Step(float) { LATER("step"); }
void NpcNeeds::GetSaveData(SL_Npc*) const { LATER("get save data"); }
void NpcNeeds::AfterLoad(SL_Npc*) { LATER("after load"); }

}  // namespace Tolvaran
