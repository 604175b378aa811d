/*
 * Gives the script of a fight map its means to place items, plants and monsters and to remember
 * what happened to them. Things that don't come back are known by a number hashed from their cell
 * and names: it is looked up before placing, and handed to the map manager with the new thing.
 * Since that memory is kept for each map, a later visit leaves out what was taken or killed. Hooks
 * run the other way, from the game into the script, if it has them.
 */
#include "world/fight_maps/fight_map_helper.h"

#include "core/log/log.h"
#include "core/text/name_hash.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/world.h"
#include "lua/script_class.h"
#include "map/map.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/fight_map_mgr.h"

namespace Tolvaran {

namespace {

// These numbers are saved: the same text has to give the same one for ever.
int flagKey(int cell, const Str& name, const Str& stuff = {}) {
  // Cell first, then the names, with nothing between: Herb on cell 12 hashes "12Herb". A change in
  // order or spelling would bring back everything already taken.
  return nameHash(Str(std::to_string(cell) + name.str() + stuff.str()));
}

// Returns null for an unknown name after logging it, so that a faulty line in a script costs one
// thing and not the whole map.
ThingDef* known(g_emThingType type, const Str& name, const Str& script) {
  ThingDef* def = ThingMgr::Instance->GetDef(type, name, false);
  if (!def) KLog::Err("the fight map script {0} asks for {1}, which doesn't exist", script, name);
  return def;
}

}  // namespace

void FightMapHelper::Init(const Str& name, const Str& clasname) {
  // Kept before the script is looked for, so flags work under the right map even if no class is
  // found.
  MapName = name;
  className_ = clasname;
  Ref table = makeScriptClass("_FightMap", "NewFightMapClass", clasname);
  if (!table) return;
  GLuaTable::Init(table);
  // Lets the script call back into this object.
  Set("helper", Value(this));
}

void FightMapHelper::tell(const char* hook, std::initializer_list<Value> arguments) {
  // Hooks are optional: without a script, or without this function in it, nothing happens.
  if (tbMain && tbMain->GetFunction(hook)) GLuaTable::tell(hook, arguments);
}

// Flags are kept under the map's name, so different maps may use the same key.
int FightMapHelper::GetFlag(int key) const { return FightMapMgr::Instance->GetMapFlag(MapName, key); }
void FightMapHelper::SetFlag(int key, int value) { FightMapMgr::Instance->SetMapFlag(MapName, key, value); }
bool FightMapHelper::IsSubmission() const { return FightMapMgr::Instance->IsSubmission; }
void FightMapHelper::BeginSchoolAttack(Npc* npc, bool warning) {
  FightMapMgr::Instance->BeginSchoolAttack(npc, warning);
}
void FightMapHelper::SetWonderItem(ItemThing* item) { FightMapMgr::Instance->SetWonderItem(item); }
void FightMapHelper::RobWonderBuilding(BuildingThing* thing) { thing->AddHealth(-999999); }

// For an item that already exists. Null means that it was taken on an earlier visit; the item
// passed in is then left untouched. One that is reborn is never noted.
ItemThing* FightMapHelper::AddItem(int key, ItemThing* item, bool reborn) {
  if (reborn) return item;
  int flag = flagKey(key, item->def->Name, item->StuffDef ? item->StuffDef->Name : Str());
  if (GetFlag(flag) > 0) return nullptr;
  FightMapMgr::Instance->AddNorebornItem(item, flag);
  return item;
}

ItemThing* FightMapHelper::AddItem(int key, const Str& name, const Str& stuff, int count, float q, bool reborn,
                                   bool needclick) {
  int flag = flagKey(key, name, stuff);
  ThingDef* def = known(g_emThingType::Item, name, className_);
  // A name has to be known even for reborn items, while the flag only counts for the others.
  if (!def || (!reborn && GetFlag(flag) > 0)) return nullptr;
  // Capped at one stack, so that a single flag stands for all of it: 300 asked for with a MaxStack
  // of 99 gives 99.
  auto dropped = World::Instance->map->DropItems(name, stuff, std::min(count, def->MaxStack), key,
                                                 {.carry = false, .quality = q, .click = needclick});
  if (dropped.empty()) return nullptr;
  if (!reborn) FightMapMgr::Instance->AddNorebornItem(dropped[0], flag);
  return dropped[0];
}

PlantThing* FightMapHelper::AddPlant(int key, const Str& name, float grow, bool reborn) {
  constexpr float Grown = 100;
  int flag = flagKey(key, name);
  if (!known(g_emThingType::Plant, name, className_) || (!reborn && GetFlag(flag) > 0)) return nullptr;
  PlantThing* plant = ThingMgr::Instance->AddPlantThing(0, name);
  // Growth beyond 100 counts towards the harvest: 130 gives a grown plant with a harvest progress
  // of 30.
  plant->GrowProgress = std::min(grow, Grown);
  if (grow > Grown) plant->HarvestProgress = grow - Grown;
  if (!reborn) FightMapMgr::Instance->AddNorebornPlant(plant, flag);
  plant->SetPostion(key);
  return plant;
}

Npc* FightMapHelper::AddMonster(const Str& race, int key, bool reborn, bool jy, int powerlevel, float scale) {
  // Here the name goes before the cell, so Wolf on cell 12 hashes "Wolf12". The dead are looked up
  // in DieNpcIndex and not among the flags.
  int flag = nameHash(Str(race.str() + std::to_string(key)));
  if (!reborn && FightMapMgr::Instance->GetFightMapData(MapName, true)->DieNpcIndex.Contains(flag)) return nullptr;
  Npc* monster = ThingMgr::Instance->AddNpc(race, key);
  if (!monster) return nullptr;
  monster->SpecialFlag[int(g_emNpcSpecailFlag::FightMapNpcIndex)] = flag;  // no count: it may be below 0
  if (!jy) return monster;
  makeGuardian(monster, powerlevel, scale);
  // Only guardians that come back get this range; the others keep the one they have.
  if (reborn) monster->FightBody->SetWarningRange(FightMapMgr::GuardianWarningRange);
  return monster;
}

// Turns a beast into an elite that keeps to its post: it guards an area of radius 3, stays on the
// map and doesn't count as an attacker.
void FightMapHelper::makeGuardian(Npc* beast, int powerlevel, float scale) {
  constexpr int GuardRadius = 3;
  beast->MakeSelfToEliteEnemy(powerlevel, scale, false);
  beast->CreateGuardArea(GuardRadius);
  beast->set_EliteEnemyStayInMap(true);
  beast->FightBody->IsAttacker = false;
  beast->FightBody->AttackTime = 0;
}

}  // namespace Tolvaran

#include "world/fight_maps/fight_map_helper.inc"
