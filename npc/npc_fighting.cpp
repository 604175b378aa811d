// Whom it fights, what its ling takes off a blow, and bodies whose parts fight on their own.
#include "assets/tf_mgr.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/damage_info.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/npc_fight_driver.h"
#include "fight/resistance.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/game_main.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/ls_data.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "practice/body_practice.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/npc_practice.h"
#include "story/events/event_defs.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "things/enums/damage_source.h"
#include "things/fill_ling.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/fight_jobs.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

namespace {

// A blow less than this long after the last flinch starts no new one. BeHit compares it with
// get_TolSecond.
constexpr float BetweenFlinches = 5;

}  // namespace

// Rouses this NPC first, then its hatred group, then, for a player's NPC in an adventure, the
// other active companions. Those get FightWithOnly rather than FightWith, because each of them
// would otherwise rouse the whole party again without end.
void Npc::FightWith(Thing* from, bool kill, bool checkold) {
  FightWithOnly(from, kill, checkold);
  if (GroupHatred && RPGMapMgr::Instance) RPGMapMgr::Instance->GroupFightWith(this, from, kill, checkold);
  if (!get_IsPlayerThing() || !inAdventure()) return;
  // Walks a copy, so that a fight which changes the list of active NPCs can't upset the loop.
  for (auto& friend_ : get_map()->Things->GetPlayerActiveNpcs().copy())
    if (friend_.get() != this) friend_->FightWithOnly(from, kill, checkold);
}

// The change of camp must come before ToRealTarget, which looks at whether this NPC is an enemy.
// In an adventure each fight counts as one to the death, whatever kill says.
void Npc::FightWithOnly(Thing* from, bool kill, bool checkold) {
  if (!get_IsEnemyThing() && !get_IsRealPlayerThing() && from && from->get_IsPlayerThing() &&
      !HasSpecialFlag(Flag::FLAG_ISTEACHER))
    SetCamp(g_emFightCamp::Enemy);  // a guest who survives it goes on with his visit
  _FightWith(ToRealTarget(from), kill || inAdventure(), checkold);
}

// Settles the target, then decides whether a new fight job is needed. Any health bit other than
// Demon, or a missing FightBody, ends it at once.
void Npc::_FightWith(Thing* from, bool kill, bool checkold) {
  if (!FightBody || (int(HealthState) & ~int(g_emNpcHealthState::Demon))) return;
  Npc* him = as<Npc>(from);
  // Remembers an ID only for a victim who already can't act. CheckEnemyVaild lets that one ID pass
  // before it looks at camps, and any other call resets it to 0.
  KillNpc = kill && him && !him->get_CanDoAction() ? him->ID : 0;
  Thing* target = FightBody->get_Target();
  // With checkold set, a target that is alive and valid is kept and from is ignored. Without it,
  // from replaces whatever was there.
  bool changed = !checkold || !target || target->get_IsDeath() || !target->IsValid;
  if (changed) FightBody->SetTarget(from);

  bool begin;
  // A player's NPC who isn't a disciple drops the running fight job for a fresh one. The target is
  // set again after the interrupt, so the new job has it even if ending the old one cleared it.
  if (changed && FightBody->IsFighting && get_IsPlayerThing() && !get_IsDisciple()) {
    JobEngine->InterruptJob("start new fight");
    FightBody->SetTarget(from);
    begin = true;
  } else {
    // Parts start no job of their own, and a formation's member leaves the fighting to its core.
    // Someone already fighting or still running away isn't started again.
    begin = !get_IsPart() && !FightBody->IsFighting && FightBody->RunAway <= 0 &&
            (!get_InZhen() || HasSpecialFlag(Flag::Is_ZhenCore));
    // Raises an attacker's time to at least 30: 12 becomes 30, while 45 stays.
    if (begin && FightBody->IsAttacker) FightBody->AttackTime = std::max(FightBody->AttackTime, 30.f);
  }
  if (begin) JobEngine->BeginJobImmediately(newJob<JobFight>());
  // The companion gets the target already resolved by ToRealTarget, so it goes in through
  // _FightWith.
  if (LsInfo && LsInfo->VorrelType == 1)
    if (Npc* companion = LsInfo->get_OtherVorrel()) companion->_FightWith(from, kill, checkold);
}

// The skill is handed over before the fight job begins. Unlike _FightWith, this asks nothing about
// health, formation or running away.
void Npc::CastSkill(const Str& skill, Thing* who, int key, const Str& sparam) {
  FightBody->CastSkill(skill, who, key, sparam);
  if (!FightBody->IsFighting) JobEngine->BeginJobImmediately(newJob<JobFight>());
}

