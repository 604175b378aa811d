// Operations that are declared and not built yet.
#include "practice/practice_mgr.h"

namespace Tolvaran {

// What LATER yields has to convert to each return type used here: pointers, a string, a shared
// pointer and an int. The text passed to it says which operation was asked for.
GodCityBuildingDef* PracticeMgr::GetGodCityBuildingDef(const Str&) { return LATER("get god city building def"); }
GodGuardDef* PracticeMgr::GetGodGuardDef(const Str&) { return LATER("get god guard def"); }
Str PracticeMgr::RandomGodGuard(int, int) { return LATER("random god guard"); }
std::shared_ptr<const KTabObject> PracticeMgr::GetGodNameCacheTable() { return LATER("get god name cache table"); }
int PracticeMgr::RandomGodWish(bool) { return LATER("random god wish"); }
void PracticeMgr::loadGods() { LATER("load gods"); }

}  // namespace Tolvaran
