/*
 * Decides whose script classes begin or end around a journey. noteTravellers() keeps the ids of
 * the party and of what it wears; while home is being loaded, isComingHome() picks these out, and
 * beginClassesLeftOut() later starts their classes and uses up the set. On the other map,
 * endClassesLeftHere() closes what remains, sparing people whom isAtHomeToo() knows by their id.
 */
#include "world/fight_maps/travellers.h"

#include "core/object/set.h"
#include "game/kinds_of_game.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "things/item_thing.h"
#include "things/thing_class_base.h"
#include "things/thing_mgr.h"
#include "work/jobs/job_mgr.h"
#include "work/jobs/lua_job.h"
#include "world/fight_maps/equipment.h"
#include "world/fight_maps/fight_map_data.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg.h"

namespace Tolvaran {

static Set<int> travellers;  // the party that set out last, and what it carried

bool isPartyAway() { return FightMapMgr::MainMap || RPGMapMgr::RPGNow; }

void noteTravellers(const List<Ref<Npc>>& party) {
  travellers = Set<int>::make();
  for (auto& npc : party) {
    travellers.Add(npc->ID);
    for (auto& worn : wornBy(npc)) travellers.Add(worn.item->ID);
  }
}

bool isComingHome(int thing) { return awaitsTravellers && travellers.Contains(thing); }

void beginClassesLeftOut() {
  // The set is emptied as it is read, so a second call begins nothing.
  for (int id : std::exchange(travellers, nullptr)) {
    Ref thing = ThingMgr::Instance->FindThingByID(id);
    if (!thing || !thing->IsValid) continue;
    if (!thing->luaclass) ThingClassBase::begin(thing);
    if (auto npc = as<Npc>(thing))
      for (auto& effect : npc->PropertyMgr->m_lisModifiers.copy()) effect->beginClass();
  }
}

bool isAtHomeToo(const Thing& thing) {
  if (!onSpecialMap()) return false;
  // Ids below the mark noted for the trip belong to home: with a mark of 500, 499 is from there
  // and 500 is new here.
  if (MainMapData* trip = FightMapMgr::MainMap) return thing.ID < trip->NextThingID;
  return RPGMapMgr::RPGNow && thing.ID < RPGMapMgr::RPGNow->OriMapMid;
}

void endClassesLeftHere() {
  // Jobs, things and effects are walked through as copies, since ending one can change the
  // collection it is in.
  for (auto& [id, job] : JobMgr::Instance->m_mapJobs.copy())
    if (as<JobLua>(job)) job->InterruptJob("System", /*checkInterrupt=*/false, /*forceSuccess=*/true);
  for (auto& [id, thing] : ThingMgr::Instance->m_mapThingbyID.copy()) {
    auto npc = as<Npc>(thing);
    // Only people are spared by their id; an item's class is ended even if the item came from
    // home.
    if (npc && isAtHomeToo(*npc)) continue;
    if (thing->luaclass && thing->AtG) thing->luaclass->PickUp();
    if (npc)
      for (auto& effect : npc->PropertyMgr->m_lisModifiers.copy())
        if (effect->helper) effect->endScript();
  }
}

}  // namespace Tolvaran