void Npc::DoCastSkill(const Str& skill, int targetkey, int thingid, const List<Ref<Tolvaran::FightBody>>& targets,
                      Vec3 missilebegin) {
  Ref<SkillCastData> cast = new SkillCastData;
  cast->Skill = skill;
  cast->TargetKey = targetkey;
  cast->ThingID = thingid;
  FightBody->DoCastSkill(cast, targets, 0, missilebegin);
}

// Turns the IDs a script knows into fight bodies. IDs that find no thing are left out, so the list
// can be shorter than the one given; without a list, none is made.
void Npc::DoCastSkillLua(const Str& skill, int targetkey, int thingid, const List<int>& targets, Vec3 missilebegin) {
  List<Ref<Tolvaran::FightBody>> bodies;
  if (targets) {
    bodies = List<Ref<Tolvaran::FightBody>>::make();
    for (int id : targets)
      if (Thing* thing = ThingMgr::Instance->FindThingByID(id)) bodies.Add(thing->FightBody);
  }
  DoCastSkill(skill, targetkey, thingid, bodies, missilebegin);
}

// Shows the blow and does nothing to health or ling. LastBeHit moves only when a flinch has begun,
// so blows in between don't put off the next one: after a flinch at 100, those at 103 and 104 are
// passed over and one at 105 shows.
void Npc::BeHit() {
  float now = World::Instance->get_TolSecond();
  if (get_IsBoss() || get_GongKind() == g_emGongKind::Body || now - LastBeHit < BetweenFlinches ||
      HasSpecialFlag(Flag::BrokenNeck) || !JobEngine)
    return;
  Ref<JobBase> flinch = newJob<JobIdle>(0.2f, "Bat", TFMgr::Get("被击"));
  if (!flinch) return;
  JobEngine->BeginChildJob(flinch);
  flinch->DontDrop = true;
  LastBeHit = now;
}

// No NPC at all counts as valid, and so does the marked KillNpc, even one of the same camp.
bool Npc::CheckEnemyVaild(Npc* npc) {
  if (!npc || (KillNpc > 0 && npc->ID == KillNpc)) return true;
  if (npc->Camp == Camp) return false;
  // Mode 0 spares disciples, mode 1 accepts nobody else, and other modes don't filter.
  if ((TargetMode == 0 && npc->get_IsDisciple()) || (TargetMode == 1 && !npc->get_IsDisciple())) return false;
  return !inAdventure() || npc->isFighting() || npc->get_IsPlayerThing();
}

// A formation hides its members: an attack on one of them meets another that has shown itself.
Thing* Npc::ToRealTarget(Thing* t) {
  Npc* him = as<Npc>(t);
  if (!him || !get_IsEnemyThing() || !get_InZhen() || !him->get_InZhen()) return t;
  Zhen* zhen = ZhenMgr::Instance->GetZhen(him);
  // The chosen target stands if he is revealed himself, if nobody is, or during the first 3
  // seconds after RevealTime.
  if (!zhen || World::Instance->TolSecondD - zhen->RevealTime < 3 || zhen->revealNpcIds.empty() ||
      ZhenMgr::Instance->IsZhenNodeReveal(zhen, him))
    return t;
  Npc* weakest = nullptr;
  float least = 0;
  for (int id : zhen->revealNpcIds)
    if (Npc* member = Npc::byId(id)) {
      // Compares how much damage each shield can take, not bare ling: 100 ling at 2 is 200, so a
      // member with 150 ling at 1 is chosen. A tie keeps the earlier one, and IDs that find nobody
      // are skipped.
      float shield = member->get_LingV() * member->get_ShieldConversion();
      if (weakest && shield >= least) continue;
      weakest = member;
      least = shield;
    }
  return weakest ? weakest : t;
}

// --- Blows ---

