// Operations that are declared and not built yet.
#include "things/thing_class_base.h"

namespace Tolvaran {

// Placeholder bodies for the hooks of a thing's script instance: each one leaves its arguments
// unnamed and unread, hands a label to LATER and does nothing else, so the one with a result needs
// what LATER yields to convert to Str.
void ThingClassBase::Init(Thing*) { LATER("thing class base: init"); }
void ThingClassBase::PutDown() { LATER("thing class base: put down"); }
void ThingClassBase::PickUp() { LATER("thing class base: pick up"); }
void ThingClassBase::Step(float) { LATER("thing class base: step"); }
void ThingClassBase::Death() { LATER("thing class base: death"); }
void ThingClassBase::AfterLoad() { LATER("thing class base: after load"); }
Str ThingClassBase::GetSaveData() { return LATER("thing class base: get save data"); }
void ThingClassBase::LoadData(const Str&) { LATER("thing class base: load data"); }
void ThingClassBase::BeProduced(Npc*, BuildingThing*) { LATER("thing class base: be produced"); }
void ThingClassBase::OnDestory() { LATER("thing class base: on destory"); }

}  // namespace Tolvaran
