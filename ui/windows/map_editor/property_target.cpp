/*
 * Finds what the edited map records about a thing or an area and gathers it in a PropertyTarget.
 * Both overloads of the method of fill a missing identity in the map's own record first, so that
 * the target and the record hold the same one.
 */
#include "ui/windows/map_editor/property_target.h"

#include "defs/thing_def.h"
#include "map/areas/area_base.h"
#include "things/thing.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

static bool isMarker(Thing* thing, const char* marker) { return thing->def && thing->def->Name == marker; }

bool PropertyTarget::isPoint(Thing* thing) {
  return isMarker(thing, RPGMapMgr::BornPointMarker) || isMarker(thing, RPGMapMgr::PointMarker);
}

PropertyTarget PropertyTarget::of(Thing* thing) {
  auto& maps = *RPGMapMgr::Instance;
  PropertyTarget target{.thing = thing};
  if (isPoint(thing)) {
    // Markers are looked up by Key, each kind with its own call; other things go by ID.
    bool arrival = isMarker(thing, RPGMapMgr::BornPointMarker);
    Ref point = arrival ? maps.GetBornPointForKey(thing->Key) : maps.GetPointForKey(thing->Key);
    if (point && !point->rIndentity) point->rIndentity = RPG_Element_Identity::Empty();
    if (point) target.identity = point->rIndentity;
    // For points, object and element stay null.
    return target;
  }
  target.object = maps.GetInteractiveObjectForThingID(thing->ID, true);
  if (!target.object->rIdentity) target.object->rIdentity = RPG_Element_Identity::Empty();
  target.identity = target.object->rIdentity;
  return target;
}

PropertyTarget PropertyTarget::of(AreaBase* area) {
  PropertyTarget target{.area = area};
  target.element = RPGMapMgr::Instance->GetElementAreaForID(area->ID);
  if (!target.element->rIdentity) target.element->rIdentity = RPG_Element_Identity::Empty();
  // For an area, Condition is not null once this returns.
  if (!target.element->Condition) target.element->Condition = new RPG_Element_Area_Condition;
  target.identity = target.element->rIdentity;
  return target;
}

}  // namespace Tolvaran