bool Npc::ReduceDamage(float v, Npc* from, g_emElementKind element, g_emDamageSource source, Vec3 hitpos,
                       float penetration, const Str& desc, FabaoBase* fabao) {
  // The root part stands for the whole body, so its blows are answered by the parent and nothing
  // below runs for the part.
  Thing* whole = IsRootPart ? ThingMgr::Instance->FindThingByID(ParentID) : nullptr;
  if (Npc* owner = as<Npc>(whole); owner && owner->IsRootPart) whole = nullptr;  // a changed save's ring, or a script's
  if (whole) return whole->ReduceDamage(v, from, element, source, hitpos, penetration, desc, fabao);
  // A disciple pays this penalty only for hitting the one he is aiming at, so somebody struck in
  // passing costs him nothing.
  if (!get_IsPuppet() && !get_IsZombie() && from && from->get_IsDisciple() && !get_IsDisciple() && from->FightBody &&
      from->FightBody->get_Target() == this)
    from->get_Practice()->AddPenalty(0.02f);

  Ref<DamageInfo> info = new DamageInfo(from, element, source, hitpos, penetration);
  float rest = v;
  bool through = RedeceDamage(v, info, rest);
  BodyPractice* body =
      get_GongKind() == g_emGongKind::Body && get_Practice() ? get_Practice()->BodyPracticeData.get() : nullptr;
  // Body practice takes the place of the ling shield. From here on v is only tested against 0, so
  // a blow that was stopped sets it to 0 and one that wasn't may leave it as it came.
  if (rest > 0 && body) {
    through = body->DoDefense(rest, from, element, source, hitpos, 0, desc, fabao);
    if (!through) v = 0;
  } else {
    // With ling at 1 or less there is no shield, and rest goes on whole. The damage is passed by
    // value, so rest can serve as input and result in one call.
    if (get_LingV() > 1) through = CostLingFromDamage(rest, info, rest) && through;
    v = rest;
    if (rest > 0 && get_IsPuppet()) AddPuppetHP(-rest);
  }
  // Without a fight body there is no fight to go on with, so any blow that gets this far kills.
  if (!FightBody) {
    if (get_BodyData()) get_BodyData()->Kill();
    return true;
  }
  FightBody->OnBeReduceDamage(from);
  if (from && get_IsPlayerThing()) {
    if (from->get_IsPlayerThing()) AddFavour(from, "BeAttack");
    PlayerNews::attacked(this, from);
  }
  if (v > 0) BeHit();
  raise(v > 0 ? g_emEvent::FightBodyBeHit : g_emEvent::WillFightBodyBeHit, {through, hitpos, from});
  // Uses the same limit of 1 as the shield above: for these kinds, losing the shield is death,
  // whether or not this blow got through.
  if (get_LingV() <= 1 && (get_IsPart() || get_IsBoss() || get_Race()->LingKill >= 1)) get_BodyData()->Kill();
  return through;
}

// Takes off what the base class does, then the partner's share, then what the formation absorbs.
// The order matters, as each step works on the value the one before it left.
bool Npc::RedeceDamage(float damage, DamageInfo* info, Out<float> value) {
  bool through = Thing::RedeceDamage(damage, info, value);
  if (Npc* partner = LsInfo ? LsInfo->get_OtherVorrel() : nullptr) {  // bears its share, as long as its ling lasts
    float most = std::max(partner->get_MaxLing(), 0.f), all = most + get_MaxLing(), rest = 0;
    // Shares by maximum ling: a partner with 100 beside an own 300 is asked for a quarter, so of
    // 80 he takes 20 and 60 remain. If his ling breaks, value isn't lowered.
    float share = most > 0 && all > 0 ? value * std::min(most / all, 1.f) : 0;
    if (share > 0 && !partner->CostLingFromDamage(share, info, rest)) value += rest - share;
  }
  if (Zhen* zhen = formationOf(this)) {
    // A formation that leaves nothing of the blow overrules the base class's answer that it got
    // through.
    value = ZhenMgr::Instance->HitZhen(zhen, value, info, this);
    if (value <= 0) through = false;
  }
  return through;
}

// Damage that one point of ling absorbs. The percentage doesn't touch the equipment's part: a rate
// of 2 with 0.5 and 1 from equipment gives 2 * 1.5 + 1 = 4.
float Npc::get_ShieldConversion() {
  return GetProperty("NpcFight_ShieldConversionRate") * (1 + GetProperty("NpcFight_ShieldConversionRateAddP")) +
         GetProperty("NpcFight_ShieldConversionEquipAdd");
}

