/*
 * Holds the reactions of three small areas: one flags the things inside it, one only has a name
 * and a display, and one tells a building what happens around it. For the last, things that come
 * and go set chairs or lock and free work cells. People reach it by two routes: entering or
 * leaving the area becomes an adventure event, while the calls for single cells go to the
 * building's helper.
 */
#include "map/areas/small_areas.h"

#include "assets/tf_mgr.h"
#include "defs/area_type_def.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "npc/npc.h"
#include "things/buildings/building_helper_base.h"
#include "things/buildings/building_thing.h"
#include "things/tag_data.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

void AreaLife::OnThingEnter(int, Thing* thing) { thing->IsInAreaLife = true; }
void AreaLife::OnThingLeave(int, Thing* thing) { thing->IsInAreaLife = false; }

void AreaFlag::OnInit(AreaTypeDef*) {
  HasHUD = true;
  nameIt(TFMgr::Get("标记区域"));
}

// --- Work spaces ---

static bool isSeat(Thing* thing) {
  // Only buildings can be seats, and the tag must have a value above 0.
  return thing->ThingType == g_emThingType::Building && thing->TagData && thing->TagData->CheckTag("Sitable") > 0;
}
static bool isTreeOrRock(Thing* thing) {
  if (thing->ThingType != g_emThingType::Plant) return false;
  return isSolid(thing->def->Plant->Kind);
}

void AreaBuildingWorkSpace::OnThingEnter(int key, Thing* thing) {
  if (!Building || thing == Building) return;
  // Virtual buildings don't stand in the way, so they lock no cell.
  bool solid = thing->ThingType == g_emThingType::Building && thing->def->Building->IsVirtualBuilding < 1;
  // Seats are checked first because they are buildings too and would otherwise lock the cell they
  // serve.
  if (isSeat(thing))
    Building->SetWorkSpaceChair(key, thing);
  else if (solid || isTreeOrRock(thing))
    Building->LockWorkSpace(thing, key, false);
}

void AreaBuildingWorkSpace::OnThingLeave(int key, Thing* thing) {
  // The building itself may stand within its own work space and mustn't block or free its cells.
  if (!Building || thing == Building) return;
  if (isSeat(thing))
    Building->SetWorkSpaceChair(key, nullptr);
  else if (thing->ThingType == g_emThingType::Building || isTreeOrRock(thing))
    Building->LockWorkSpace(thing, key, true);
}

void AreaBuildingWorkSpace::OnNpcEnterArea(Npc* npc, int) {
  if (RPGMapMgr::Instance) RPGMapMgr::Instance->DoRPGEvent("NpcEnterWorkSpace", Building, {}, npc);
}
void AreaBuildingWorkSpace::OnNpcLeaveArea(Npc* npc, int) {
  if (RPGMapMgr::Instance) RPGMapMgr::Instance->DoRPGEvent("NpcLeaveWorkSpace", Building, {}, npc);
}
void AreaBuildingWorkSpace::OnNpcEnter(int, Npc* npc) {
  // Before a building is set, or if it has no helper, people pass without effect.
  if (Building && Building->Helper) Building->Helper->OnNpcEnter(npc);
}
void AreaBuildingWorkSpace::OnNpcLeave(int, Npc* npc) {
  if (Building && Building->Helper) Building->Helper->OnNpcLeave(npc);
}

}  // namespace Tolvaran

#include "map/areas/small_areas.inc"
