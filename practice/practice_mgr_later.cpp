// Operations that are declared and not built yet.
#include "practice/practice_mgr.h"

namespace Tolvaran {

BodyQuenchingLabelDef* PracticeMgr::GetBodyQuenchingLabelDef(const Str&) {
  return LATER("get body quenching label def");
}
BPLabelCacheDef* PracticeMgr::GetBPLabelCacheDef(const Str&) { return LATER("get bp label cache def"); }
BPQuenchingMethodDef* PracticeMgr::GetBodyQuenchingMethodDef(const Str&) {
  return LATER("get body quenching method def");
}
BPSuperPartDef* PracticeMgr::GetBPSuperPartDef(const Str&) { return LATER("get bp super part def"); }
BPAttitudeDef* PracticeMgr::GetBodyAttitudeDef(const Str&) { return LATER("get body attitude def"); }
List<Str> PracticeMgr::GetRandomSuperPart(g_emSuperPartEquptKind, int, const Str&) {
  return LATER("get random super part");
}
Str PracticeMgr::GetSuperPartName(const Str&) { return LATER("get super part name"); }
GodCityBuildingDef* PracticeMgr::GetGodCityBuildingDef(const Str&) { return LATER("get god city building def"); }
GodGuardDef* PracticeMgr::GetGodGuardDef(const Str&) { return LATER("get god guard def"); }
Str PracticeMgr::RandomGodGuard(int, int) { return LATER("random god guard"); }
std::shared_ptr<const KTabObject> PracticeMgr::GetGodNameCacheTable() { return LATER("get god name cache table"); }
int PracticeMgr::RandomGodWish(bool) { return LATER("random god wish"); }
void PracticeMgr::loadFormulas() { LATER("load formulas"); }
void PracticeMgr::loadBodies() { LATER("load bodies"); }
void PracticeMgr::loadGods() { LATER("load gods"); }

}  // namespace Tolvaran
