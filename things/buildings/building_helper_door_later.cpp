// Operations that are declared and not built yet.
#include "things/buildings/building_helper_door.h"

namespace Tolvaran {

void BuildingHelperDoor::UpdateBuildingRot() { LATER("building helper door: update building rot"); }
void BuildingHelperDoor::OnAfterLoad2() { LATER("building helper door: on after load2"); }
void BuildingHelperDoor::OnPutDown() { LATER("building helper door: on put down"); }
void BuildingHelperDoor::OnPickUp() { LATER("building helper door: on pick up"); }
// OrNull<Npc> in the class has to name the same type as Npc* here, or this would define a member
// the class does not declare.
void BuildingHelperDoor::OnNpcEnter(Npc*) { LATER("building helper door: on npc enter"); }
void BuildingHelperDoor::OnNpcLeave(Npc*) { LATER("building helper door: on npc leave"); }
void BuildingHelperDoor::OnDraw(bool) { LATER("building helper door: on draw"); }
void BuildingHelperDoor::AddLink(BuildingHelperDoor*) { LATER("building helper door: add link"); }
void BuildingHelperDoor::RemoveLink(BuildingHelperDoor*) { LATER("building helper door: remove link"); }
// The returned value has to convert to a scoped enum, which a plain int does not do by itself.
g_emThingDir BuildingHelperDoor::GetDoorDir() const { return LATER("building helper door: get door dir"); }
void BuildingHelperDoor::UpdateDoorRot() { LATER("building helper door: update door rot"); }
// The overload without a parameter is written in the class and passes olddir on, so a call of it
// ends here as well.
void BuildingHelperDoor::UpdateBuildingView(g_emThingDir) { LATER("building helper door: update building view"); }
void BuildingHelperDoor::ClearHead() { LATER("building helper door: clear head"); }
void BuildingHelperDoor::MakeHead() { LATER("building helper door: make head"); }
// Takes a Thing because the head is kept as the building of a door and not as its helper.
void BuildingHelperDoor::SetHead(Thing*) { LATER("building helper door: set head"); }
void BuildingHelperDoor::close() { LATER("building helper door: close"); }
void BuildingHelperDoor::show(g_emThingDir, bool) { LATER("building helper door: show"); }
void BuildingHelperDoor::block(bool) { LATER("building helper door: block"); }
int BuildingHelperDoor::walls(g_emGridDir, g_emGridDir) const { return LATER("building helper door: walls"); }
// Returned by value, so the caller holds a list of its own with references to the doors.
List<Ref<BuildingHelperDoor>> BuildingHelperDoor::neighbours() const {
  return LATER("building helper door: neighbours");
}

}  // namespace Tolvaran
