/*
 * Runs the fighting side of a thing: finding targets, starting and ending fights, and timing
 * guards and raiders. Step first drops a target that is no longer valid, then either watches a
 * range or follows a raider's timetable, and last lets treasures, flight and automatic skills have
 * their turn. FightBegin and FightEnd form a pair guarded by IsFighting, so the work of each is
 * done once per fight. A fight broken off here goes through InterruptFight, which interrupts the
 * fighting job if there is one and otherwise calls FightEnd itself. Init has to come first, since
 * it sets BindThing and Npc.
 */
#include "fight/fight_body.h"

#include "core/object/values_as.h"
#include "defs/enums/building_state.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/job_def.h"
#include "fight/enums/fight_body_type.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skill_def.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/ls_data.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/body_practice.h"
#include "practice/formations/zhen.h"
#include "practice/npc_practice.h"
#include "story/messages/message_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;
using CampKind = g_emFightCamp;

namespace {

constexpr float RestAfterChase = 5, FarToSee = 300;
// The gap between the two keeps a fighter from bobbing up and down. Against a foe on foot without
// magic, one at distance 4 stays as it is, flying or standing.
constexpr float NearEnoughToStand = 3.75f, FarEnoughToFly = 5;

float planeDistance(Vec3 a, Vec3 b) { return std::hypot(a.x - b.x, a.y - b.y); }
// Compares squares and so needs no root: a range of 8 cells accepts squared distances up to 64.
bool within(int key, int other, float cells) { return GridMgr::Inst->sqrDistance(key, other) <= cells * cells; }
bool canBeReached(Npc* npc, int key) {
  bool knownOnly = npc->get_IsPlayerThing();  // others find their way through the fog
  return npc->get_map()->CheckPath(npc->Key, key, g_emPathEndMode::TouchOnly, {.seen = knownOnly}) > 0;
}

// Nothing wounds an animal whose race is gone. It neither strikes nor is struck until its mod is back.
bool isOfLostRace(Npc* npc) { return npc && npc->get_Race() && npc->get_Race()->isLost(); }

}  // namespace

// Looked up on first use and then kept, so an order that knows just its ThingID still finds its
// thing.
Thing* SkillCastData::get_Thing() const {
  if (!thing_ && ThingID >= 1) thing_ = ThingMgr::Instance->FindThingByID(ThingID);
  return thing_;
}
// Drops the cached thing, so that the next get_Thing looks up the new ID and cannot return the old
// one.
void SkillCastData::set_Thing(Tolvaran::Thing* thing) {
  thing_ = nullptr;
  ThingID = thing ? thing->ID : 0;
}
// A thing may have moved since the order was given, so its present cell goes before the stored
// TargetKey.
int SkillCastData::get_Key() const { return get_Thing() ? get_Thing()->Key : TargetKey; }
Vec3 SkillCastData::get_Pos() const {
  return get_Thing() ? get_Thing()->get_ViewPos() : GridMgr::Inst->Grid2Pos(TargetKey);
}

void FightBody::Init(Thing* bind, g_emFightBodyType type) {
  BindThing = bind;
  BodyType = type;
  // Null when the thing is not an NPC, for example a building. The other methods tell the two
  // kinds apart by this.
  Npc = as<Tolvaran::Npc>(bind);
  listenToBlows(true);
}

void FightBody::listenToBlows(bool on) {
  if (!Npc || !Npc->PropertyMgr || !EventMgr::Instance) return;
  // Passing true is a request to check again, not a command. OnChangeCamp relies on this: one who
  // no longer belongs to the player is taken off the events by the same call.
  on = on && Npc->get_IsPlayerThing() && Npc->get_IsSmartRace() && !Npc->get_IsPuppet();
  // Keeps registering and removing in pairs. Without it a second call would register the handler
  // twice, and one blow would be answered twice.
  if (on == listening_) return;
  listening_ = on;
  for (auto event : {g_emEvent::FightBodyBeHit, g_emEvent::WillFightBodyBeHit}) {
    EventMgr::EventHandler handler = method(this, &FightBody::OnFightBodyBeHit);
    on ? EventMgr::Instance->RegisterEvent(event, handler) : EventMgr::Instance->RemoveEvent(event, handler);
  }
}

void FightBody::OnPutDown() {
  FightMgr::Instance->AddFightBody(this);
  listenToBlows(true);
}
void FightBody::OnPickUp() {
  FightMgr::Instance->RemoveFightBody(this);
  listenToBlows(false);
}
void FightBody::OnChangeCamp() { listenToBlows(true); }

