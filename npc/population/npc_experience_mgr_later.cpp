// Operations that are declared and not built yet.
#include "npc/population/npc_experience_mgr.h"

namespace Tolvaran {

// Reads nothing, so s_mapcExperienceDefs stays as it is.
NpcExperienceMgr::NpcExperienceMgr() {}
NpcExperienceDef* NpcExperienceMgr::GetDef(const Str&) { return LATER("get def"); }
void NpcExperienceMgr::RandomNpcExperiences(Npc*, int, bool, bool) { LATER("random npc experiences"); }
NpcExperienceDef* NpcExperienceMgr::RandomExperience(const Check&, const Str&) { return LATER("random experience"); }
// The other operations here ignore their arguments, too, and name themselves to LATER.
void NpcExperienceMgr::DoExperience(Npc*, NpcExperienceDef*) { LATER("do experience"); }

}  // namespace Tolvaran
