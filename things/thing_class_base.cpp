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
  tell("Init");
}

void ThingClassBase::PutDown() { tell("PutDown"); }
void ThingClassBase::PickUp() { tell("PickUp"); }
void ThingClassBase::Step(float dt) { tell("Step", {dt}); }
void ThingClassBase::Death() { tell("Death"); }
void ThingClassBase::AfterLoad() { tell("AfterLoad"); }
void ThingClassBase::LoadData(const Str& txt) { takeBack(txt, {txt}); }
void ThingClassBase::BeProduced(Npc* npc, BuildingThing* building) { tell("BeProduced", {npc, building}); }
void ThingClassBase::OnDestory() { Set("it", {}); }

}  // namespace Tolvaran

#include "things/thing_class_base.inc"