// Pays for damage with ling and returns true when the ling gives out. Callers must set damge
// beforehand, since some ways out don't write it.
bool Npc::CostLingFromDamage(float v, DamageInfo* info, Out<float> damge) {
  // Holds a newly made DamageInfo for the whole call, because info is a bare pointer.
  Ref<DamageInfo> given = info ? info : new DamageInfo;
  info = given;
  float ling = get_LingV(), worth = get_ShieldConversion() * (1 - info->Penetration);
  // Full penetration, or no conversion, makes ling worthless: it is emptied and damge stays as the
  // caller set it. This also keeps the division below from meeting 0.
  if (worth <= 0) {
    AddLing(-ling);
    return true;
  }
  // With 100 damage, a resistance of 0.2 and a worth of 4, the cost is 0.8 * 100 / 4 = 20 ling.
  float cost = (1 - resistanceTo(info->Element, this)) * v / worth;
  // Under this rule one blow from the player's side costs at most a hundredth of the maximum: 5 of
  // 500.
  if (inAdventure() && info->get_From() && info->get_From()->get_IsPlayerThing() && RPGMapMgr::rules().LimitDamage >= 1)
    cost = std::min(cost, get_MaxLing() * 0.01f);
  if (cost == 0) return false;
  if (cost < ling) {
    AddLing(-cost);
    damge = 0;
    info->RecordBossDamage(this, cost, false);
    return false;
  }
  // Turns the unpaid ling back into damage: a cost of 20 against 5 ling at a worth of 4 leaves 60.
  // Resistance has already been taken off. A cost equal to the ling breaks the shield and leaves
  // 0.
  damge = worth * (cost - ling);
  AddLing(-ling, 1);
  info->RecordBossDamage(this, ling, false);
  return true;
}

bool Npc::ReduceLingDamage(float v, g_emElementKind element, bool bodydamage, const Str& desc, Npc* from) {
  if (GameMain::Instance && GameMain::Instance->AllGod) return true;
  BodyPractice* body =
      get_GongKind() == g_emGongKind::Body && get_Practice() ? get_Practice()->BodyPracticeData.get() : nullptr;
  bool broken;
  if (body) {
    broken = body->DoDefense(v, from, element, g_emDamageSource::SkillAttack, {}, 0, desc, nullptr);
  } else {
    float cost = (1 - resistanceTo(element, this)) * v / get_ShieldConversion();
    // The negated comparison also catches a cost that is not a number, such as 0 / 0 without
    // conversion. It counts as broken and empties the ling instead of spoiling it.
    broken = !(get_LingV() > cost);
    AddLing(broken ? -get_LingV() : -cost, 1);
  }
  if (broken && bodydamage) {
    // A broken defence wounds twice, from the skill's damages and from the element's, each with
    // its own record of the cause.
    Ref<DamageInfo> bySkill = new DamageInfo(from, {}, g_emDamageSource::SkillAttack);
    Ref<DamageInfo> byElement = new DamageInfo(from, element, g_emDamageSource::SkillAttack);
    GameDefine::RandomDamage(this, FightMgr::Instance->GetFightDamages_Skill(), 1, desc, true, 1, bySkill);
    GameDefine::RandomDamage(this, FightMgr::Instance->GetFightDamages_Element(element), 1, desc, true, 1, byElement);
  }
  // Here v is still the blow as it came, so even one the shield held makes the NPC flinch, unlike
  // in ReduceDamage.
  if (v > 0) BeHit();
  raise(v > 0 ? g_emEvent::FightBodyBeHit : g_emEvent::WillFightBodyBeHit, {broken, nullptr, from, v, element});
  return broken;
}

NpcDamage* Npc::AddDamage(const Str& partname, const Str& name, float p, bool makemood) {
  return get_BodyData()->AddDamage(partname, name, p, makemood);
}

// --- Parts that are NPCs ---

Ref<Npc> Npc::CreateFightPart(RacePart* data) {
  // Builds a part as an NPC of its own, tied to this one by ParentID and by a step with its place.
  // It isn't entered in FightParts here.
  Ref<Npc> part = ThingMgr::Instance->AddEmptyNpcThing(data->ThingName.empty() ? Str("BodyPart") : data->ThingName);
  part->InitNpc(NpcMgr::Instance->GetRaceDef("BodyPart"), true, /*justfight=*/true);
  part->InitFightPart(this, data->Name);
  part->SetName(data->DisplayName);
  part->Rolepaint = get_Race()->Rolepaint;
  part->SetSpecialFlag(Flag::FLAG_CANTBEMAGIC, 1);
  Ref<NpcFightPartStep> step = new NpcFightPartStep;
  step->PID = ID;
  step->L = data->Local;
  step->N = data->Name;
  part->AddStep(step);
  part->PropertyMgr->ModifierProperty("NpcLingMaxValue", 0, 0, data->Ling);
  // The inverse modifier replaces the ordinary one only when the setting is on and the part has
  // one; otherwise the ordinary one applies.
  bool inverse = RuntimeVar::get_Var()->OpenInverseFiveElement > 0 && !data->InverseFiveElementModifier.empty();
  const Str& modifier = inverse ? data->InverseFiveElementModifier : data->Modifier;
  if (!modifier.empty()) part->AddModifier(modifier);
  EventDriverDef* driver = GameEventMgr::Instance ? GameEventMgr::Instance->GetCurDriver() : nullptr;
  if (!data->FightModifier.empty())
    part->AddModifier(data->FightModifier, driver ? driver->FightDifficultCoefficient : 1);
  // Comes last, so that the part starts with its ling filled after the maximum and the modifiers
  // are in place.
  fillLing(part);
  return part;
}

