// Operations that are declared and not built yet.
#include "map/areas/small_areas.h"

namespace Tolvaran {

bool AreaTrap::CheckEventCondition(Npc*) const { return LATER("check event condition"); }
void AreaTrap::report(const char*, const Str&, Npc*, float) { LATER("adventures hear of their traps"); }

}  // namespace Tolvaran
