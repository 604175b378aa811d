// Operations that are declared and not built yet.
#include "fight/skill_helper.h"

namespace Tolvaran {

void SkillHelper::Init(const Str&) { LATER("init"); }
void SkillActionHelper::Init(const Str&) { LATER("init"); }

}  // namespace Tolvaran