// The field changes before FightMgr is told, and the old camp goes along as an argument because it
// can no longer be read here. With just set, the field alone changes.
void FightBody::SetCamp(CampKind camp, bool just) {
  if (camp == Camp) return;
  CampKind old = std::exchange(Camp, camp);
  if (!just && FightMgr::Instance) FightMgr::Instance->ChangeCamp(this, old);
}

// --- Targets ---

Thing* FightBody::get_Target() const {
  if (!target_ && TargetID >= 1) target_ = ThingMgr::Instance->FindThingByID(TargetID);
  return target_;
}
void FightBody::set_Target(Thing* t) {
  target_ = t;
  TargetID = t ? t->ID : 0;
}
// Unlike set_Target, this also ends the wait for an attack and turns the treasures already out
// towards the new target. For null, or a thing without a fight body, the treasures are left as
// they are.
void FightBody::SetTarget(Thing* t) {
  AttackWait = 0;
  set_Target(t);
  if (!t || !t->FightBody) return;
  for (int id : FabaoIDs)
    if (FabaoBase* treasure = FightMgr::Instance->FabaoMgr->GetFaBao(id)) treasure->SetTarget(t->FightBody);
}

bool FightBody::FB_IsVaild(Tolvaran::Npc* from, bool checkmod) {
  if (!BindThing || !BindThing->AtG || BindThing->get_IsDeath() || !BindThing->IsValid ||
      !BindThing->get_IsSelectAble())
    return false;
  // Works both ways: neither the target nor the one who strikes may be of a lost race.
  if (isOfLostRace(Npc) || isOfLostRace(from)) return false;
  if (!Npc) return true;
  bool whole = Npc->HealthState == g_emNpcHealthState::Normal;
  // For the player's own, AtkMode 1 allows every target that got this far, and so does an
  // adventure. AtkMode 0 needs a healthy one, and other modes refuse even that.
  if (from && from->get_IsPlayerThing() && checkmod)
    return from->AtkMode == 1 || inAdventure() || (from->AtkMode == 0 && whole);
  // Without checkmod a fighter who is down can still be struck, until it is a corpse.
  return whole || (!checkmod && !Npc->IsCorpse);
}

bool FightBody::CheckScanArea(AreaBase* area) const { return area && area->ID == Npc->GuardAreaId; }

// The lowest score wins: bosses first, then who is near and rich in ling; buildings after people.
Thing* FightBody::ScanEnemy(float r, bool fighting) {
  if (Npc->get_IsZombie()) return ScanEnmeyNpcZombie(r);
  // Under these conditions nobody is drawn in who is not fighting yet.
  bool onlyFighting = fighting || inAdventure() || GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
  Thing* found = nullptr;
  float least = std::numeric_limits<float>::max();
  for (auto& body : FightMgr::Instance->GetFightBodys(attacksEnemies() ? CampKind::Enemy : CampKind::Player)) {
    Thing* thing = body ? body->BindThing.get() : nullptr;
    if (!thing || !within(thing->Key, Npc->Key, r) || (onlyFighting && !body->IsFighting) ||
        thing->AtRoom != Npc->AtRoom || thing->HasSpecialFlag(Flag::FLAG_CANTSCAN) || !body->FB_IsVaild(Npc, true))
      continue;
    // A guard looks no farther than its area. If the area no longer exists, nothing passes.
    if (Npc->GuardAreaId >= 1) {
      AreaBase* guarded = AreaMgr::Instance->FindAreaByID(Npc->GuardAreaId);
      if (!guarded || !guarded->GridInArea(thing->Key)) continue;
    }
    float score = 0;
    bool boss = false;
    if (Tolvaran::Npc* him = body->Npc) {
      if (!him->get_CanDoAction() || him->get_IsPart() || !Npc->CheckFightFly(him) ||
          him->HasSpecialFlag(Flag::FLAG_FIGHTHIDE) || !Npc->CheckEnemyVaild(him) || him->get_IsPassiveAttacker())
        continue;
      boss = him->get_IsBoss();
      // Far below what distance and ling normally make up, so a boss goes first. It is also spared
      // the path check below.
      if (boss) score = -1000000;
    } else if (auto building = as<BuildingThing>(thing)) {
      auto state = building->get_BuildingState();
      if (state < g_emBuildingState::Working || state == g_emBuildingState::Destroied) continue;
      // Worth ten cells of distance. Leaving ling aside, a building 2 cells off scores 104 and
      // still goes before a person 11 cells off, who scores 121.
      score = 100;
    }
    // A foe 10 cells off with 5000 ling scores 100 - 50 = 50 and is taken before one 8 cells off
    // without ling, who scores 64.
    score += thing->get_LingV() / -100 + GridMgr::Inst->sqrDistance(thing->Key, Npc->Key);
    // The path search stands last, so it is run just for those who would beat the best so far.
    if (score < least && (boss || canBeReached(Npc, thing->Key))) {
      least = score;
      found = thing;
    }
  }
  return found;
}

