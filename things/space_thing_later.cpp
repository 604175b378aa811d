// Operations that are declared and not built yet.
#include "things/space_thing.h"

namespace Tolvaran {

// space_thing.cpp defines these members too, and C++ allows one definition in a program, so a
// build takes one of the two files.
AreaBase* SpaceThing::get_ParentArea() const { return LATER("space thing: parent area"); }
// Getter and setter pass the same text, so a message about the parent area can come from either;
// the same holds for the lock thing def pair.
void SpaceThing::set_ParentArea(AreaBase*) { LATER("space thing: parent area"); }
void SpaceThing::set_CurThing(Thing*) { LATER("space thing: cur thing"); }
Str SpaceThing::get_LockThingDefName() const { return LATER("space thing: lock thing def name"); }
ThingDef* SpaceThing::get_LockThingDef() const { return LATER("space thing: lock thing def"); }
void SpaceThing::set_LockThingDef(ThingDef*) { LATER("space thing: lock thing def"); }
void SpaceThing::PutInThing(Thing*, bool) { LATER("space thing: put in thing"); }
void SpaceThing::PickOutThing(int) { LATER("space thing: pick out thing"); }
void SpaceThing::UpdateLock() { LATER("space thing: update lock"); }
Command* SpaceThing::AddSpaceCommand(const Str&, const List<Value>&) { return LATER("space thing: add space command"); }
void SpaceThing::SpaceCommandFinished(bool) { LATER("space thing: space command finished"); }
// An override, like the three below, so virtual calls through Thing reach it even if nothing calls
// it by name.
void SpaceThing::OnAfterLoad(SL_Thing*) { LATER("space thing: on after load"); }
void SpaceThing::OnPutToGround() { LATER("space thing: on put to ground"); }
void SpaceThing::OnInit(ThingDef*, bool) { LATER("space thing: on init"); }
void SpaceThing::OnStep(float) { LATER("space thing: on step"); }
int SpaceThing::capacityFor(Thing*) const { return LATER("space thing: capacity for"); }
void SpaceThing::follow(Command*) { LATER("space thing: follow"); }

}  // namespace Tolvaran
