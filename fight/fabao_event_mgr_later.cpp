// Operations that are declared and not built yet.
#include "fight/fabao_event_mgr.h"

namespace Tolvaran {

// fabao_event_mgr.cpp defines the same members, so one program can link only one of the two files.
// The defaults of the parameters stay in the header.
void FabaoEventMgr::SetNpcFabaoActive(Npc*, FabaoEvenType, float, int, float, const Str&, g_emGongStageLevel, float,
                                      float, const Str&, const Str&) {
  LATER("set npc fabao active");
}
// Here the value of LATER is the answer, so it has to convert to bool. SetNpcFabaoActive has no
// answer to give and only calls it.
bool FabaoEventMgr::SetFabaoActive(ItemThing*, FabaoEvenType, float, int, float, const Str&, g_emGongStageLevel, float,
                                   float, const Str&, const Str&) {
  return LATER("set fabao active");
}
bool FabaoEventMgr::SetMaxFabaoActive(ItemThing*) { return LATER("set max fabao active"); }
bool FabaoEventMgr::DoFabaoActive(NpcFabaoActiveData*, FabaoEvenType, float, int, const Str&, g_emGongStageLevel,
                                  const Str&, float, float, float, const Str&) {
  return LATER("do fabao active");
}
// The order of the parameters has to stay that of the header, or the definition matches no
// declared member.
bool FabaoEventMgr::CheckAge(NpcFabaoActiveData*, float, bool) { return LATER("check age"); }
bool FabaoEventMgr::CheckElement(NpcFabaoActiveData*, const Str&, bool) { return LATER("check element"); }
bool FabaoEventMgr::CheckElementList(NpcFabaoActiveData*, const Str&, bool) { return LATER("check element list"); }
bool FabaoEventMgr::CheckTime(const Str&, bool) { return LATER("check time"); }

}  // namespace Tolvaran
