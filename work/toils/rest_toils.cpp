/*
 * Runs sleep as a toil: entering it settles where the sleeper lies and in whose company, stepping
 * refills the Rest need, and leaving it hands out the last moods and the sleep's length and
 * quality. Ordinary sleep ends when Rest is full or the school's timetable calls, while sleep for
 * treatment goes on until the wounds are better. Cold, heat, a lost bed, a nightmare or a
 * disturbance event set isDisturbed, which costs the sleeper the good mood of a full night. The
 * event handler is registered on entering or after loading and removed on leaving.
 */
#include "work/toils/rest_toils.h"

#include "assets/tf_mgr.h"
#include "core/text/name_hash.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "practice/enums/body_part_kind.h"
#include "story/modifiers/modifier_base.h"
#include "story/mutations/mutation_mgr.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/enums/sleep_place.h"
#include "work/enums/sleep_quality.h"
#include "work/enums/time_planning.h"
#include "work/jobs/job_base.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Need = g_emNeedType;

ToilTakeRest* ToilTakeRest::SetDesc(const Str& d) {
  desc = d;
  return this;
}
Str ToilTakeRest::GetDesc() { return desc.empty() ? TFMgr::Get("睡觉") : desc; }

// Each call rolls afresh for a smart race, so two calls can give different names: about 60 in 100
// get the first.
Str ToilTakeRest::get_ToilAnimation() const {
  if (!npc || !npc->get_IsSmartRace()) return "Sleep";
  return World::RandomRate(0.6f) ? "sleep001" : "sleep002";
}

// The event carries the one disturbed, and every sleeper that listens hears it, so others are
// filtered out here.
void ToilTakeRest::OnDisturbed(Thing* who, const List<Value>&) {
  if (who == npc && npc->HealthState == g_emNpcHealthState::Normal) disturbedBy("Sleep3");
}

void ToilTakeRest::disturbedBy(const Str& mood) {
  isDisturbed = true;
  npc->AddMood(mood);
}

// The company is the first owner of the bed who isn't the sleeper. An answer other than 0, 2 or 3
// adds no mood, and 0 also marks the sleep as disturbed.
void ToilTakeRest::chooseCompany() {
  Npc* other = nullptr;
  for (auto& owner : target->Owners)
    if (owner != npc && !other) other = owner;
  Str name = other ? other->GetName() : Str();
  switch (GameDefine::CanShareThisBed(target, npc)) {
    case 0:
      isDisturbed = true;
      npc->AddMood("SleepWithWhat");
      break;
    case 2: npc->AddMood("SleepWithSpouse", name); break;
    case 3: npc->AddMood("SleepWithLover", name); break;
  }
}

void ToilTakeRest::OnEnterToil(KStateQUnit*) {
  Job->NeedCMD = false;
  npc->IsSleeping = true;
  dreamtime = World::RandomRange(30.f, 100.f);
  if (treat) npc->AddSpecialFlag(g_emNpcSpecailFlag::FLAG_TREATSLEEP);
  beginTime = World::Instance->TolSecondD;
  auto bed = npc->InBuilding.get();
  if (!target && bed && bed->def->Building->IsBed > 0) target = bed;
  sleepPlace = target ? g_emSleepPlace::Bed : g_emSleepPlace::Ground;
  if (target) chooseCompany();
  EventMgr::Instance->RegisterEvent(g_emEvent::NpcSleepBeDisturbed, method(this, &ToilTakeRest::OnDisturbed));
}

// Besides answering, this updates the job's lock on each step. A patient in Normal state with
// health 0.65 goes on healing but can be interrupted; in another state it can't be, whatever its
// health.
bool ToilTakeRest::healing() {
  if (!treat) return false;
  Job->CantInterruptJob = npc->HealthState != g_emNpcHealthState::Normal;
  return Job->CantInterruptJob || npc->get_HealthValue() < 0.70000005f;
}

// People sleep badly, and worse, in rooms of ill fortune.
void ToilTakeRest::hauntedRoom() {
  auto room = npc->AtRoom.get();
  if (!room || !World::Instance->IsNight()) return;
  static const float harm[] = {0, 0, 0, 0, 0.0001f, 0.0002f, 0.0005f};
  // The room's value is the index into harm, so it must stay within 0 to 6. The first four entries
  // mean no harm; 4 gives one chance in 10000 at each check.
  if (float chance = harm[int(room->get_FengShui())]; chance == 0 || !World::RandomRate(chance)) return;
  auto body = npc->PropertyMgr->BodyData.get();
  const NpcBodyData::Blow unlucky{.from = TFMgr::Get("凶宅")};
  npc->get_IsDisciple() ? body->RandomDamage(1, "LingSpillsInjury", g_emBodyPartKind::Meridian, unlucky)
                        : body->AddDamage("Heart", "Palpitation", 1, unlucky);
}

