/*
 * Ties a script object to a thing and forwards the events of its life to it. A definition without
 * a class name gets no script object. Calls into the script run with scriptBearer set to the bound
 * thing, so that what the script does meanwhile is put down to it. The script object and its
 * buttons can also move to another thing.
 */
#include "things/thing_class_base.h"

#include "core/state/puts_back.h"
#include "defs/thing_def.h"
#include "game/script_bearer.h"
#include "game/set_by_mods.h"
#include "lua/script_class.h"
#include "things/buildings/building_thing.h"
#include "things/lua_btn_data.h"
#include "things/thing.h"

namespace Tolvaran {

void ThingClassBase::Init(Thing* t) {
  bind = t;
  Ref table = makeScriptClass("ThingHelper", "NewThingClass", t->def->ClassName);
  name = classWithMod("ThingHelper", t->def->ClassName);
  if (!table) return;
  GLuaTable::Init(table);
  Set("it", Value(t));
  // Init may run again on a thing that kept its buttons, so those of an earlier Init go first.
  // With A saved and B added by Init, only B is marked, and only B is dropped next time.
  for (auto list : {t->savebtns, t->btns}) list.RemoveAll([](auto& button) { return button->isOfInit; });
  const auto others = t->savebtns.copy();
  act("Init");
  for (auto& button : t->savebtns) button->isOfInit = !others.Contains(button);
}

ScriptBearer ThingClassBase::bearer(Thing* thing) {
  if (!thing || !thing->luaclass) return {};
  // Ids start at 1, so a thing not yet registered is borne by itself.
  return thing->ID > 0 ? ScriptBearer(bearerOf(thing->ID)) : ScriptBearer({}, thing);
}

void ThingClassBase::begin(Thing* thing) {
  if (thing->def->ClassName.empty()) return;
  // Set before Init, because bearer() finds nobody while luaclass is null.
  thing->luaclass = new ThingClassBase;
  thing->luaclass->Init(thing);
  thing->luaclass->LoadData(textFor(thing));
  if (thing->AtG) thing->luaclass->PutDown();
  thing->luaclass->AfterLoad();
}

void ThingClassBase::passTo(Thing* other) {
  if (other == bind) return;
  passToBearer(*RuntimeVar::get_Var(), bearerOf(bind->ID), bearerOf(other->ID));
  // The other thing's own script object ends before this one takes its place.
  if (other->luaclass && other->luaclass != this) other->luaclass->Destory();
  other->luaclass = this;
  other->savebtns = bind->savebtns;
  other->nosavebtns = bind->nosavebtns;
  other->btns = bind->btns;
  bind = other;
  Set("it", Value(other));
}

// Of what was loaded with it
Str ThingClassBase::textFor(Thing* thing) {
  Ref kept = thing->tempdata;
  if (!kept) return "";
  chooseText(kept->lua, kept->luaClass, kept->luaOfOthers, "ThingHelper", thing->def->ClassName);
  return kept->lua;
}

bool ThingClassBase::isAwaited(const Thing* thing) {
  return thing->tempdata && !(thing->tempdata->lua.empty() && thing->tempdata->luaOfOthers.empty());
}

void ThingClassBase::act(const char* operation, std::initializer_list<Value> arguments) {
  // Holds until the call returns.
  const Meanwhile its(scriptBearer, bearer(bind));
  tell(operation, arguments);
}

void ThingClassBase::PutDown() { act("PutDown"); }
void ThingClassBase::PickUp() { act("PickUp"); }
void ThingClassBase::Step(float dt) { act("Step", {dt}); }
void ThingClassBase::Death() { act("Death"); }
void ThingClassBase::AfterLoad() { act("AfterLoad"); }
void ThingClassBase::LoadData(const Str& txt) {
  const Meanwhile its(scriptBearer, bearer(bind));
  takeBack(txt, {txt});
}
void ThingClassBase::BeProduced(Npc* npc, BuildingThing* building) { act("BeProduced", {npc, building}); }
void ThingClassBase::OnDestory() { Set("it", {}); }

}  // namespace Tolvaran

#include "things/thing_class_base.inc"
