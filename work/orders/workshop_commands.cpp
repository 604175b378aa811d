/*
 * Decides whether an NPC can take up work at a workshop. Melting asks only for a way there, while
 * making items also looks at the building's drive, its queue, its work space and the maker named
 * by the first task.
 */
#include "work/orders/workshop_commands.h"

#include "core/log/assert.h"
#include "defs/enums/produce_kind.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "things/buildings/building_drive.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/plants/plant_thing.h"
#include "things/space_thing.h"
#include "work/orders/owner_reach.h"
#include "work/reach.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

bool CommandMelting::CouldBeFind(Npc* npc) { return ownerTouched(this, npc); }

// --- Workshops ---

bool CommandMakeItem::CouldBeFind(Npc* npc) {
  auto building = as<BuildingThing>(get_OwnerThing());
  if (!building) return ownerEntered(this, npc);
  // A building without a DriveMachine passes; one that has it must be driven.
  if (building->DriveMachine && !building->DriveMachine->Driving) return false;
  auto queue = building->ProduceMachine.get();
  // This also guards GetTask(0) below, which needs at least one task in the queue.
  if (!queue || queue->GetTaskCount() < 1 || building->CheckWorkSpace(true) < 1) return false;
  bool personal = ProduceKind == g_emProduceKind::RefiningDan || ProduceKind == g_emProduceKind::Refining;
  int maker = queue->GetTask(0)->Maker;  // none: ordered at the stove, for whoever is able
  // For the two personal kinds, a task with Maker 7 is open to the NPC with ID 7 alone, and one
  // with Maker 0 to everyone. Other kinds ignore the maker.
  return (!personal || maker == 0 || maker == npc->ID) && canTouch(npc, building);
}

}  // namespace Tolvaran

#include "work/orders/workshop_commands.inc"
