// Operations that are declared and not built yet.
#include "npc/mind/need_kinds.h"

namespace Tolvaran {

void MindStateNeed::MindLevelUp() { LATER("mind level up"); }
float MindStateNeed::GodChangeSpeed() { return LATER("god change speed"); }

}  // namespace Tolvaran