// Zombies take no heed of camps. They go for the nearest healthy NPC on the map that is not a
// zombie, and for one in the air if they fly themselves.
Thing* FightBody::ScanEnmeyNpcZombie(float r) {
  Thing* found = nullptr;
  int least = std::numeric_limits<int>::max();
  for (auto& him : Npc->get_map()->Things->m_lisNpcs) {
    if (him == Npc || !within(him->Key, Npc->Key, r) || !him->IsValid || !him->AtG || him->get_IsDeath() ||
        him->get_IsZombie() || him->HealthState != g_emNpcHealthState::Normal || him->AtRoom != Npc->AtRoom ||
        (him->IsFlying && !Npc->IsFlying) || him->HasSpecialFlag(Flag::FLAG_FIGHTHIDE))
      continue;
    int distance = GridMgr::Inst->sqrDistance(him->Key, Npc->Key);
    if (distance < least && canBeReached(Npc, him->Key)) {
      least = distance;
      found = him;
    }
  }
  return found;
}

Thing* FightBody::FindNextTarget() {
  Thing* t = ScanEnemy(FarToSee, Npc->get_IsPlayerThing());
  auto him = as<Tolvaran::Npc>(t);
  Zhen* zhen = formationOf(him);
  // The core of a formation is not attacked while one of its revealed members can be found; the
  // first of those is struck in its place.
  if (zhen && zhen->coreNpc == him)
    for (int id : zhen->revealNpcIds)
      if (Thing* shown = ThingMgr::Instance->FindThingByID(id)) return shown;
  return t;
}

// --- Step by step ---

void FightBody::Step(float dt) {
  if (!Npc || Npc->LockStep || Npc->LockSelf || Npc->get_IsPart()) return;
  RunAway = std::max(RunAway - dt, 0.f);
  if (BodyType != g_emFightBodyType::Npc || !Npc->get_CanDoAction()) return;
  // Comes before all that reads the target, so the rest of the step does not act on one that has
  // died or been picked up.
  dropBadTarget();
  // A raider with AttackTime left goes to the other branch, so its timetable runs and it does not
  // scan for enemies.
  if (WarningRange > 0 && !Npc->HasSpecialFlag(Flag::FLAG_NOFIGHT) && !Npc->IsSleeping && AttackTime <= 0) {
    if (isBusy()) {
      // The chase has just been given up and the fight interrupted, so nothing more is cast in
      // this step.
      if (!keepsChasing()) return;
    } else {
      watch();
    }
  } else {
    _AttackStep(dt);
  }
  if (IsFighting && Npc->get_CanDoMagic()) {
    Step_CastFabao();
    flyOrLand();
  }
  CallDNSkill();
  CastZhenSkill();
  CallLsSkill();
  CallPlayerAutoSkill();
  CallPlayAutoSkillBody();
}

void FightBody::dropBadTarget() {
  Thing* t = get_Target();
  // For the one marked as KillNpc the attack mode is not asked, so the fight goes on after it has
  // gone down.
  if (!t || (t->FightBody && !t->get_IsDeath() && t->IsValid && t->AtG && t->get_IsSelectAble() &&
             t->FightBody->FB_IsVaild(Npc, t->ID != Npc->KillNpc)))
    return;
  if (inAdventure()) {
    auto him = as<Tolvaran::Npc>(t);
    // In an adventure the fighter moves on by itself after losing a body part as target, but not
    // after losing a whole foe.
    AutoNext = him && him->get_IsPart();
  }
  set_Target(nullptr);
}

bool FightBody::isBusy() const {
  return IsFighting || Npc->get_InDark() || World::Instance->DayCount < 1 || Npc->get_IsEliteEnemy() ||
         World::now() - backtime <= RestAfterChase;
}

