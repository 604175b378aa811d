// Operations that are declared and not built yet.
#include "npc/ls_data.h"

namespace Tolvaran {

void LsData::AddHappenAction(const Str&) { LATER("add happen action"); }
void LsData::CopySerialized(LsData*) { LATER("copy serialized"); }

}  // namespace Tolvaran
