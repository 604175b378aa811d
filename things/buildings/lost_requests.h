#pragma once
// Requests that nobody can fulfil, as when the mod is off whose goods they name.
#include "defs/enums/thing_type.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"

namespace Tolvaran {

// Whoever wants something made of a lost material waits until its mod is back.
inline bool isLost(const ThingsBag::GetingData& request, ThingDef* material) {
  if (request.lables || (material && material->Name == request.name)) return false;
  return !ThingMgr::s_mapThingDefs.get(int(g_emThingType::Item)).ContainsKey(request.name);
}

}  // namespace Tolvaran
