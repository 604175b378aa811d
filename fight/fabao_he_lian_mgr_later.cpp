// Operations that are declared and not built yet.
#include "fight/fabao_he_lian_mgr.h"

namespace Tolvaran {

// Each body here only calls LATER with a label; no argument is read, so the parameters have no
// names. fabao_he_lian_mgr.cpp defines the same members, so a program can link only one of the two
// files.
void FabaoHeLianMgr::InitFabaoHelianDef() { LATER("init fabao helian def"); }
FabaoHelianData* FabaoHeLianMgr::GetFabaoHelianData(int) { return LATER("get fabao helian data"); }
List<Ref<FabaoHelianData>> FabaoHeLianMgr::GetFabaoHeliansForType(HeLianType) {
  return LATER("get fabao helians for type");
}
Str FabaoHeLianMgr::GetFabaoHelianName(int, const Str&) { return LATER("get fabao helian name"); }
Str FabaoHeLianMgr::GetFabaoHelianDes(int, const Str&) { return LATER("get fabao helian des"); }
int FabaoHeLianMgr::GetActiveCount(int) { return LATER("get active count"); }
Str FabaoHeLianMgr::GetHelianTypeStr(HeLianType) { return LATER("get helian type str"); }
Str FabaoHeLianMgr::GetHelianKindStr(HelianKind) { return LATER("get helian kind str"); }
// What LATER gives is returned here as an int and elsewhere as a pointer, a list, a Str, a bool or
// a float, so it must convert to each of them.
int FabaoHeLianMgr::GetHelianLv(Npc*) { return LATER("get helian lv"); }
Str FabaoHeLianMgr::GetHelianLvStr(int) { return LATER("get helian lv str"); }
bool FabaoHeLianMgr::CheckCanHelian(Npc*, HeLianType, Out<Str>) { return LATER("check can helian"); }
float FabaoHeLianMgr::GetFitValue(Npc*, ItemThing*, int) { return LATER("get fit value"); }
int FabaoHeLianMgr::GetCost(Npc*, ItemThing*, int) { return LATER("get cost"); }

}  // namespace Tolvaran
