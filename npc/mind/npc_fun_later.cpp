// Operations that are declared and not built yet.
#include "npc/mind/npc_fun.h"

namespace Tolvaran {

// Gives operations of NpcFun bodies that only pass a label to LATER, read no argument and, where a
// result is due, return what LATER yields.
void NpcFun::AddFun(const Str&) { LATER("add fun"); }
FunBase* NpcFun::GetFunBase(int) const { return LATER("get fun base"); }
void NpcFun::AddTired(const Str&, float) { LATER("add tired"); }
Ref<JobBase> NpcFun::GetFun(Out<Ref<FunBase>>, bool) { return LATER("get fun"); }
void NpcFun::Step(float) { LATER("step"); }
void NpcFun::GetSaveData(SL_Npc*) const { LATER("get save data"); }
void NpcFun::AfterLoad(SL_Npc*) { LATER("after load"); }

}  // namespace Tolvaran
