#pragma once
#include "core/log/assert.h"
#include "defs/thing_def.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "work/jobs/job_base.h"
#include "work/toils/lock_toils.h"

namespace Tolvaran {

// Takes a place at a well, or at a tank, whose water is drawn from its store and becomes the item. Answers the place.
inline int takePlaceAtWater(JobBase::Toils toils, BuildingThing* building, Ref<ItemThing>& water) {
  int place = building->CheckWorkSpace();
  GException::G_Assert(place > 0, "no room at the water");
  toils.Add(new ToilLockWorkSpace(building, place));
  if (building->def->Name != "WaterTank") return place;
  int missing = 0;
  auto stored = building->Bag->FindItem("Item_Water", 1, missing, true);
  GException::G_Assert(!stored.empty(), "the tank is empty");
  water = stored[0];
  toils.Add(new ToilLockThing(water, 1));
  return place;
}

}  // namespace Tolvaran
