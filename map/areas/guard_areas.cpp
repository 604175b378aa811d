// Areas that react to whoever walks in.
#include "core/text/convert.h"
#include "fight/fight_body.h"
#include "game/difficulty_mgr.h"
#include "map/areas/small_areas.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/npc.h"
#include "story/events/game_event_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

// Someone without a job engine counts as not being in the job.
static bool isInJob(Npc* npc, const char* job) { return npc->JobEngine && npc->JobEngine->IsInJob(job); }

// --- Guards ---

void AreaGuard::AddGuard(Npc* npc) {
  if (!npc) return;
  // Both sides are recorded: the set lets the area find its guards, and GuardAreaId lets
  // RemoveGuard tell whether the guard is still its own.
  GuardIds.Add(npc->ID);
  npc->GuardAreaId = ID;
}

void AreaGuard::RemoveGuard(Npc* npc) {
  // A guard who has since been given to another area is left alone, so that area's claim isn't
  // wiped out.
  if (!npc || npc->GuardAreaId != ID) return;
  GuardIds.Remove(npc->ID);
  npc->GuardAreaId = 0;
  // The area lasts only as long as its guards: when the last one goes, its cells go too.
  if (!GuardIds.empty()) return;
  if (BornYs && DifficultyMgr::Instance) DifficultyMgr::Instance->AddBornYsDie();
  RemoveAllGrid();
}

// Who sneaks is noticed less, the more so the further it is above the guard.
bool AreaGuard::overlooks(Npc* guard, Npc* intruder) const {
  if (!intruder->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_CONCEALMENT)) return false;
  int ahead = intruder->get_LogicStage() - guard->get_LogicStage();
  // From one stage above, the lead multiplies the sneak value; otherwise the factor halves with
  // each stage below. A lead of 3 gives 3, equal stages give 1, one stage below gives 0.5 and two
  // below 0.25.
  float skill = (ahead >= 1 ? float(ahead) : std::exp2(float(ahead))) * intruder->GetProperty("NpcFight_SneakValue");
  // The rate is that of being noticed. With a sneak value of 10, a lead of 2 makes skill 20 and
  // the rate (40 - 20 + 30) / 100 = 0.5; one stage below makes skill 5 and the rate 0.65. At skill
  // 70 the rate reaches 0.
  return !World::RandomRate((40 - skill + 30) / 100);
}

void AreaGuard::OnNpcEnterArea(Npc* npc, int) {
  if (isLoading() || IsLock || npc->get_IsVistor() || isInJob(npc, "JobLeave2Explore")) return;
  // The side that counts as intruders depends on who owns the ground: the player's people in an
  // enemy area, enemies elsewhere.
  if (!(IsEnemyArea ? npc->get_IsPlayerThing() : npc->get_IsEnemyThing())) return;
  Set<int> guards = GuardIds;
  for (int id : guards) {
    Npc* guard = Npc::byId(id);
    if (!guard || overlooks(guard, npc)) continue;
    if (guard->IsSleeping) {
      // A sleeping guard who has noticed the intruder still sleeps on at a rate of 0.2; otherwise
      // the sleep is broken off before the fight can begin.
      if (World::RandomRate(0.2f)) continue;
      guard->JobEngine->InterruptJob("Enter Guard Wakeup");
    }
    // Guards already in a fight keep their opponent, and those in JobYSSleep aren't drawn in at
    // all.
    if (!isInJob(guard, "JobYSSleep") && guard->FightBody && !guard->FightBody->IsFighting) guard->FightWith(npc);
  }
}

// A guard who follows a fight out of the area gives it up, unless the opponent is a disciple.
// Others who leave aren't touched.
void AreaGuard::OnNpcLeaveArea(Npc* npc, int) {
  if (!GuardIds.Contains(npc->ID) || !isInJob(npc, "JobFighting") || !npc->FightBody) return;
  auto target = as<Npc>(npc->FightBody->get_Target());
  if (target && target->get_IsDisciple()) return;
  npc->JobEngine->ClearJob();
  npc->FightWith(nullptr);
}

// Lets guards who aren't fighting look for a target themselves, without waiting for someone to
// walk in. Their job is interrupted only once a target is found, so the others go on with what
// they were doing.
void AreaGuard::AttackIntruder() {
  for (int id : GuardIds) {
    Npc* guard = Npc::byId(id);
    if (!guard || !guard->FightBody || guard->FightBody->IsFighting) continue;
    if (Thing* target = guard->FightBody->FindNextTarget()) {
      guard->JobEngine->InterruptJob("GuardArea Unlock");
      guard->FightWith(target);
    }
  }
}

// --- Warnings ---

void AreaWarning::OnNpcEnterArea(Npc* npc, int) {
  if (!npc->get_IsPlayerThing() || isInJob(npc, "JobLeave2Explore")) return;
  // Removing all cells at the end may drop the last other reference, so this one keeps the area
  // alive until the method returns.
  Ref<AreaWarning> kept = this;
  if (eventid > 0) GameEventMgr::Instance->TriggerEvent(eventid, npc);
  if (msgid > 0) PlayerNews::message(msgid, npc);
  if (destoryWhenTrigger) RemoveAllGrid();
}

