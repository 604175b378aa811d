// Being able to act: downed, unconscious, dying, seized by an inner demon.
#include "defs/enums/enemy_type.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/job_def.h"
#include "fight/fight_body.h"
#include "fight/last_hitter.h"
#include "game/enums/event.h"
#include "map/map.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/population/npc_mgr.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/npc_practice.h"
#include "practice/obsession_ids.h"
#include "story/enums/kill_kind.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/crowd.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/jobs/job_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/trade/school_trade_data.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

using Health = g_emNpcHealthState;

// Asks for exactly Normal, so even Demon alone forbids action. Being in the middle of magic is
// left to get_CanDoAction.
bool Npc::get_CanDoActionNoMagic() const {
  return IsValid && !Hide && AtG && HealthState == Health::Normal && !get_IsDeath();
}
bool Npc::get_CanDoAction() const {
  return get_CanDoActionNoMagic() && !HasSpecialFlag(g_emNpcSpecailFlag::FLAG_MAGICING);
}
// Demon by itself still lets the body move, but together with another state it doesn't.
bool Npc::get_CanDoAni() const {
  return IsValid && !Hide && AtG && (HealthState == Health::Normal || HealthState == Health::Demon) && !get_IsDeath();
}
bool Npc::get_CanDoMagic() const {
  g_emNpcRaceType race = get_RaceType();
  return AtG && get_IsDisciple() && !HasSpecialFlag(g_emNpcSpecailFlag::WorkBroken) && get_CanDoAction() &&
         (race == g_emNpcRaceType::Animal || race == g_emNpcRaceType::Wisdom || race == g_emNpcRaceType::Boss) &&
         !HasSpecialFlag(g_emNpcSpecailFlag::FLAG_NOMAGIC);
}

static void countDefeat(Npc* fallen) {
  if (SchoolMgr* school = SchoolMgr::Instance) {
    // A fallen disciple costs more in a small school: one of 10 multiplies the score by 0.98, the
    // only one by 0.8. The max keeps an empty school from dividing by 0.
    if (fallen->get_IsPlayerThing() && fallen->Rank == g_emNpcRank::Disciple)
      school->ChangeBaseScoreP(1 - 0.2f / std::max(school->get_DiscipleCount(), 1));
    else if (!fallen->get_IsPlayerThing() && fallen->FightBody->IsAttacker)
      school->ChangeBaseScoreP(1.01f);
  }
  if (MutationMgr::Instance)
    MutationMgr::Instance->TryCheckMutationKill(lastHitter(*fallen), fallen, g_emKillKind::Kill);
}

void Npc::AddHealthState(Health state) {
  if (CheckHealthState(state)) return;
  // Both are noted before anything changes, since interrupting the job below can end the fight.
  bool could = get_CanDoAction(), fought = isFighting();
  // States are bits and can add up, so Coma may join Dying.
  HealthState = Health(int(HealthState) | int(state));
  Crowd::changed();
  JobBase* job = JobEngine ? JobEngine->get_CurJob() : nullptr;
  // Demon doesn't break off the job, nor does a state that sets in on the way to bed.
  if (state != Health::Demon && !(job && job->jobdef && job->jobdef->Name == "JobMoveToBed")) {
    if (fought && get_Practice()) get_Practice()->AddObsessionMindValue(ObsessionId::Despair, 1);
    if (!get_IsBoss() && JobEngine)
      JobEngine->InterruptJob(Str("Health:") + Str(enumOf<Health>()->nameOf(int(state))), true);
    if (get_IsPlayerThing())
      MessageMgr::Instance->AddMessage(MessageId::Down, {this}, {},
                                       state == Health::Dying  ? 2
                                       : state == Health::Coma ? 1
                                                               : 0);
  }
  // Runs on the step from able to unable, so a second state on someone already down doesn't drop
  // his things again.
  if (could && !get_CanDoAction()) {
    if (fought && !isFighting()) countDefeat(this);  // the fight has ended with the job, so OnLostAct can't tell
    OnLostAct();
  }
}

void Npc::RemoveHealthState(Health state) {
  if (!CheckHealthState(state)) return;
  bool could = get_CanDoAction();
  HealthState = Health(int(HealthState) & ~int(state));
  // Recovery counts once no state but Demon is left: taking Coma from Coma and Dying announces
  // nothing.
  if (HealthState == Health::Normal || HealthState == Health::Demon) {
    if (get_IsPlayerThing()) NpcMgr::Instance->CheckWorkFree();
    PlayerNews::endMessage(MessageId::Down, this);
    raise(g_emEvent::NpcHealthStateChanged, {1});
  }
  if (!could && get_CanDoAction() && get_CanDoMagic() && !InBuilding && view) view->HorseEnter();
}

// Undoes what needs a person who can act: trade, weapon, formation, mount and flight. The state
// must be set before this runs, as the fall depends on it.
void Npc::OnLostAct() {
  if (get_IsRent() && TradeMgr::Instance) TradeMgr::Instance->get_SchoolTradeData()->RentNpcLostAct(this);
  if (get_IsWalkTrader()) RemoveWalkTraderCommand();
  if (Equip) {
    Equip->UnEquipItem(g_emEquipType::Weapon, !get_NoDeathDrop());
    if (EnemyType == g_emEnemyType::PlayerAttacker) DropBagCell();
  }
  if (ZhenMgr::Instance) ZhenMgr::Instance->OnNpcLostAct(this);
  if (view) view->HorseLeave();
  if (RPGMapMgr::Instance) RPGMapMgr::Instance->DoRPGEvent("OnLostAct", this);
  LeaveFlying();
  if (HealthState != Health::Demon) PlayAnimation("Down", false);
  // Counts the defeat when the fight outlasted the state, as with a boss, whose job isn't
  // interrupted. AddHealthState has counted the others, so each fall counts once.
  if (isFighting()) countDefeat(this);
  // Someone who comes down where nobody can walk is put back on the last walkable place, after
  // LeaveFlying, unless a building holds him.
  if (Map* m = get_map(); m && BodyBuildingID == 0 && AtG && !m->CheckGridWalkAble(Key)) SetPostion(LastWalkable);
  if (get_IsPlayerThing()) NpcMgr::Instance->CheckWorkFree();
  // -1 tells of ability lost; RemoveHealthState raises the same event with 1 on recovery.
  raise(g_emEvent::NpcHealthStateChanged, {-1});
}

}  // namespace Tolvaran
