// Operations that are declared and not built yet.
#include "npc/population/race_def.h"

namespace Tolvaran {

RacePart* RaceDef::GetPart(const Str&) const { return LATER("get part"); }
Str RaceDef::GetMod(g_emNpcSex) const { return LATER("get mod"); }
List<int> RaceDef::GetBaseProperties(g_emNpcSex, int) const { return LATER("get base properties"); }
Str RaceDef::GetSpecTalk(const Str&) const { return LATER("get spec talk"); }

}  // namespace Tolvaran
