/*
 * Runs fights from start to kill as jobs nested within jobs. JobFight prepares the worker, perhaps
 * arms him, and hands over to one child job chosen by what kind of fighter he is. JobFighting
 * loops through OnToilFinish: each toil that ends leads to the next decision on orders, footing,
 * target, skill and then a cast or an approach. A boss merely idles while its driver step leads
 * the fight. Hunting wraps JobFight and adds the kill and the slaughter, and JobKill goes straight
 * to the victim. The worker's FightBody carries the target and the chosen skill between these
 * steps.
 */
#include "work/jobs/fight_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/text/format.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/weapon_kind.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "fight/enums/fight_body_type.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_driver_mgr.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "fight/fight_skill_def.h"
#include "fight/npc_fight_driver.h"
#include "game/define/game_define.h"
#include "game/game_main.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "npc/weapon_kind.h"
#include "practice/formations/zhen_mgr.h"
#include "story/events/great_beasts.h"
#include "story/messages/message_ids.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/job_func.h"
#include "work/jobs/job_mgr.h"
#include "work/orders/animal_commands.h"
#include "work/orders/give.h"
#include "work/orders/haul_commands.h"
#include "work/toils/fight_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_goto.h"
#include "work/toils/work_toils.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;
using Flag_ = g_emNpcSpecailFlag;

// Wraps a whole job as one toil of another, so the parent goes on when the child ends. A name that
// yields no job fails the assertion here and not later inside the toil.
static ToilBase* childJob(const char* name, Command* cmd = nullptr, const List<Value>& parameters = {}) {
  auto job = JobMgr::Instance->CreateJob(name, cmd, parameters);
  GException::G_Assert(job, name);
  return new ToilDoJob(job);
}

// --- Into the fight ---

void JobFight::given(int target, bool hunts) {
  TargetID = target;
  hunting = hunts;
}

void JobFight::OnEnterJob(KStateQUnit*) {
  Worker->FightBody->FightBegin();
  // A TargetID of 0 leaves the body with whatever target it has.
  if (TargetID > 0) Worker->FightBody->SetTarget(thingOf<Thing>(TargetID));
  if (hunting) Worker->KillNpc = TargetID;
  if (Command* fishing = Worker->CheckCommandSingle("GoFishing")) fishing->FinishCommand(true);
}
void JobFight::OnLeaveJob(KStateQUnit*) { Worker->FightBody->FightEnd(); }

// Gives the toil that fetches a weapon, or null for whoever has no use for one: a race without
// equipment, one that isn't smart, a zombie, a fighter of the Body kind, or somebody already
// armed.
ToilBase* JobFight::fetchWeapon() {
  if (Worker->get_InZhen()) return nullptr;  // forming up would make him drop it, and that would end his fight
  auto race = Worker->get_Race();
  if (!race || race->HasEquip <= 0 || !Worker->get_IsSmartRace() || Worker->get_IsZombie()) return nullptr;
  if (Worker->get_GongKind() == g_emGongKind::Body || !Worker->Equip || !Worker->Equip->NoWeapon()) return nullptr;
  auto weapon = Worker->get_map()->Things->FindItem(Worker, 10, {}, 0, false, "_LableWeapon");
  return weapon ? childJob("JobEquipItem", give<CommandEquipItem>(Worker, weapon)) : nullptr;
}

// The weapon comes first, so the fight begins armed. The first match decides the child: a race
// with a driver gets it even within a formation, and a Body fighter within a formation gets
// JobZhenFighting, not JobBodyFighting.
JobBase::Toils JobFight::GetToilList() {
  auto toils = Toils::make();
  if (auto weapon = fetchWeapon()) toils.Add(weapon);
  bool boss = Worker->get_Race() && !Worker->get_Race()->FightDriver.empty();
  toils.Add(childJob(boss                                           ? "JobFightDriver"
                     : Worker->get_InZhen()                         ? "JobZhenFighting"
                     : Worker->get_GongKind() == g_emGongKind::Body ? "JobBodyFighting"
                                                                    : "JobFighting"));
  return toils;
}

// --- Ordinary fighters ---

bool JobFighting::OnCheckFaildCondition() { return !Worker->get_IsDeath() && Worker->get_CanDoAction(); }
// Does nothing itself; its end brings on OnToilFinish, where every real choice is made.
JobBase::Toils JobFighting::GetToilList() { return {new ToilIdle(0.001f)}; }
// A fight that ends before this moment, 10 to 100 seconds in, tells no story. OnStepJob sets it to
// 0 afterwards, so there is one story at most.
void JobFighting::OnEnterJob(KStateQUnit*) { NpcStoryT = World::RandomRange(10.f, 100.f); }

