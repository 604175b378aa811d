// What happens to a thing or in a trap is handed to the scripts that the map's maker has tied to it.
#include "defs/thing_def.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_trap.h"
#include "things/thing.h"
#include "world/rpg/rpg_elements.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg_info.h"

namespace Tolvaran {

namespace {

// Ties a map's record of objects and areas to the live things and traps, and hands their events to
// scripts. _ParseAndSetState applies the record and fills traps_, where the listeners of areas are
// looked up, so it has to run before EventInitialize. Both forms of DoRPGEvent find the listeners
// of their thing or area and end in dispatch, which chooses the script. The rest keeps the
// record's areas and points: point lookups and all removals do nothing while RPGInfo is null,
// whereas additions go through info().
RPG_Element_Point* pointAt(const List<Ref<RPG_Element_Point>>& points, int key) {
  for (auto& point : points)
    if (point->key == key) return point;
  return nullptr;
}

}  // namespace

void RPGMapMgr::_ParseAndSetState(SL_RPGInfo* info) {
  if (!info) return;
  traps_ = nullptr;
  for (auto& element : info->Areas)
    if (auto trap = as<AreaTrap>(AreaMgr::Instance->FindAreaByID(element->areaid))) _SetArea(trap, element);
  for (auto& object : info->Objects)
    if (Thing* thing = object->GetRealThing()) AddMapThing(thing, object);
}

void RPGMapMgr::_SetArea(AreaTrap* trap, RPG_Element_Area* rpgArea) {
  trap->SetAreaCondition(rpgArea->Condition);
  // Without callbacks the trap still gets its condition but no entry in traps_, so dispatch
  // returns at once for it.
  if (!rpgArea->callbacks) return;
  for (auto& callback : rpgArea->callbacks->callbacks)
    if (!callback->eventp.empty()) trap->AddEventP(callback->eventname, callback->eventp);
  traps_[trap->ID] = rpgArea->callbacks;
}

void RPGMapMgr::EventInitialize(SL_RPGInfo* info) {
  // Both loops walk copies, so a script may add or remove objects and areas without upsetting
  // them.
  for (auto& object : info->Objects.copy())
    if (Thing* thing = object->GetRealThing(); thing && thing->IsValid) DoRPGEvent("Initialize", thing);
  for (auto& element : info->Areas.copy())
    if (AreaBase* area = AreaMgr::Instance->FindAreaByID(element->areaid)) DoRPGEvent("Initialize", area);
}

// p1 may be null here, and then nothing is sent. The form for areas reads p1->ID straight away and
// needs a real area.
void RPGMapMgr::DoRPGEvent(const Str& e, Thing* p1, const Str& p, const Value& p2, const Value& p3) {
  if (auto object = p1 ? GetRPGObjByThingID(p1->ID) : nullptr) dispatch(object->callbacks, e, p1, p, p2, p3);
}

void RPGMapMgr::DoRPGEvent(const Str& e, AreaBase* p1, const Str& p, const Value& p2, const Value& p3) {
  dispatch(traps_.get(p1->ID), e, p1, p, p2, p3);
}

// Of several callbacks for one event the last counts.
void RPGMapMgr::dispatch(RPG_Event_Callbacks* listeners, const Str& e, const Value& p1, const Str& p, const Value& p2,
                         const Value& p3) {
  if (!listeners) return;
  // A scriptcallback takes every event of its owner, and the single callbacks below are then not
  // looked at.
  if (!listeners->scriptcallback.empty()) return DoRPGLua("OnEvent", {listeners->scriptcallback, e, p, p1, p2, p3});
  const Str key = RPG_Event_Callback::GetEventK(e, p);
  Str script;
  for (auto& callback : listeners->callbacks)
    if (callback->GetEventK() == key) script = callback->eventcallback;
  run(script, {p1, p2, p3});
}

// --- Areas and points ---

RPG_Element_Area* RPGMapMgr::GetElementAreaForID(int areaid) {
  // An unknown id does not give null: it gets a new element, so merely asking can change the
  // record.
  for (auto& element : info().Areas)
    if (element->areaid == areaid) return element;
  return AddElementAreaForID(areaid);
}

RPG_Element_Area* RPGMapMgr::AddElementAreaForID(int areaid) {
  auto element = make<RPG_Element_Area>();
  element->areaid = areaid;
  element->rIdentity = RPG_Element_Identity::Empty();
  info().Areas.Add(element);
  return element;
}

void RPGMapMgr::RemoveElementAreaForID(int areaid) {
  if (RPGInfo) RPGInfo->Areas.RemoveAll([&](auto& element) { return element->areaid == areaid; });
}

RPG_Element_Point* RPGMapMgr::GetPointForKey(int key) { return RPGInfo ? pointAt(RPGInfo->Points, key) : nullptr; }
RPG_Element_Point* RPGMapMgr::GetBornPointForKey(int key) {
  return RPGInfo ? pointAt(RPGInfo->BornPoint, key) : nullptr;
}
void RPGMapMgr::AddPoint(RPG_Element_Point* point) { info().Points.Add(point); }
void RPGMapMgr::AddBornPoint(RPG_Element_Point* point) { info().BornPoint.Add(point); }
void RPGMapMgr::RemovePointForKey(int key) {
  if (auto point = GetPointForKey(key)) RPGInfo->Points.Remove(point);
}
void RPGMapMgr::RemoveBornPointForKey(int key) {
  if (auto point = GetBornPointForKey(key)) RPGInfo->BornPoint.Remove(point);
}

// True means that the thing was a marker and is now recorded. Its Key becomes the point's key, by
// which removeMarked finds the point again.
bool RPGMapMgr::addMarked(Thing* marker) {
  const Str& name = marker->def->Name;
  if (name != BornPointMarker && name != PointMarker) return false;
  auto point = make<RPG_Element_Point>();
  point->key = marker->Key;
  point->rIndentity = RPG_Element_Identity::Empty();
  name == BornPointMarker ? AddBornPoint(point) : AddPoint(point);
  return true;
}

void RPGMapMgr::removeMarked(Thing* marker) {
  if (marker->def->Name == BornPointMarker) RemoveBornPointForKey(marker->Key);
  if (marker->def->Name == PointMarker) RemovePointForKey(marker->Key);
}

}  // namespace Tolvaran
