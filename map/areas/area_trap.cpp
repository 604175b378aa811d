/*
 * Reports to the running adventure when chosen people enter, leave, or have stayed for a given
 * number of seconds. Entering stores the time in enterNpc, Step compares it with the waiting time
 * of the stay events, and leaving clears both the time and what was told. Step relies on enterNpc
 * being in order of arrival.
 */
#include "map/areas/area_trap.h"

#include "core/text/convert.h"
#include "game/world.h"
#include "npc/npc.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

void AreaTrap::SetAreaCondition(RPG_Element_Area_Condition* condition) { EventCondition = condition; }

// People in an adventure have a group and a nickname. Those that the condition names must match.
bool AreaTrap::CheckEventCondition(Npc* npc) const {
  if (!EventCondition) return false;
  if (EventCondition->player && npc->get_IsPlayerThing()) return true;
  if (!npc->get_IsRPGObject()) return false;
  const Str &group = EventCondition->matchIdentityGroup, &nick = EventCondition->matchIdentityNick;
  // A condition that names neither group nor nickname would otherwise match everyone in the
  // adventure.
  if (group.empty() && nick.empty()) return false;
  return (group.empty() || group == npc->rpgIdentity->group) && (nick.empty() || nick == npc->rpgIdentity->nick);
}

void AreaTrap::report(const char* event, const Str& parameter, Npc* npc, float seconds) {
  // A negative time means that there is none to report, so a stay of 0 seconds still passes its 0
  // on.
  if (RPGMapMgr* adventure = RPGMapMgr::Instance)
    adventure->DoRPGEvent(event, this, parameter, npc, seconds >= 0 ? Value(seconds) : Value());
}

void AreaTrap::AddEventP(const Str&, const Str& eventp) {
  float seconds = toValue<float>(eventp, -1);
  if (seconds < 0) return;
  auto stay = make<StayEvent>();
  stay->p = eventp;
  stay->StaySec = seconds;
  Stays.Add(stay);
  NeedUpdate = true;
}

void AreaTrap::OnNpcEnterArea(Npc* npc, int) {
  if (!CheckEventCondition(npc)) return;
  // Removing first puts someone who enters again at the end, as Step needs.
  enterNpc.Remove(npc->ID);
  enterNpc[npc->ID] = World::Instance->TolSecondD;
  report("EnterTrap", {}, npc, -1);
}

void AreaTrap::OnNpcLeaveArea(Npc* npc, int) {
  if (!enterNpc.Remove(npc->ID) && !CheckEventCondition(npc)) return;  // some are there from the beginning
  for (auto& stay : Stays) stay->HasEvent.Remove(npc->ID);
  report("LeaveTrap", {}, npc, -1);
}

void AreaTrap::Step(float) {
  double now = World::Instance->TolSecondD;
  for (auto& stay : Stays) {
    for (auto& [id, since] : enterNpc) {
      if (now - since < stay->StaySec) break;  // those behind came later
      if (stay->HasEvent.Add(id)) report("StayInTrap", stay->p, Npc::byId(id), stay->StaySec);
    }
  }
}

}  // namespace Tolvaran

#include "map/areas/area_trap.inc"
