/*
 * Runs orders that are carried out at a cell or in a building, and checks that there is room and,
 * for CommandBrokenNeck, that the needed items can be had. A building is locked from given() until
 * OnFinished().
 */
#include "work/orders/place_commands.h"

#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

bool PlaceCommand::hasRoom(Npc* npc, BuildingThing* building) {
  // An NPC already inside passes even when no work space is left, since it may hold the last one
  // itself.
  return !building || npc->InBuilding == building || building->CheckWorkSpace(true) > 0;
}

BuildingThing* PlaceCommand::building() const {
  auto found = thingOf<BuildingThing>(buildingID);
  return found && found->IsValid ? found : nullptr;
}
void PlaceCommand::given(int cell, BuildingThing* at) {
  targetkey = cell;
  buildingID = idOf(at);
  if (auto place = building()) place->Lock->Lock(-ID, 1);
}
bool PlaceCommand::CouldBeFind(Npc* npc) { return hasRoom(npc, building()); }
void PlaceCommand::OnFinished(bool did) {
  Command::OnFinished(did);
  // Uses the plain lookup instead of building(), so that the lock is also released on a building
  // that is no longer valid.
  if (auto place = thingOf<BuildingThing>(buildingID)) place->Lock->UnLockAllByOwner(-ID);
}

bool CommandBrokenNeck::CouldBeFind(Npc* npc) {
  if (!PlaceCommand::CouldBeFind(npc)) return false;
  GongStageNeck* neck = npc->get_Practice() ? npc->get_Practice()->get_CurNeck() : nullptr;
  if (!neck) return true;
  // Each cost must be met by the bag or, failing that, by the map; the first one found in neither
  // refuses the order.
  for (auto& cost : neck->ItemCost) {
    int missing = 0;
    if (!npc->Bag->FindItem(cost->name, 1, missing, false, cost->tag, cost->minlevel, cost->maxlevel).empty()) continue;
    if (!npc->get_map()->Things->FindItem(npc, 9999, cost->name, 0, true, cost->tag, cost->minlevel, cost->maxlevel))
      return false;
  }
  return true;
}

}  // namespace Tolvaran

#include "work/orders/place_commands.inc"
