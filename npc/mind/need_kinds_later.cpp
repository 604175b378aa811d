// Operations that are declared and not built yet.
#include "npc/mind/need_kinds.h"

namespace Tolvaran {

void FoodNeed::OnLevelChange(int, int) { LATER("on level change"); }
void WaterNeed::OnLevelChange(int, int) { LATER("on level change"); }
void MindStateNeed::MindLevelUp() { LATER("mind level up"); }
float MindStateNeed::GodChangeSpeed() { return LATER("god change speed"); }

}  // namespace Tolvaran