void JobFighting::OnStepJob(float, KStateQUnit* unit) {
  auto body = Worker->FightBody;
  ToilBase* toil = GetCurToil();
  if (NpcStoryT > 0 && unit->keeptime >= NpcStoryT) {
    NpcStoryT = 0;
    NpcMgr::Instance->TriggerNpcStory("Fighting", Worker);
  }
  if (!toil) return;
  // While targets are picked automatically, one that isn't an Npc, such as a building, is given up
  // as soon as another is found. A cast under way isn't disturbed by this, and without a
  // replacement the old target stays.
  if ((body->AutoNext || body->MustAutoNext) && toil->Flag != "Cast") {
    Thing* now = body->get_Target();
    if (!now || !now->FightBody || now->FightBody->BodyType != g_emFightBodyType::Npc)
      if (Thing* next = body->FindNextTarget()) body->SetTarget(next);
  }
  // Who follows a foe that has got away from him would do so for ever, awake and hungry.
  auto walk = as<ToilGoto>(toil);
  const bool lost = walk && walk->get_targetThing() && !body->get_Target();
  // Ending the toil as failed leads to OnToilFinish, which then obeys the order or looks for
  // another target. The walk that carries out the order is spared, or it would be stopped on each
  // step.
  if (lost || (toil->Flag != "MoveTo" && Worker->CheckCommandSingle("MoveTo"))) toil->FinishToil(false);
}

// The order of the checks is their rank, and the first that settles the turn ends it. A move order
// goes before everything, and a blocked cell is left before a target is sought. If a check stops
// the turn without adding a toil, as when no target remains, the job runs out.
void JobFighting::OnToilFinish(ToilBase* toil, Toil_) {
  if (obeysOrder() || JobFunc::RPG_FightFollow(this) || leavesBadCell() || !keepsTarget() || !choosesSkill()) return;
  if (!shiftsAfterCast(toil)) cast();
}

// One flier in ten moves 1 to 3 cells after a cast. The skill just chosen stays in WaitCast, so it
// is cast after the move.
bool JobFighting::shiftsAfterCast(ToilBase* toil) {
  if (!toil || toil->Flag != "Cast" || !Worker->IsFlying || !World::RandomRate(0.1f)) return false;
  int key = Worker->get_map()->Terrain->RandomTerrain(Worker->Key, {}, true, 1, 3);
  if (key > 0) AddToil(ToilGoto::GotoGrid(key, Mode_::Immediately)->SetFogFind(false));
  return key > 0;
}

bool JobFighting::obeysOrder() {
  Command* order = Worker->CheckCommandSingle("MoveTo");
  if (!order) return false;
  // The flag tells OnStepJob that this walk is the order itself.
  ToilBase* walk = AddToil(childJob("JobMoveTo", order)->SetFlag("MoveTo"));
  // A formation's core that is called back fights on. Who can't act would begin the walk without end.
  walk->ContinuedJobIfInterrupt = CantInterruptJob && Worker->get_CanDoAction();
  return true;
}

// On a walkable cell the key is 0 and the turn goes on. It also goes on if no better cell is found
// nearby, so he fights from where he is.
bool JobFighting::leavesBadCell() {
  auto map = Worker->get_map();
  int key = map->CheckGridWalkAble(Worker->Key) ? 0 : map->GetWalkableAround(Worker->Key, 10, true);
  if (key) AddToil(ToilGoto::GotoGrid(key, Mode_::Immediately));
  return key;
}

// Whoever was sent to attack doesn't go back to other work without a word.
void JobFighting::tellGivenUp(Thing* target, GivenUp why) const {
  if (Worker->FightBody->AutoNext && Worker->get_IsRealPlayerThing())
    PlayerNews::message(MessageId::AttackGivenUp, Worker, target->GetName(), 0, int(why));
}

