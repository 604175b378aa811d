#pragma once
#include "things/things_bag.h"

namespace Tolvaran {

class BuildingThing;
class ItemThing;
class Thing;
enum class g_emBehaviourWorkKind;

bool isStored(ThingsBag::GetingData& wanted);  // where somebody may take it
Str nameOf(ThingsBag::GetingData& wanted);     // or of the kinds that would do
Str whoDoes(g_emBehaviourWorkKind work);       // when such work waits
Str whyNobodyComes(Thing& thing);              // although there is an order on it; empty if there is none
Str whyNotStored(ItemThing& item);             // empty if it is, or somebody comes for it
Str whyQueueWaits(BuildingThing& building);    // for want of material: what the first task lacks; empty if nothing
Str whyWorkWaits(BuildingThing& building);     // although all is there; empty if it goes on

}  // namespace Tolvaran
