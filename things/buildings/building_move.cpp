/*
 * Ends a move: reads cell and direction from the placeholder, removes it, and only then sets the
 * building down there and back to work.
 */
#include "things/buildings/building_move.h"

#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

void takePlace(BuildingThing& building, BuildingThing* placeholder) {
  Ref<BuildingThing> place = placeholder;
  int key = place->Key;
  auto dir = place->Dir;
  place->PickUp();
  ThingMgr::Instance->RemoveThing(place, true);
  building.Rot(dir);
  building.SetPostion(key);
  building.QuitWaitMove();
}

}  // namespace Tolvaran
