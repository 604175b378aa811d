// Operations that are declared and not built yet.
#include "npc/population/npc_trait_defs.h"

namespace Tolvaran {

Str NpcSkillTreeDef::ToString() const { return LATER("to string"); }
List<Str> NpcSkillTreeDef::get_FixLayer() const { return LATER("fix layer"); }
List<int> NpcSkillTreeDef::GetFiveBaseNeed() const { return LATER("get five base need"); }

}  // namespace Tolvaran