void Npc::InitFightPart(Npc* parent, const Str& name) {
  ParentID = parent->ID;
  // The name "root" alone makes ReduceDamage send a part's blows on to its parent.
  IsRootPart = name == "root";
  SetDesc(name);
  FightPartDef = parent->get_Race() ? parent->get_Race()->GetPart(name) : nullptr;
}

// A part counts while it is listed and its St is 0. The methods below reach parts through this
// check, so others get no modifiers or fight state.
bool Npc::CheckFightPart(const Str& name) const {
  FightPartData* part = FightParts.get(name);
  return part && part->St == 0;
}
Npc* Npc::GetFightPartNpc(const Str& partname) const {
  return CheckFightPart(partname) ? Npc::byId(FightParts.get(partname)->ID) : nullptr;
}
void Npc::SetFightPartsFightState(bool b) {
  for (auto& [name, data] : FightParts)
    if (Npc* part = GetFightPartNpc(name); part && part->FightBody)
      b ? part->FightBody->FightBegin() : part->FightBody->FightEnd();
}
void Npc::AddModifier2FightPart(const Str& modifier, float scale, bool makedesc, int stack, float duration) {
  for (auto& [name, data] : FightParts)
    if (Npc* part = GetFightPartNpc(name)) part->AddModifier(modifier, scale, makedesc, stack, duration);
}
void Npc::RmoveModifier2FightPart(const Str& modifier) {
  for (auto& [name, data] : FightParts)
    if (Npc* part = GetFightPartNpc(name)) part->RemoveModifier(modifier);
}
Str Npc::GetFightPartBorkenTxt() {
  if (!FightParts) return {};
  std::string names;
  for (auto& [name, data] : FightParts) names += name.str() + ",";
  return names;
}

// If the parent or its driver can't be found, the driver met last is returned.
NpcFightDriver* Npc::GetParentFightDriver() {
  Thing* whole = ThingMgr::Instance->FindThingByID(ParentID);
  if (auto now = whole ? whole->GetStep<NpcFightDriver>() : nullptr) pFightDriver = now;  // each fight has its own
  return pFightDriver;
}
// The view is told of the new state even when there is no driver.
void Npc::ChangeFightDriverState(int index) {
  if (auto driver = GetStep<NpcFightDriver>()) driver->ChangeState(index);
  if (view) view->SendMessage2ViewHelper("ChangeFightState", index);
}
void Npc::SetFightDriverTempData(const Str& name, float v) {
  if (auto driver = GetStep<NpcFightDriver>()) driver->SetTempSave(name, v);
}
// No driver reads as 0, so a caller can't tell that from a stored 0.
float Npc::GetFightDriverTempData(const Str& name) {
  auto driver = GetStep<NpcFightDriver>();
  return driver ? driver->GetTempSave(name) : 0;
}
float Npc::GetFightDriverStageTime(const Str&) {
  auto driver = GetStep<NpcFightDriver>();
  return driver ? driver->StageStartTime : 0;
}

// --- What others ask of it ---

bool Npc::get_IsPassiveAttacker() const {
  // An animal that came as an attacker, is an elite enemy or has LsInfo isn't passive.
  return get_RaceType() == g_emNpcRaceType::Animal && !(FightBody && FightBody->IsAttacker) && !EliteEnemyData &&
         !LsInfo;
}
bool Npc::get_IsWarningAttacker() {
  // In an adventure, someone outside a formation gives no warning until he is fighting.
  if (inAdventure() && !get_InZhen() && !isFighting()) return false;
  return (get_IsEnemyThing() || get_IsDisciple()) &&
         (get_IsSmartRace() || (EliteEnemyData && !get_EliteEnemyStayInMap()));
}
void Npc::AddNoLimitEnemyModifier() {
  if (RuntimeVar::get_Var()->NoLimitEnemy <= 0) return;
  // The old modifier goes first, so the stack is set afresh and not added to. It grows by one
  // every 28 days: day 27 gives 1, day 28 gives 2, day 60 gives 3.
  RemoveModifier("FightPowerUp");
  AddModifier("FightPowerUp", 1, false, World::Instance->DayCount / 28 + 1);
  fillLing(this);
}

}  // namespace Tolvaran