// Answers whether there is somebody to fight, replacing a target that has become illegal. The core
// of its formation is the first choice. If the core is illegal too, another target is sought; if
// there is no core, that happens only for those who pick targets automatically.
bool JobFighting::keepsTarget() {
  auto body = Worker->FightBody;
  if (!IsTargetIllegal(body->get_Target())) return true;
  // A target that hides in a formation is struck through its core.
  auto hidden = as<Npc>(body->get_Target());
  Zhen* formation = hidden ? ZhenMgr::Instance->GetZhen(hidden) : nullptr;
  Npc* core = formation ? formation->coreNpc.get() : nullptr;
  Thing* next = core;
  if (!core || IsTargetIllegal(core))
    next = core || body->AutoNext || body->MustAutoNext ? body->FindNextTarget() : nullptr;
  // Tells a foe that is dead or hidden from one that is still about but out of reach. Only the
  // latter is reported as given up, and as a target that is no Npc counts as gone, the message
  // always has somebody to name.
  const bool gone =
      !hidden || !hidden->IsValid || hidden->get_IsDeath() || hidden->HasSpecialFlag(Flag_::FLAG_FIGHTHIDE);
  if (!next && !gone) tellGivenUp(hidden, GivenUp::Flies);
  body->SetTarget(next);
  return next;
}

bool JobFighting::choosesSkill() {
  auto body = Worker->FightBody;
  // A skill chosen earlier is kept through walks and waits, so an approach isn't followed by a
  // different choice.
  if (body->WaitCast) return true;
  if (!body->get_Target()) return false;
  auto next = make<SkillCastData>();
  body->WaitCast = next;
  // The normal attack stands unless something below replaces it, so an early return still leaves a
  // usable skill.
  next->Skill = body->NormalAttack;
  if (!Worker->get_CanDoMagic() || Worker->get_AttackWhenInCastFabao() || NoActiveFabao()) return true;
  auto treasure = FightMgr::Instance->FabaoMgr->GetFaBao(body->get_FabaoID());
  if (!treasure || (treasure->NeedLing && Worker->get_LingV() > 0)) {
    next->Skill = "NormalShield";
    return true;
  }
  int aim = treasure->target() ? treasure->target()->get_FB_Key() : 0;
  // From 50 on he first walks to within 45, which leaves 5 to spare if the target moves. At 60 he
  // walks, at 48 he doesn't. WaitCast is cleared so that the choice is made afresh on arrival, and
  // false tells the caller that a toil has been added.
  if (aim && !GameMain::Instance->TeachMode && distance(World::Instance->Key2Position(aim), Worker->Pos) >= 50) {
    body->WaitCast = nullptr;
    AddToil(ToilGoto::GotoGrid(aim)->SetMinDis(45))->SetFogFind(false);
    return false;
  }
  next->Skill = "NormalFabao";
  return true;
}

void JobFighting::cast() {
  auto body = Worker->FightBody;
  // A refused skill isn't dropped: he waits a tenth of a second, and OnToilFinish tries the same
  // one again.
  if (!body->CheckSkillCast(body->WaitCast)) return void(AddToil(new ToilIdle(0.1f, false, TFMgr::Get("待机"))));
  castOrApproach(true);
}

// A special skill uses its own range, or 50 if it has none. A normal attack takes the weapon's
// range: a skill with 2 and a weapon with 20 give 20. Unarmed, or with an item that has no
// equipment data, the skill's range applies.
float JobFighting::rangeOf(const FightSkillDef& skill) const {
  if (skill.NormalAtk <= 0) return skill.AttackRange > 0 ? skill.AttackRange : 50;
  ItemThing* weapon = Worker->Equip ? Worker->Equip->GetWeapon() : nullptr;
  return weapon && weapon->def->Item->Equip ? weapon->def->Item->Equip->AttackRange : skill.AttackRange;
}

bool JobFighting::castOrApproach(bool mayApproach) {
  auto body = Worker->FightBody;
  float range = rangeOf(*FightMgr::Instance->SkillTemplate->GetDef(body->WaitCast->Skill));
  int key = 0;
  Thing* target = body->GetSkillCastTarget(body->WaitCast, key);
  Vec3 aim = World::Instance->Key2Position(key);
  // Allows half a unit beyond the range, while the approach to a cell aims half a unit short of
  // it: with a range of 10 he casts at 10.5 and walks to 9.5. So he doesn't stop just outside and
  // set off again. Fliers need no line of sight.
  if (distance(aim, Worker->Pos) <= range + 0.5f && (Worker->IsFlying || GameDefine::CanSee(Worker->Key, key))) {
    // His own cell gives no direction to turn to, so then he faces the target, if there is one.
    if (key && key != Worker->Key)
      Worker->Face2Pos(aim, true);
    else if (target)
      Worker->Face2Pos(target->Key, true);
    AddToil((new ToilSkillCast)->SetFlag("Cast"));
    return true;
  }
  if (!mayApproach) return false;
  // Where no way leads to it our people would stand, awake and hungry, until it came back.
  auto map = Worker->get_map();
  if (target && Worker->get_IsPlayerThing() && map->IsInDark(target->Key, true) &&
      map->CheckPath(Worker, target->Key, Mode_::Touch, {.any = true, .seen = false}) <= 0) {
    tellGivenUp(target, GivenUp::NoWay);
    // No toil is added after this, so the fight ends instead of waiting.
    body->SetTarget(nullptr);
    return false;
  }
  // A Thing is followed as it moves, and a skill aimed at the ground goes to a fixed cell. The fog
  // setting comes after AddToil, which would otherwise keep the walk to known land.
  auto approach = target ? ToilGoto::GotoAndSeeThing(target, range) : ToilGoto::GotoAndSee(key, range - 0.5f);
  AddToil(approach->SetMoveLock(true))->SetFogFind(false);
  return false;
}