// A chase ends once the fighter has strayed too far.
bool FightBody::keepsChasing() {
  // Nine times the square is three times the range: with a WarningRange of 10 the chase holds
  // while the squared distance from the start is below 900, or 30 cells.
  if (!get_Target() || GridMgr::Inst->sqrDistance(FightStartKey, Npc->Key) < 9 * WarningRange * WarningRange)
    return true;
  // Starts the rest that isBusy checks. Without it the guard would soon scan again and could run
  // after the same enemy.
  backtime = World::now();
  set_Target(nullptr);
  InterruptFight();
  return false;
}

void FightBody::watch() {
  if (World::now() - lastscan <= 1) return;
  if (Thing* enemy = ScanEnemy(WarningRange)) {
    // Stored before the order to fight, so that keepsChasing measures from the place where the
    // guard stood watch.
    FightStartKey = Npc->Key;
    Npc->FightWith(enemy);
  }
  // Set ahead of the present, so the next scan comes 1.5 to 2 seconds later: after one at 100,
  // with 0.7 drawn, it waits until past 101.7. The random part spreads the scans of many guards.
  lastscan = World::now() + World::RandomRange(0.5f, 1.f);
}

void FightBody::flyOrLand() {
  Thing* t = get_Target();
  if (!t) return;
  auto him = as<Tolvaran::Npc>(t);
  float distance = planeDistance(Npc->Pos, t->Pos);
  if (!Npc->IsFlying && Npc->get_CanFly()) {
    bool needed = distance >= FarEnoughToFly || (him && (him->IsFlying || him->get_CanDoMagic()));
    if (needed) {
      // One that should fly but may not take off now still returns, so the landing rules below are
      // not applied.
      if (!Npc->AtRoom && !Npc->get_JumpMove() && !Npc->get_CustomFly()) Npc->EnterFlying();
      return;
    }
  }
  if (!Npc->IsFlying || Npc->get_JumpMove() || distance >= NearEnoughToStand) return;
  // Stays up against a flying foe or one with the rank of Disciple, however near.
  if (him && (him->IsFlying || him->Rank == g_emNpcRank::Disciple)) return;
  if (!Npc->get_InZhen() && !Npc->get_CustomFly()) Npc->LeaveFlying();
}

// Raiders attack for a time, then withdraw until the next attack.
void FightBody::_AttackStep(float dt) {
  if (inAdventure() || !IsAttacker || Npc->get_IsPlayerThing()) return;
  if (IsFighting) {
    AttackTime -= dt;
    if (AttackTime > 0) return;
    InterruptFight();
    if (ResetAttackTime <= 0) return;
    // Set here as well as in FightEnd, because InterruptFight does not reach FightEnd directly for
    // one with a fighting job.
    AttackTime = ResetAttackTime;
    AttackWait = ResetAttackWait;
  } else if (AttackTime > 0) {
    // The wait runs first and AttackTime stands still meanwhile: with 60 to wait and 30 to attack,
    // the raider sets out after 60 seconds and then fights for 30.
    AttackWait -= dt;
    if (AttackWait > 0) return;
    AutoNext = true;
    Npc->FightWith(nullptr);
  }
}

// NPCs that are set to defend help a fellow who is struck.
void FightBody::OnFightBodyBeHit(Thing* t, const List<Value>& objs) {
  if (!t || !Npc || t == Npc || !Npc->get_CanDoAction()) return;
  // In an adventure the player's people help whatever their DefMode, except the selected one, who
  // is left to the player's orders.
  bool helps = Npc->DefMode != 0 || (inAdventure() && Npc->get_IsPlayerThing() && !Npc->get_IsSelectInRPG());
  if (!helps || Npc->HasSpecialFlag(Flag::FLAG_NOFIGHT) || Npc->IsBrokenNeck || IsFighting || RunAway > 0) return;
  if (as<Tolvaran::Npc>(t)) {
    // Between two adventure characters the group decides. Otherwise a struck NPC has to be the
    // player's, while a struck building needs no such check.
    if (t->get_IsRPGObject() && Npc->get_IsRPGObject()) {
      if (!Npc->GroupHatred || t->rpgIdentity->group != Npc->rpgIdentity->group) return;
    } else if (!t->get_IsPlayerThing()) {
      return;
    }
  }
  if (!Npc->JobEngine->CanInterruptJob()) return;
  // The event carries its values by position and the attacker is the third, so this list must
  // match what the sender packs.
  auto [through, where, attacker] = valuesAs<bool, Value, Tolvaran::Npc*>(objs);
  if (attacker && attacker != Npc && attacker->Camp != Npc->Camp && Npc->CheckEnemyVaild(attacker))
    Npc->FightWithOnly(attacker);
}

