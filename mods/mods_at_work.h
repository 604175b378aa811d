#pragma once
#include "mods/mods_mgr.h"

namespace Tolvaran {

// Those that the player has switched on. The folders of what he makes stand among ModsMgr's Mods, too, and are always
// on, but hold nothing beside what the editors make: who asks for scripts, layouts or lessons asks for these alone.
std::vector<Ref<ModData>> modsAtWork();

}  // namespace Tolvaran
