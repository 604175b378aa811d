// Operations that are declared and not built yet.
#include "fight/fabao_mgr.h"

namespace Tolvaran {

// Like the other bodies here, this only calls LATER with its label. fabao_mgr.cpp defines the same
// members, so one program can link only one of the two files.
FabaoBase* FabaoMgr::CreateFaBao(ItemThing*, Thing*, int, g_emFaBaoMode, Vec3) { return LATER("create fa bao"); }
FabaoBase* FabaoMgr::CreateJieCloud(ItemThing*, Npc*, int) { return LATER("create jie cloud"); }
void FabaoMgr::CallMirror(Npc*, ItemThing*, int, float, Vec3) { LATER("call mirror"); }
void FabaoMgr::Step(float) { LATER("step"); }
void FabaoMgr::Save(SL_GAME*) { LATER("save"); }
void FabaoMgr::Load(SL_GAME*) { LATER("load"); }
void FabaoMgr::AfterLoad(SL_GAME*) { LATER("after load"); }
// The private helpers are defined here too, but nothing in these bodies calls them or touches the
// maps.
FabaoBase* FabaoMgr::add(FabaoBase*, int, ItemThing*, Thing*, g_emFaBaoMode, Vec3, g_emFightCamp) {
  return LATER("add");
}
void FabaoMgr::removeEnded(const std::vector<int>&) { LATER("remove ended"); }
void FabaoMgr::makeMirrors() { LATER("make mirrors"); }

}  // namespace Tolvaran
