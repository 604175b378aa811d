#pragma once
#include "defs/enums/thing_type.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

constexpr const char* SpiritStone = "Item_LingStone";  // what everything is paid with

inline ThingDef* itemDef(const Str& name) { return ThingMgr::Instance->GetDef(g_emThingType::Item, name); }
// For names that may have come from a mod that is gone
inline ThingDef* itemDefOrNull(const Str& name) { return ThingMgr::Instance->GetDef(g_emThingType::Item, name, false); }

}  // namespace Tolvaran
