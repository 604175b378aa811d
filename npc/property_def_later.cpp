// Operations that are declared and not built yet.
#include "npc/property_def.h"

namespace Tolvaran {

float PropertyDataBase::GetValue(int) { return LATER("get value"); }
int PropertyPropertyData::get_NameHash() { return LATER("name hash"); }

}  // namespace Tolvaran
