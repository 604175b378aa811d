/*
 * These jobs fill a spirit beast's free time with strolls, toys, company, following and playful
 * bites. A job's targets are kept as ids and looked up anew whenever they are needed, because they
 * may vanish in between. Some jobs plan all steps at the start; strolling and cheering up add
 * further steps from OnToilFinish. Lasting results, such as moods, wounds and lost health, wait
 * for OnLeaveJob and the Did mark.
 */
#include "work/jobs/beast_play_jobs.h"

#include "core/text/format.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "npc/npc_body_data.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "story/messages/message_ids.h"
#include "things/enums/damage_source.h"
#include "things/player_news.h"
#include "work/jobs/beast_job_tools.h"
#include "work/jobs/job_func.h"
#include "work/jobs/new_job.h"

namespace Tolvaran {

using namespace BeastJobs;

void JobLsFun::given(const Str& type) {
  lsFunType = type;
  idleRate = 0.5f;
}
JobBase::Toils JobLsFun::GetToilList() {
  LsFunTypeInfo* fun = LingShouMgr::Instance->GetFunTypeInfo(lsFunType);
  // An unknown type can't be planned at all, so it throws; stroll merely goes without a
  // description.
  if (!fun) throw std::runtime_error(formatText("no fun {0}", lsFunType));
  duration = fun->Duration;
  // A fun of another kind is one pose for the whole duration. It lacks the RM_10 flag, so nothing
  // is added after it.
  return {fun->JobType == "RandomMove" ? stroll() : pose(duration, fun->Ani, fun->Desc)};
}
// A pause becomes likelier with every walk.
ToilBase* JobLsFun::stroll() {
  LsFunTypeInfo* fun = LingShouMgr::Instance->GetFunTypeInfo(lsFunType);
  Str desc = fun ? fun->Desc : Str();
  bool pause = World::RandomRate(idleRate);
  // Three walks in a row raise the rate from 0.5 to 0.7, 0.9 and 1.1, so the fourth step is surely
  // a pause. A pause sets it back to 0.5.
  idleRate = pause ? 0.5f : idleRate + 0.2f;
  return (pause ? pose(0.5f, {}, desc) : JobFunc::GetRandomMoveNearToil(Worker, desc))->SetFlag("RM_10");
}
void JobLsFun::OnStepJob(float dt, KStateQUnit*) { duration -= dt; }
void JobLsFun::OnToilFinish(ToilBase* toil, g_emJobToilState how) {
  // The time is checked only between steps: a walk under way is finished even when the duration
  // has run out.
  if (succeeded(toil, how, "RM_10") && duration > 0) AddToil(stroll());
}

JobBase::Toils JobPlayWithSth::GetToilList() {
  using Type = g_emThingType;
  Thing* toy = thingOf<Thing>(thingid);
  Type type = toy ? toy->ThingType : Type();
  // For an Npc the way isn't checked first, as it is for the other kinds.
  if (type == Type::Npc) return {goNear(toy), pose(3, "PlayNpc")};
  if ((type == Type::Plant || type == Type::Building) && canTouch(Worker, toy))
    return {new ToilLockThing(toy, 1), ToilGoto::GotoThing(toy), new ToilLockThing(toy, 1, true), pose(3, "PlayBuild")};
  if (type == Type::Item && Worker->get_map()->CheckPath(Worker.get(), toy->Key, g_emPathEndMode::Touch) > 0)
    return {new ToilLockThing(toy, 1), ToilGoto::GotoThing(toy)->SetFlag("FaceTo"), pose(3, "PlayItem"),
            new ToilLockThing(toy, 1, true)};
  // Whatever can't be reached or fits no case above leaves the beast to play alone.
  return {new ToilDoJob(newJob<JobPlayWithSelf>())};
}
void JobPlayWithSth::OnToilFinish(ToilBase* toil, g_emJobToilState) {
  // Only the walk to an item carries this flag, so the beast turns to the item before it plays
  // with it.
  if (Thing* toy = thingOf<Thing>(thingid); toy && toil->Flag == "FaceTo") Worker->Face2Pos(toy->get_ViewPos(), true);
}

JobBase::Toils JobPlayWithSelf::GetToilList() { return {pose(3, "Lay")}; }

JobBase::Toils JobLsHelpPlay::GetToilList() {
  Thing* mate = thingOf<Thing>(thingid);
  GException::G_Assert(mate, "nobody to play with");
  return {ToilGoto::GotoAndSeeThing(mate, 0)->SetFlag("Arrive")};
}
void JobLsHelpPlay::OnToilFinish(ToilBase* toil, g_emJobToilState how) {
  // The play is added only on arrival, when the mate's state can be judged as it is now.
  if (!succeeded(toil, how, "Arrive")) return;
  Str desc = TFMgr::Get("玩耍");
  if (Npc* mate = thingOf<Npc>(thingid);
      mate && mate->get_CanDoAction() && !mate->HasSpecialFlag(g_emNpcSpecailFlag::BrokenNeck))
    AddToil(new ToilFaceIdle(thingid, Worker->ID, 30, desc, false, "dazuo", {}, true));
  AddToil(pose(30, "kaixin01", desc)->SetFlag("HelpPlay"));
}
void JobLsHelpPlay::OnLeaveJob(KStateQUnit*) {
  // The mood is a reward for the finished play; breaking off gives none.
  if (Npc* mate = thingOf<Npc>(thingid); mate && Did) mate->AddMood("LsHelpPlayHappy");
}

void JobLsGotoThing::given(GivenThing thing, float distance) {
  thingid = thing.id;
  mindis = distance;
}
JobBase::Toils JobLsGotoThing::GetToilList() {
  Thing* thing = thingOf<Thing>(thingid);
  // A thing that is gone or out of reach, or a fight, turns the job into a second of idling
  // instead of an error.
  if (!thing || GameWatch::Instance()->Mode == g_emGameMode::Fight || !canTouch(Worker, thing))
    return {new ToilIdle(1)};
  // Without a distance of its own the job uses the default of goNear, 0.7.
  return {mindis > 0 ? goNear(thing, mindis) : goNear(thing)};
}

void JobLsFollow::given(float seconds) {
  Follow = nullptr;
  // At least one second, so a missing or negative time doesn't end the job at its first check.
  keept = std::max(seconds, 1.f);
}
void JobLsFollow::OnStepJob(float dt, KStateQUnit*) { keept -= dt; }
// Adds the time limit to the condition of JobFollow; both must hold.
bool JobLsFollow::OnCheckFaildCondition() { return JobFollow::OnCheckFaildCondition() && keept >= 0; }
void JobLsFollow::OnLeaveJob(KStateQUnit*) { Worker->ClearFollow(/*keepSelfJob=*/true); }

void JobAtk4Fun::given(GivenThing victim, const Str& blow, float damage) {
  ThingId = victim.id;
  ani = blow;
  dmg = damage;
}
JobBase::Toils JobAtk4Fun::GetToilList() {
  Thing* victim = thingOf<Thing>(ThingId);
  if (!victim) return {new ToilIdle(0.1f)};
  return {goNear(victim)->SetMoveLock(true), pose(1, ani, TFMgr::Get("攻击"))};
}

static Str biteOf(const Str& race) {
  // The {0} stays in the text until OnLeaveJob puts in the beast's name.
  if (race == "LsDog" || race == "LsFox") return TFMgr::Get("{0}的撕咬");
  return race == "LsDragon"    ? TFMgr::Get("{0}的利爪")
         : race == "LsPhoenix" ? TFMgr::Get("{0}的炎喙")
                               : TFMgr::Get("{0}的攻击");
}

void JobAtk4Fun::OnLeaveJob(KStateQUnit*) {
  // Looked up again, since the victim may have gone during the blow. A broken-off job harms
  // nobody.
  Thing* victim = Did ? thingOf<Thing>(ThingId) : nullptr;
  if (auto npc = as<Npc>(victim)) {
    // For an Npc, dmg only chooses the kind of bite: 10 is gentle and pleases, 11 hurts. The
    // number itself isn't passed on to the wound.
    const bool gentle = dmg < 11;
    npc->AddMood(gentle ? "BiteHappy" : "BiteSad");
    // A body without a part named LeftArm is bitten in LeftHumerus.
    const char* arm = npc->get_BodyData()->GetPart("LeftArm") ? "LeftArm" : "LeftHumerus";
    npc->get_BodyData()->AddDamage(arm, gentle ? "LsBiteLighty" : "LsBite", 1,
                                   {.mood = false, .from = formatText(biteOf(Worker->RaceDefName), Worker->GetName())});
  } else if (victim) {
    if (victim->ThingType == g_emThingType::Building) PlayerNews::message(MessageId::BeastDidDamage, victim);
    // Here dmg counts in full, as health taken from the thing.
    victim->AddHealth(-dmg, g_emDamageSource::Work);
  }
}

}  // namespace Tolvaran

#include "work/jobs/beast_play_jobs.inc"