// Returns true just for a nightmare that must end the sleep. Both rolls can succeed: the good
// dream clears isDisturbed first, then the nightmare sets it again. One who is healing gets the
// bad mood but sleeps on.
bool ToilTakeRest::rollDream(bool healing) {
  dream = true;
  auto school = SchoolMgr::Instance;
  auto luck = school->Created ? GameDefine::SchoolFengShuiEffect.get(school->get_FengShui()) : List<float>();
  // The school's list counts only if it has at least six entries; otherwise the sleeper's own
  // chances stand alone.
  float nice = luck.Count() > 5 ? luck[5] : 0, bad = luck.Count() > 5 ? luck[4] : 0;
  if (World::RandomRate(npc->GetProperty("NiceDreamHappenPercent") + nice)) {
    npc->AddMood("Sleep8");
    isDisturbed = false;
  }
  if (!World::RandomRate(npc->GetProperty("NightmareHappenPercent") + bad)) return false;
  disturbedBy("Sleep2");
  if (!healing) npc->AddModifier("SysDreamCantSleep");
  return !healing;
}

// At a Rest of 30 or less the timetable is ignored, so the exhausted sleep on through working
// hours.
bool ToilTakeRest::calledUp(float rest) const {
  if (!npc->get_IsPlayerThing() || !npc->get_IsSmartRace() || rest <= 30) return false;
  auto plan = SchoolMgr::Instance->GetTimePlanning();
  return plan != g_emTimePlanning::None && plan != g_emTimePlanning::Sleep;
}

void ToilTakeRest::OnStepToil(float dt, KStateQUnit* unit) {
  bool heals = healing();
  float most = npc->Needs->GetNeed(Need::Rest) ? npc->Needs->GetNeed(Need::Rest)->get_MaxValue() : 100;
  if (!heals) SetProgress(npc->Needs->GetNeedValue(Need::Rest) / most);
  if (target && !target->IsValid) {
    // The pointer is dropped before ending, so later tests of target find no bed instead of an
    // invalid one.
    disturbedBy("Sleep3");
    target = nullptr;
    return end(unit, false);
  }
  damagecheck += dt;
  // The checks run after more than one second has built up, and the mutation check gets the exact
  // time gathered, so the frame rate hardly matters.
  if (damagecheck > 1) {
    MutationMgr::Instance->TryCheckMutationSleepSpecial(npc, damagecheck, sleepPlace, g_emSleepQuality::Good);
    damagecheck = 0;
    hauntedRoom();
  }
  float comfort = target && target->RestEffectiveness > 0 ? target->RestEffectiveness : 0.7f;
  float warmth = npc->get_map()->GetTemperature(npc->Key);
  static const Str TooCold = "Sleep4", TooHot = "Sleep5";
  // Cold has ten degrees of grace and heat has none: with a comfortable range of 15 to 25, sleep
  // is disturbed below 5 or above 25.
  if (warmth < npc->GetPropertySecond(u"ComfyTMin"_hash) - 10) disturbedBy(TooCold);
  if (warmth > npc->GetPropertySecond(u"ComfyTMax"_hash)) disturbedBy(TooHot);
  // On the ground with a recovery constant of 1, this gives 0.7 * 0.417 = 0.2919 per second, so
  // going from 30 to 100 takes about 240 seconds.
  npc->Needs->AddNeedValue(Need::Rest, comfort * 0.417f * dt * npc->GetPropertySecond(u"FatigueRecoveryConstant"_hash));
  float rest = npc->Needs->GetNeedValue(Need::Rest);
  if (!heals && rest >= most) {
    if (!isDisturbed) npc->AddMood("Sleep1");
    return end(unit, true);
  }
  // rollDream sets dream at once, and the flag is saved, so a sleep has one roll even across a
  // load.
  if (!dream && unit->keeptime >= dreamtime && rollDream(heals)) return end(unit, false);
  if (!heals && calledUp(rest)) end(unit, true);
}

void ToilTakeRest::OnLeaveToil(KStateQUnit*) {
  npc->RemoveSpecialFlag(g_emNpcSpecailFlag::FLAG_TREATSLEEP);
  npc->IsSleeping = false;
  npc->JumpOutFromBuilding(false);
  EventMgr::Instance->RemoveEvent(g_emEvent::NpcSleepBeDisturbed, method(this, &ToilTakeRest::OnDisturbed));
  if (!target) {
    npc->AddMood("Sleep6");
    if (!npc->AtRoom) npc->AddMood("Sleep7");
  }
  if (!m_bDid) {
    npc->AddMood("Sleep3");
    npc->AddModifier("SysDreamCantSleep");
  }
  if (beginTime > 0 && MutationMgr::Instance)
    MutationMgr::Instance->TryCheckMutationSleep(npc, float(World::Instance->TolSecondD - beginTime), sleepPlace,
                                                 m_bDid ? g_emSleepQuality::Good : g_emSleepQuality::Disturbed);
}

void ToilTakeRest::OnAfterLoad(SL_Toil* data) {
  ToilOn::OnAfterLoad(data);
  // sleepPlace isn't saved and is worked out again from the bed. A running toil isn't entered a
  // second time, so its event handler must be registered here.
  sleepPlace = target && target->IsValid ? g_emSleepPlace::Bed : g_emSleepPlace::Ground;
  if (State == g_emJobToilState::Runing && beginTime <= 0) beginTime = World::Instance->TolSecondD;
  if (State == g_emJobToilState::Runing)
    EventMgr::Instance->RegisterEvent(g_emEvent::NpcSleepBeDisturbed, method(this, &ToilTakeRest::OnDisturbed));
}

}  // namespace Tolvaran

#include "work/toils/rest_toils.inc"