// --- Blessed and cursed ground ---

void AreaModifier::AddModifierInfo(const Str& modifierName, float scale) {
  auto info = make<ModifierToAdd>();
  info->modifierName = modifierName;
  info->modifierScale = scale;
  modifierInfo.Add(info);
}

// The ids of the modifiers given are kept for each person, so that leaving takes back just these
// and not the same modifier from another source. A modifier that didn't come about has no id to
// keep.
void AreaModifier::AddModifier(Npc* npc) {
  // Without anything to give, no entry is made, so the person can still receive modifiers on a
  // later entry.
  if (modifierInfo.empty()) return;
  List<int> given = List<int>::make();
  for (auto& info : modifierInfo)
    if (ModifierBase* modifier = npc->AddModifier(info->modifierName, info->modifierScale)) given.Add(modifier->ID);
  npcModifierIDs[npc->ID] = given;
}

void AreaModifier::RemoveModifier(Npc* npc) {
  for (int modifier : npcModifierIDs.get(npc->ID)) npc->RemoveModifier(modifier);
  npcModifierIDs.Remove(npc->ID);
}

void AreaModifier::OnNpcEnterArea(Npc* npc, int) {
  // An existing entry means they have been given already; a second round would overwrite the ids
  // and leave the first modifiers without a way to be removed.
  if (npc->get_IsPlayerThing() && !npcModifierIDs.ContainsKey(npc->ID)) AddModifier(npc);
}
void AreaModifier::OnNpcLeaveArea(Npc* npc, int) {
  if (npcModifierIDs.ContainsKey(npc->ID)) RemoveModifier(npc);
}
// People already standing on a new cell don't walk in, so they are treated as if they had. The
// check for an entry keeps those who were in the area before from getting everything twice.
void AreaModifier::OnAddGird(int key) {
  for (auto& npc : get_map()->Things->GetNpcByKey(key)) OnNpcEnterArea(npc, key);
}
void AreaModifier::OnRemoveGird(int key) {
  for (auto& npc : get_map()->Things->GetNpcByKey(key)) OnNpcLeaveArea(npc, key);
}

// --- Traps of adventures ---

void AreaTrap::SetAreaCondition(RPG_Element_Area_Condition* condition) { EventCondition = condition; }

// Who has a part in the adventure is heeded if each part that is asked for is theirs.
bool AreaTrap::CheckEventCondition(Npc* npc) const {
  if (!EventCondition) return false;
  if (EventCondition->player && npc->get_IsPlayerThing()) return true;
  if (!npc->get_IsRPGObject()) return false;
  const Str &group = EventCondition->matchIdentityGroup, &nick = EventCondition->matchIdentityNick;
  if (group.empty() && nick.empty()) return false;
  return (group.empty() || group == npc->rpgIdentity->group) && (nick.empty() || nick == npc->rpgIdentity->nick);
}

void AreaTrap::report(const char* event, const Str& parameter, Npc* npc, float seconds) {
  // Zero stands for no time here, so entering and leaving pass an empty value.
  if (RPGMapMgr* adventure = RPGMapMgr::Instance)
    adventure->DoRPGEvent(event, this, parameter, npc, seconds > 0 ? Value(seconds) : Value());
}

void AreaTrap::AddEventP(const Str&, const Str& eventp) {
  float seconds = toValue<float>(eventp, -1);
  // The text is both the waiting time and the parameter reported later. If it gives no number, the
  // fallback of -1 drops the event.
  if (seconds < 0) return;
  auto stay = make<StayEvent>();
  stay->p = eventp;
  stay->StaySec = seconds;
  Stays.Add(stay);
  NeedUpdate = true;
}

void AreaTrap::OnNpcEnterArea(Npc* npc, int) {
  if (!CheckEventCondition(npc)) return;
  // Taking the old entry out first moves a returning person to the end, which keeps the entries in
  // order of time.
  enterNpc.Remove(npc->ID);
  enterNpc[npc->ID] = World::Instance->TolSecondD;
  report("EnterTrap", {}, npc, 0);
}

void AreaTrap::OnNpcLeaveArea(Npc* npc, int) {
  // Only those whose entry was recorded are reported as leaving, whatever the condition says by
  // now.
  if (!enterNpc.Remove(npc->ID)) return;
  for (auto& stay : Stays) stay->HasEvent.Remove(npc->ID);
  report("LeaveTrap", {}, npc, 0);
}

void AreaTrap::Step(float) {
  double now = World::Instance->TolSecondD;
  for (auto& stay : Stays) {
    for (auto& [id, since] : enterNpc) {
      // At second 100 with a wait of 10, someone who came at 85 is told and someone who came at 92
      // has stayed only 8, so the search ends there.
      if (now - since < stay->StaySec) break;  // those behind came later
      // Add succeeds only the first time, so a stay is told once until the person leaves.
      if (stay->HasEvent.Add(id)) report("StayInTrap", stay->p, Npc::byId(id), stay->StaySec);
    }
  }
}

}  // namespace Tolvaran
