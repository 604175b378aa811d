// Operations that are declared and not built yet.
#include "fight/fight_skill_def.h"

namespace Tolvaran {

Str FightSkillDef::GetIcon() const { return LATER("get icon"); }

}  // namespace Tolvaran
