#include "things/thing_class_base.h"

#include "defs/thing_def.h"
#include "lua/script_class.h"
#include "things/buildings/building_thing.h"
#include "things/thing.h"

namespace Tolvaran {

void ThingClassBase::Init(Thing* t) {
  bind = t;
  Ref table = makeScriptClass("ThingHelper", "NewThingClass", t->def->ClassName);
  if (!table) return;
  GLuaTable::Init(table);
  Set("it", Value(t));
  CallFunctionNoRs("Init");
}

void ThingClassBase::PutDown() { CallFunctionNoRs("PutDown"); }
void ThingClassBase::PickUp() { CallFunctionNoRs("PickUp"); }
void ThingClassBase::Step(float dt) { CallFunctionNoRs("Step", dt); }
void ThingClassBase::Death() { CallFunctionNoRs("Death"); }
void ThingClassBase::AfterLoad() { CallFunctionNoRs("AfterLoad"); }
void ThingClassBase::LoadData(const Str& txt) {
  unread = txt;
  CallFunctionNoRs("LoadData", txt);
}
void ThingClassBase::BeProduced(Npc* npc, BuildingThing* building) { CallFunctionNoRs("BeProduced", npc, building); }
void ThingClassBase::OnDestory() { Set("it", {}); }

}  // namespace Tolvaran

#include "things/thing_class_base.inc"
