#pragma once
#include "defs/gone_for_now.h"
#include "npc/npc.h"
#include "npc/population/race_def.h"
#include "things/buildings/building_thing.h"
#include "work/jobs/outspread_jobs.h"

namespace Tolvaran {

// To heaven, or to serve in a region.
inline bool hasLeft(Thing* thing) {
  auto npc = as<Npc>(thing);
  return npc && !npc->AtG && (npc->IsGod || npc->OutsType == OutsTravel::InOffice);
}
// Whoever is gone does nothing here any more: what is reserved for his work would be nobody's for ever.
inline bool isGone(Thing* thing) { return !thing || thing->get_IsDeath() || hasLeft(thing); }

// Its mod is off.
inline bool isGoneForNow(Thing* thing) {
  auto npc = as<Npc>(thing);
  return npc ? npc->get_Race()->isLost() : thing && isGoneForNow(thing->def);
}

// Built without the mod of its material, it would never be of that.
inline bool restsUnbuilt(const BuildingThing& planned) {
  return isGoneForNow(planned.def) || isGoneForNow(planned.NewStuffDef ? planned.NewStuffDef : planned.StuffDef);
}

}  // namespace Tolvaran
