/*
 * Tells when an NPC can find an order on a building and when such an order has nothing left to do.
 * CouldBeFind asks for a way to touch the building, while CheckRemoveAble looks at its state,
 * which Command::IsValid does only when nobody works on the order. A move links two things, the
 * owner and a placeholder at the goal, and both must be reachable before anybody takes it.
 */
#include "work/orders/building_commands.h"

#include "defs/enums/building_state.h"
#include "defs/thing_def.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/plants/plant_thing.h"
#include "things/space_thing.h"
#include "things/thing_by_id.h"
#include "things/thing_mgr.h"
#include "work/gone.h"
#include "work/orders/owner_reach.h"
#include "work/reach.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

// Replaces the base test instead of adding to it, so an owner of any kind that is gone for now
// makes the order wait.
bool CommandDismantle::waitsForMod() { return isGoneForNow(get_OwnerThing()); }
bool CommandDismantle::CouldBeFind(Npc* npc) { return canTouch(npc, get_OwnerThing()); }

// --- Buildings ---

bool CommandBuild::CouldBeFind(Npc* npc) {
  auto planned = as<BuildingThing>(get_OwnerThing());
  return planned && canTouch(npc, planned) && !restsUnbuilt(*planned);
}

bool CommandBuild::CheckRemoveAble() {
  auto building = as<BuildingThing>(get_OwnerThing());
  return !building || building->get_BuildingState() == g_emBuildingState::Working;
}

bool CommandFixBuilding::CouldBeFind(Npc* npc) { return canTouch(npc, get_OwnerThing()); }

bool CommandFixBuilding::CheckRemoveAble() {
  auto building = as<BuildingThing>(get_OwnerThing());
  // A destroyed building ends the repair as well, however many Hp it lacks.
  return !building || building->Hp >= building->get_MaxHp() ||
         building->get_BuildingState() == g_emBuildingState::Destroied;
}

BuildingThing* CommandMoveBuilding::placeholder() const { return thingOf<BuildingThing>(MoveToID); }

bool CommandMoveBuilding::CheckRemoveAble() {
  auto place = placeholder();
  return !place || !place->IsValid;
}

bool CommandMoveBuilding::CouldBeFind(Npc* npc) {
  Thing* owner = get_OwnerThing();
  // A building must have no workers and no full lock before it is moved; any other owner only has
  // to pass ownerTouched.
  if (auto building = as<BuildingThing>(owner)) {
    if (building->WorkerCount > 0 || building->Lock->get_IsLocked() || !canTouch(npc, building)) return false;
  } else if (!ownerTouched(this, npc)) {
    return false;
  }
  auto place = placeholder();
  return place && place->IsValid && canTouch(npc, place);
}

void CommandMoveBuilding::OnFinished(bool did) {
  Command::OnFinished(did);
  // Done or cancelled, the placeholder goes. The Ref holds it until RemoveThing is through.
  if (Ref<BuildingThing> place = placeholder()) ThingMgr::Instance->RemoveThing(place, true);
  // One that is carried stays a packed one, which saves keep, until it is put up again.
  auto building = as<BuildingThing>(get_OwnerThing());
  if (building && building->AtG && building->get_BuildingState() == g_emBuildingState::WaitMove)
    building->QuitWaitMove();
}

}  // namespace Tolvaran

#include "work/orders/building_commands.inc"
