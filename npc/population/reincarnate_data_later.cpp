// Operations that are declared and not built yet.
#include "npc/population/reincarnate_data.h"

namespace Tolvaran {

int ReincarnateData::get_Seed() const { return LATER("seed"); }
NpcBackstoryData::NpcBackstoryData() {}
Str NpcBackstoryData::GetDesc(Npc*) const { return LATER("get desc"); }
Str NpcBackstoryData::GetReplaceDesc(Npc*) const { return LATER("get replace desc"); }

}  // namespace Tolvaran