void JobFighting::OnLeaveJob(KStateQUnit*) {
  // Lands him again, unless he was flying by his own setting.
  if (!Worker->get_CustomFly()) Worker->LeaveFlying();
  Worker->FightBody->FightEnd();
}

// A flier is out of reach for those who neither fly nor hold a bow, except a LingShou. That comes
// before the test for a core, so a core that flies out of reach is illegal, while one that is
// merely hidden may still be struck.
bool JobFighting::IsTargetIllegal(Thing* thing) const {
  if (!thing || thing->get_IsDeath() || !thing->IsValid) return true;
  auto him = as<Npc>(thing);
  if (him && him->IsFlying && !Worker->get_CanFly() && !Worker->get_IsLingShou() &&
      weaponKindOf(*Worker) != g_emWeaponKind::Bow)
    return true;
  if (him && him->HasSpecialFlag(Flag_::Is_ZhenCore)) return false;
  return thing->HasSpecialFlag(Flag_::FLAG_FIGHTHIDE);
}

// A treasure counts if it has Ling left or its wearer has more than 50: with an empty item, 50
// isn't enough and 51 is. One such slot settles it.
bool JobFighting::NoActiveFabao() const {
  if (Worker->IsForbidFabao()) return true;
  for (auto slot : Npc::get_AtkFabaoEquipTypes())
    if (auto item = Worker->GetEquip(slot); item && (item->get_LingV() > 0 || Worker->get_LingV() > 50)) return false;
  return true;
}

// --- Bosses ---

void JobFightDriver::OnEnterJob(KStateQUnit*) {
  // The fight is begun before the driver is added, and OnLeaveJob removes the step again so that
  // it can't outlast the job.
  Worker->FightBody->FightBegin();
  Worker->AddStep(new NpcFightDriver, {Worker->get_Race()->FightDriver});
}

// Both openings are flagged "idle", the skill as well as the wait, because CanDoSkill and
// OnToilBegin go by that flag.
JobBase::Toils JobFightDriver::GetToilList() {
  auto driver = FightDriverMgr::Instance->GetDef(Worker->get_Race()->FightDriver);
  if (driver && !driver->EnterSkill.empty() && !Worker->HasSpecialFlag(Flag_::FLAG_NOENTERSKILL))
    return {(new ToilSkillAction(driver->EnterSkill))->SetFlag("idle")};
  return {(new ToilIdle(2, false, TFMgr::Get("待机")))->SetFlag("idle")};
}

// A boss is free when it idles and nothing is queued behind that. With an idle toil followed by a
// skill toil it isn't, as the idle one is no longer the last.
bool JobFightDriver::CanDoSkill() const {
  ToilBase* toil = GetCurToil();
  return toil && toil->Flag == "idle" && toil == m_lisToils.last();
}

void JobFightDriver::OnToilBegin(ToilBase* toil) {
  if (!toil || toil->Flag != "idle" || !Worker->FightBody->get_Target() || !World::RandomRate(0.3f)) return;
  float size = float(GridMgr::Inst->Size);
  // On a map of size 100 each coordinate falls between 33 and 66, so the boss turns towards the
  // middle of the map.
  int x = int(size / World::RandomRange(1.5f, 3.f)), y = int(size / World::RandomRange(1.5f, 3.f));
  Worker->Face2Pos(GridMgr::Inst->P2Key(x, y));
}

