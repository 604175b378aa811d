// What the leader can do with a thing. What takes time waits in a queue, from which its behaviour takes it.
#include "core/log/log.h"
#include "core/script/g_lua_table.h"
#include "core/script/lua_ref.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/plant_data.h"
#include "defs/thing_def.h"
#include "npc/npc.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "world/enums/rpg_element_type.h"
#include "world/rpg/rpg_defs.h"
#include "world/rpg/rpg_elements.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg_info.h"

namespace Tolvaran {

using Interactive = RPG_Element_InteractiveObject;

// Finds the options of things, checks them and carries them out. An option is of one of three
// kinds, tested in this order: a named template from Opts, a script template, or a custom one.
// DoRPGOpt does at once what SimpleDoOpt accepts and puts the rest into waitOpt_, from which
// FindRPGOpt moves the next valid one into doOpt_. Objects of the map's record are in RPGInfo,
// while bound_ links things to objects by id during play. The tables of script templates are kept
// in optTables_ until DestoryOptTable.
Interactive* RPGMapMgr::GetInteractiveObjectForThingID(int thingid, bool create) {
  if (RPGInfo)
    for (auto& object : RPGInfo->Objects)
      if (object->thingid == thingid) return object;
  return create ? AddInteractiveObjectForThingID(thingid) : nullptr;
}

// Doesn't look for an existing object. A second call with the same id would add a second entry,
// and the search above would go on finding the first.
Interactive* RPGMapMgr::AddInteractiveObjectForThingID(int thingid) {
  auto object = make<Interactive>();
  object->thingid = thingid;
  object->rIdentity = RPG_Element_Identity::Empty();
  info().Objects.Add(object);
  return object;
}

void RPGMapMgr::RemoveInteractiveObjectForThingID(int thingid) {
  if (RPGInfo) RPGInfo->Objects.RemoveAll([&](auto& object) { return object->thingid == thingid; });
}

// The thing takes over the object's identity, and an earlier binding of the same id is replaced.
void RPGMapMgr::AddMapThing(Thing* t, Interactive* object) {
  t->rpgIdentity = object->rIdentity;
  bound_[t->ID] = object;
}

Interactive* RPGMapMgr::AddRPGObjByThingID(Thing* thing, Interactive* object) {
  AddMapThing(thing, object);
  return object;
}

g_emRPG_Element_Type RPGMapMgr::GetThingRPGType(Thing* t) {
  using Type = g_emRPG_Element_Type;
  // A person counts as one even without a definition; null and other things without one are None.
  if (!t || !t->def) return t && t->ThingType == g_emThingType::Npc ? Type::Npc : Type::None;
  switch (t->ThingType) {
    case g_emThingType::Npc: return Type::Npc;
    case g_emThingType::Building: return Type::Building;
    case g_emThingType::Plant:
      // Has to be asked first, because the next line takes whatever isn't a mine for a plant.
      if (t->def->Plant->Kind == g_emPlantKind::None) return Type::None;
      return t->def->Plant->Kind == g_emPlantKind::Mine ? Type::Mine : Type::Plant;
    case g_emThingType::Item: break;
    default: return Type::None;
  }
  // Only items get this far; the other types have returned above.
  switch (t->def->Item->Lable) {
    using enum g_emItemLable;
    case Meat:
    case Food: return Type::Food;
    case Drug:
    case Dan: return Type::Drug;
    case Weapon:
    case FightFabao:
    case TreasureFabao:
    case Hat:
    case Clothes:
    case Trousers:
    case Spell:
    case Tool:
    case Esoterica: return Type::Equip;
    default: return Type::OtherItem;
  }
}

// An id that finds nothing gives None, since GetThingRPGType accepts null.
g_emRPG_Element_Type RPGMapMgr::GetThingRPGTypeByID(int id) {
  return GetThingRPGType(ThingMgr::Instance->FindThingByID(id));
}

// --- Options for things that appear during play ---

void RPGMapMgr::SetMapThing(Thing* t, const List<Str>& templates, RPG_Talk_ID* talk) {
  auto item = as<ItemThing>(t);
  // An item made from another passes the options on to its source: with RPGSourceItemID 40, thing
  // 40 gets them.
  if (item && item->RPGSourceItemID > 0) item = as<ItemThing>(ThingMgr::Instance->FindThingByID(item->RPGSourceItemID));
  // A thing that is already bound keeps its options and its talk.
  if (!item || GetRPGObjByThingID(item->ID)) return;
  SetMapThingTemplates(item, templates);
  // Must follow SetMapThingTemplates, which makes and binds the object that takes the talk.
  GetRPGObjByThingID(item->ID)->talk = talk;
}

void RPGMapMgr::SetMapThingTemplates(Thing* t, const List<Str>& templates) {
  if (!t) return;
  Ref<Interactive> object = GetRPGObjByThingID(t->ID);
  if (!object) {
    // This object is bound for play but isn't added to RPGInfo->Objects.
    object = new Interactive;
    object->thingid = t->ID;
    AddMapThing(t, object);
  }
  object->MakeOptsNotNull();
  // Names that are already there are skipped, so a repeated call adds nothing, and neither does a
  // name listed twice.
  for (auto& name : templates)
    if (std::ranges::none_of(object->opts, [&](auto& opt) { return opt->templateName == name; }))
      object->AddOpt(make<RPG_InteractiveOpt>(name));
}

// --- Doing them ---

bool RPGMapMgr::CheckOpt(Npc* curNpc, Thing* thing, RPG_InteractiveOpt* opt) {
  // An empty script sets no condition and allows the option.
  auto allows = [&](const Str& script) { return script.empty() || run(script, {curNpc, thing}).toBool(); };
  if (!opt->templateName.empty()) {
    // A template name that Opts doesn't know is refused. An option of none of the three kinds is
    // allowed by the last line.
    RPGOptDef* def = Opts.get(opt->templateName);
    return def && allows(def->CheckLua);
  }
  if (!opt->scripttemplate.empty()) return IsOptScriptTemplateValid(thing, opt->scripttemplate, curNpc);
  return !opt->custom || allows(opt->custom->condition);
}

// True means that the option was carried out here and now. False leaves it to DoRPGOpt, which
// queues it; that is the way of options that take time, are bound to a system option or come from
// a script template.
bool RPGMapMgr::SimpleDoOpt(Npc* curNpc, Thing* thing, RPG_InteractiveOpt* opt) {
  if (!opt->templateName.empty()) {
    RPGOptDef* def = Opts.get(opt->templateName);
    if (!def || def->Needt > 0 || !def->BindSystemOpt.empty()) return false;
    run(def->Lua, {curNpc, thing});
  } else {
    auto custom = opt->custom;
    if (!opt->scripttemplate.empty() || !custom || custom->needt > 0) return false;
    if (custom->script.empty() && !custom->mapstory.empty()) return false;  // a story is met on the spot
    run(custom->script, {curNpc, thing});
  }
  return true;
}

void RPGMapMgr::DoRPGOpt(Npc* curNpc, Thing* thing, RPG_InteractiveOpt* opt) {
  if (ForbidOpt || SimpleDoOpt(curNpc, thing, opt)) return;
  auto isForIt = [&](auto& waiting) { return waiting && waiting->thingid == thing->ID; };
  // One option per thing at a time: while one for thing 12 waits or is in doOpt_, a second for it
  // is ignored, even a different one.
  if (isForIt(doOpt_) || std::ranges::any_of(waitOpt_, isForIt)) return;
  auto waiting = make<RPGWaitOpt>();
  waiting->thingid = thing->ID;
  waiting->opt = opt;
  waitOpt_.Add(waiting);
  // With his job cleared, he is free to take up what waits in the queue.
  curNpc->JobEngine->ClearJob();
}

RPGMapMgr::RPGWaitOpt* RPGMapMgr::FindRPGOpt(Npc* worker) {
  // The count is taken once: of three waiting options at most three are tried, and those added
  // meanwhile stay for the next call. The queue is also tested for being empty, since a script
  // might clear it.
  for (int i = waitOpt_.Count(); i > 0 && !waitOpt_.empty(); --i) {  // a script that is asked may add others
    Ref<RPGWaitOpt> next = waitOpt_[0];
    // Taken out before its script is asked, so changes to the queue can't disturb it. If it fails
    // the check it is dropped, not put back.
    waitOpt_.RemoveAt(0);
    Thing* thing = ThingMgr::Instance->FindThingByID(next->thingid);
    if (thing && thing->IsValid && CheckOpt(worker, thing, next->opt)) return doOpt_ = next;
  }
  return nullptr;
}

void RPGMapMgr::RollbackDoingOpt() {
  // At the front, so that FindRPGOpt comes to it first.
  if (doOpt_) waitOpt_.Insert(0, doOpt_);
}

// --- Options that are tables of a script ---

GLuaTable* RPGMapMgr::GetOptTable(const Str& scripttemplate) {
  // A null entry is an answer too: a name for which the script gave no table isn't asked again
  // until the cache is emptied.
  if (auto known = optTables_.find(scripttemplate)) return *known;
  Value answer = run("function(name) return GMod.RPG.R.Operation:Get(name) end", {scripttemplate});
  Ref<LuaTable> table = dynamic_cast<LuaTable*>(answer.counted());
  return optTables_[scripttemplate] = table ? new GLuaTable(table) : nullptr;
}

void RPGMapMgr::DestoryOptTable() {
  // The cache is emptied before the tables are destroyed, so a lookup made meanwhile can't return
  // one of them.
  for (auto& [name, table] : std::exchange(optTables_, nullptr))
    if (table) table->Destory();
}

// The common way of the calls below. A missing table and a script that throws both end in an empty
// value, so one broken option doesn't stop whoever asked.
Value RPGMapMgr::askTemplate(const Str& scripttemplate, const char* fun, Thing* t, Npc* worker) {
  try {
    if (GLuaTable* table = GetOptTable(scripttemplate)) return table->CallFunction(fun, t, worker);
  } catch (const std::exception& e) { KLog::Err("the option {0}: {1}", scripttemplate, e.what()); }
  return {};
}

bool RPGMapMgr::IsOptScriptTemplateValid(Thing* t, const Str& scripttemplate, Npc* worker) {
  return askTemplate(scripttemplate, "IsValid", t, worker).toBool();
}
Str RPGMapMgr::GetOptScriptTemplateAni(Thing* t, const Str& scripttemplate, Npc* worker) {
  return askTemplate(scripttemplate, "GetAni", t, worker).toText();
}
float RPGMapMgr::GetOptScriptTemplateNeedt(Thing* t, const Str& scripttemplate, Npc* worker) {
  return askTemplate(scripttemplate, "GetDuration", t, worker).to<float>();
}
Str RPGMapMgr::GetOptScriptTemplateIcon(Thing* t, const Str& scripttemplate, Npc* worker) {
  return askTemplate(scripttemplate, "GetIcon", t, worker).toText();
}
Str RPGMapMgr::GetOptScriptTemplateDisplayName(Thing* t, const Str& scripttemplate, Npc* worker) {
  return askTemplate(scripttemplate, "GetDisplayName", t, worker).toText();
}
void RPGMapMgr::DoOpt_ScriptTemplate(Thing* t, const Str& scripttemplate, Npc* worker) {
  askTemplate(scripttemplate, "Act", t, worker);
}

}  // namespace Tolvaran
