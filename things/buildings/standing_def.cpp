#include "things/buildings/standing_def.h"

#include "defs/stand_ins.h"
#include "defs/thing_def.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

Ref<ThingDef> standingDef(ThingDef* def) {
  const BuildingData* data = def->Building;
  const bool isFloor = data && data->IsVirtualBuilding > 0 && data->DontRemoveVirtual <= 0;
  if (!isFloor || !LostNames::listening) return def;
  LostNames::note("ThingDef", def->Name.sv());
  Ref<ThingDef> kept = StandIn::keepingName(def->Name, ThingMgr::LostBuilingdingDef.get());
  kept->NameHash = def->NameHash;
  return kept;
}

}  // namespace Tolvaran
