// Operations that are declared and not built yet.
#include "map/things_data.h"

namespace Tolvaran {

Str ThingsData::GetPlayerBestNpcGongName() { return LATER("get player best npc gong name"); }

}  // namespace Tolvaran
