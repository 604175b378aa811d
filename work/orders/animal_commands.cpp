/*
 * Answers whether an NPC can take an order about animals now. Hunting and the boss's slaughter
 * look at the thing that owns the order, while a brooding order asks whether the NPC can stay on
 * its cell.
 */
#include "work/orders/animal_commands.h"

#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/plants/plant_thing.h"
#include "things/space_thing.h"
#include "work/gone.h"
#include "work/orders/owner_reach.h"
#include "work/reach.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

// An order that waits for a mod is refused before any way is looked for.
bool CommandHunting::CouldBeFind(Npc* npc) { return !waitsForMod() && ownerTouched(this, npc); }

bool CommandSlaughterBoss::waitsForMod() { return isGoneForNow(get_OwnerThing()); }
bool CommandSlaughterBoss::CouldBeFind(Npc* npc) { return canTouch(npc, get_OwnerThing()); }

void CommandBirthMe::given(int mother, const Str& race) {
  set(Param::Mother, mother);
  set(Param::Race, race);
}

bool CommandBirthMe::CouldBeFind(Npc* npc) { return npc->CheckKeyStayOK(get_GridKey()); }

}  // namespace Tolvaran

#include "work/orders/animal_commands.inc"
