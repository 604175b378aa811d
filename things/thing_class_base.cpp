#include "things/thing_class_base.h"

#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/thing_def.h"
#include "lua/lua_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/thing.h"

namespace Tolvaran {

void ThingClassBase::Init(Thing* t) {
  bind = t;
  auto made = LuaMgr::Instance->Run(
      formatText("return GameMain:GetMod('ThingHelper'):NewThingClass('{0}')", t->def->ClassName));
  auto table = made.empty() ? nullptr : made[0].to<LuaTable*>();
  if (!table) return KLog::Err("{0} Error", t->def->ClassName);
  GLuaTable::Init(table);
  Set("it", Value(t));
  CallFunctionNoRs("Init");
}

void ThingClassBase::PutDown() { CallFunctionNoRs("PutDown"); }
void ThingClassBase::PickUp() { CallFunctionNoRs("PickUp"); }
void ThingClassBase::Step(float dt) { CallFunctionNoRs("Step", dt); }
void ThingClassBase::Death() { CallFunctionNoRs("Death"); }
void ThingClassBase::AfterLoad() { CallFunctionNoRs("AfterLoad"); }
Str ThingClassBase::GetSaveData() { return CallFunction<Str>("GetSaveData"); }
void ThingClassBase::LoadData(const Str& txt) { CallFunctionNoRs("LoadData", txt); }
void ThingClassBase::BeProduced(Npc* npc, BuildingThing* building) { CallFunctionNoRs("BeProduced", npc, building); }
void ThingClassBase::OnDestory() { Set("it", {}); }

}  // namespace Tolvaran

#include "things/thing_class_base.inc"
