// Operations that are declared and not built yet.
#include "fight/damage_info.h"

namespace Tolvaran {

DamageInfo::DamageInfo(Npc*, g_emElementKind, g_emDamageSource, Vec3, float) {}
Npc* DamageInfo::get_From() const { return LATER("from"); }
void DamageInfo::RecordBossDamage(Npc*, Npc*, float, bool) { LATER("record boss damage"); }

}  // namespace Tolvaran