void JobFightDriver::OnToilFinish(ToilBase* toil, Toil_) {
  if (toil->Flag == "die") return die();
  // Adds another wait whenever the list would run out, which keeps the job alive between the
  // driver's skills. Once the job has stopped running nothing is added.
  if (toil == m_lisToils.last() && State == Toil_::Runing)
    AddToil((new ToilIdle(2, false, TFMgr::Get("待机")))->SetFlag("idle"));
}

void JobFightDriver::die() {
  if (Worker->RaceDefName != "Boss_Feng") countGreatBeast(Worker->RaceDefName, Worker->Key);  // its script decides
  if (auto body = Worker->get_BodyData()) body->Kill({}, {.must = true});
  FinishJob();
}

void JobFightDriver::OnLeaveJob(KStateQUnit*) {
  Worker->FightBody->FightEnd();
  Worker->RemoveStep<NpcFightDriver>();
}

// --- Hunting ---

void JobHunting::OnEnterJob(KStateQUnit*) {
  // A warning from an earlier hunt is withdrawn as soon as the hunter comes armed.
  if (Worker->Equip && Worker->Equip->NoWeapon())
    PlayerNews::message(MessageId::NoHuntingWeapon, Worker);
  else
    PlayerNews::endMessage(MessageId::NoHuntingWeapon, Worker);
}
bool JobHunting::OnCheckFaildCondition() {
  auto order = as<CommandHunting>(CMD);
  return !order || !order->waitsForMod();
}
JobBase::Toils JobHunting::GetToilList() {
  // The whole fight is one toil. The true makes JobFight set KillNpc to the prey.
  return {childJob("JobFight", nullptr, {owner()->ID, true})->SetFlag("Fight")};
}

void JobHunting::OnToilFinish(ToilBase* toil, Toil_ how) {
  auto prey = ownerAs<Npc>();
  // Goes on only if the fight succeeded and the prey can't fight any more. Otherwise nothing is
  // added and the order remains, so the hunt can be taken up again.
  if (toil->Flag != "Fight" || how != Toil_::Succeeded || !prey || prey->FightBody->FB_IsVaild(nullptr, true)) return;
  // Cleared before the order is finished, since the walk, the kill and the slaughter still have to
  // follow without it.
  NeedCMD = false;
  CMD->FinishCommand();
  AddToil(ToilGoto::GotoThing(prey, Mode_::Touch, 0, false, TFMgr::Get("前往")))->SetFogFind(false);
  // Prey that was only beaten down is killed first; if the fight killed it, he goes straight to
  // the slaughter.
  if (!prey->get_IsDeath()) AddToil(new ToilDo("_Kill", 2, TFMgr::Get("击杀"), "kszdpugong4"));
  AddToil(new ToilSlaughter(prey));
}

// The answer says whether the act belongs to this job, not whether it worked. A kill that was
// broken off, or prey that has gone, is therefore still true.
bool JobHunting::onAct(const Str& act, ToilDo*, bool did) {
  if (act != "_Kill") return false;
  auto prey = ownerAs<Npc>();
  if (!did || !prey) return true;
  NpcMgr::Instance->TriggerNpcStory("Hunting", Worker, prey, prey->GetName());
  prey->get_BodyData()->Kill(formatText(TFMgr::Get("被{0}屠宰"), Worker->GetName()));
  return true;
}

// Keeps the ID and looks the victim up whenever it is needed, as he may be gone by then.
void JobKill::given(Npc* victim) { Npcid = idOf(victim); }
JobBase::Toils JobKill::GetToilList() {
  auto him = thingOf<Npc>(Npcid);
  GException::G_Assert(him, "nobody to kill");
  Toils toils{ToilGoto::GotoThing(him, Mode_::Touch, 0, false, TFMgr::Get("前往"))};
  // For a corpse the walk is the whole job.
  if (!him->IsCorpse) toils.Add(new ToilDo("_Kill", 1.1f, TFMgr::Get("击杀"), "kszdpugong4"));
  return toils;
}
bool JobKill::onAct(const Str& act, ToilDo*, bool did) {
  if (act != "_Kill") return false;
  auto him = thingOf<Npc>(Npcid);
  if (!did || !him) return true;
  // Who struck last and why he died are set before Kill, which is given no cause here.
  him->FightBody->LastHit = Worker->ID;
  him->DieCause = formatText(TFMgr::Get("被{0}击杀"), Worker->GetName());
  him->get_BodyData()->Kill();
  return true;
}
void JobKill::OnLeaveJob(KStateQUnit*) {
  // The order is finished only if the job was carried through; after an interruption it stays.
  if (Did && CMD) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/fight_jobs.inc"
