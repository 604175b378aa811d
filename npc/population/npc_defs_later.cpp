// Operations that are declared and not built yet.
#include "npc/population/npc_defs.h"

namespace Tolvaran {

Str NpcRelationDef::GetRelationName(Npc*, Npc*) const { return LATER("get relation name"); }
Str NpcRelationDef::GetRelationName(Npc*, g_emNpcSex, bool) const { return LATER("get relation name"); }
NpcFavourDef* NpcFavourDef::GetRealDef(float) { return LATER("get real def"); }

}  // namespace Tolvaran