// --- Beginning and end of a fight ---

// Away from home the music of battle lasts as long as one of ours fights.
static void countFighter(Npc* npc, int change) {
  if (!npc->get_IsPlayerThing() || (!inAdventure() && GameWatch::Instance()->Mode != g_emGameMode::Fight)) return;
  MessageMgr::Instance->set_InFightN_Int(std::max(MessageMgr::Instance->get_InFightN_Int() + change, 0));
}

void FightBody::FightBegin(bool cantstop) {
  // Taken over even when a fight is already on, so a later call can change it without starting
  // anew.
  CantStop = cantstop;
  if (IsFighting) return;
  BodyPractice* body = Npc && Npc->get_GongKind() == g_emGongKind::Body && Npc->get_Practice()
                           ? Npc->get_Practice()->BodyPracticeData.get()
                           : nullptr;
  // An attitude already taken is kept. Otherwise the one from the last fight comes back, or the
  // normal one if none was stored.
  if (body && body->CurAttitude.empty())
    body->ChangeAttitude(LastFightAttitude.empty() ? Str("SYS_NORMAL") : LastFightAttitude);
  if (Npc && !Npc->AtRoom && !Npc->get_JumpMove() && !Npc->get_CustomFly()) Npc->EnterFlying();
  IsFighting = true;
  FightStartKey = BindThing->Key;
  if (!Npc) return;
  if (Npc->LsInfo)
    for (const char* action : {LsData::ENEMY_SKILL_CAST_LV_KEY, LsData::FRIEND_SKILL_CAST_LV_KEY})
      LingShouMgr::Instance->GetLsData(Npc)->AddHappenAction(action);
  if (Npc->FightParts) Npc->SetFightPartsFightState(true);
  Npc->raise(g_emEvent::UpdateNpcWeapon);
  if (Npc->view) {
    if (Npc->get_CanDoMagic()) Npc->view->ShieldHit(Npc->Pos);
    Npc->view->SendViewMessage("fight", true);
  }
  countFighter(Npc, 1);
  if (inAdventure() && Npc->Camp != CampKind::Player && get_Target() && get_Target()->get_IsPlayerThing())
    RPGMapMgr::Instance->SetMapThingTemplates(Npc, {"Attack"});
}

void FightBody::FightEnd() {
  CantStop = false;
  if (!IsFighting) return;
  BodyPractice* body = Npc && Npc->get_GongKind() == g_emGongKind::Body && Npc->get_Practice()
                           ? Npc->get_Practice()->BodyPracticeData.get()
                           : nullptr;
  if (body) {
    // The player's fighters keep their attitude between the fights of an adventure. For others it
    // is stored, and FightBegin restores it.
    if (!inAdventure() || Npc->Camp != CampKind::Player) {
      LastFightAttitude = body->CurAttitude;
      body->ChangeAttitude(nullptr);
    }
    body->FreeAllCatch();
  }
  IsFighting = false;
  RecallFaBao();
  if (Npc && !Npc->get_CustomFly()) Npc->LeaveFlying();
  set_Target(nullptr);
  WaitCast = nullptr;
  Casting = nullptr;
  AutoNext = false;
  // Drops what was left of the attack. A raider with 12 seconds left goes to 0, and then to its
  // full time again if it has a reset time.
  AttackTime = std::min(AttackTime, 0.f);
  if (ResetAttackTime > 0) {
    AttackTime = ResetAttackTime;
    AttackWait = ResetAttackWait;
  }
  if (!Npc) return;
  countFighter(Npc, -1);
  if (Npc->FightParts) Npc->SetFightPartsFightState(false);
  Npc->raise(g_emEvent::UpdateNpcWeapon);
  if (!Npc->view) return;
  Npc->view->CloseShield();
  Npc->view->SendViewMessage("fight", false);
}

void FightBody::InterruptFight() {
  if (!Npc || Npc->get_InZhen()) return;
  // With a fighting job it is the job that gets interrupted, and nothing else is done here.
  for (const char* job : {"JobFight", "JobFighting", "JobZhenFighting"})
    if (Npc->JobEngine && Npc->JobEngine->IsInJob(job))
      return (void)Npc->JobEngine->InterruptJob("InterruptFight", true);
  // FightEnd returns early for one who is not fighting, so landing cannot be left to it.
  if (!Npc->get_CustomFly()) Npc->LeaveFlying();
  FightEnd();
}

}  // namespace Tolvaran

#include "fight/fight_body.inc"
