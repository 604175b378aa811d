/*
 * Keeps the moods of one NPC and turns them into a single value that its real mood slowly follows.
 * AddMood and RemoveMood keep the group lists, the map by id and the running sums in step, with
 * apply and unApply as exact counterparts. Step may add a random mood, then ages the moods, moves
 * RealMoodValue towards its target and decides about a strike. Ageing is put off for some steps,
 * so code that reads or resets KeepTime calls catchUp first, and code that changes the set of
 * moods calls forgetAging.
 */
#include "npc/mind/npc_mood_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/name_hash.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/game_time.h"
#include "game/kinds_of_game.h"
#include "game/stepping.h"
#include "game/world.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"
#include "save/records/sl_npc_mood_data.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/messages/msg_show_mgr.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

static constexpr float TOO_MUCH = -10;  // of one mood

Npc* NpcMoodMgr::me() const { return Mgr->me; }
void NpcMoodMgr::changed() { me()->raise(g_emEvent::ModifierMood); }

static float moodOf(float feelings, float base, float factor) {
  // The driver's BaseMood scales the base alone, not the feelings: base 20, BaseMood 0.1, feelings
  // 10 and factor 1.5 give 22 + 15 = 37.
  float byFate = GameEventMgr::Instance ? GameEventMgr::Instance->GetCurDriver()->BaseMood : 0;
  return base * (1 + byFate) + feelings * factor;
}

// Computed at each call: a value kept for the step would depend on who reads it first, and windows read it too.
float NpcMoodMgr::get_CurMoodValue() {
  const float base = me()->GetPropertySecond(u"BaseEmotionAddV"_hash);
  return moodOf(m_fMoodValue, base, me()->GetPropertySecond(u"EmotionAmplificationFactor"_hash));
}

float NpcMoodMgr::get_MoodComplexity() const {
  return m_fMoodComplexity * me()->GetPropertySecond(u"EmotionAmplificationFactor"_hash);
}

// --- Coming and going ---

// A trait may make another mood of it, and a trait a third of that. Those of mods may go in a circle.
static Str branched(const List<Ref<NpcFeatureDef>>& traits, Str name) {
  // Bounds the chain of renamings, so that a circle ends after 16 turns with whichever name it has
  // reached.
  constexpr int Most = 16;
  for (int turn = 0; turn < Most; ++turn) {
    const NpcFeatureMoodBranch* first = nullptr;
    for (auto& trait : traits)
      for (auto& branch : trait->MoodBranch)
        if (!first && branch->Old == name) first = branch.get();
    if (!first) break;
    name = first->New;
  }
  return name;
}

// A mood without a group is filed under its own name, so it stacks only with its own kind.
static Str groupOf(NpcMoodDef* def) { return def->Group.empty() ? def->Name : def->Group; }

NpcMood* NpcMoodMgr::AddMood(const Str& name, const Str& ex) {
  bool body = me()->get_GongKind() == g_emGongKind::Body;
  // GodCount shuts out moods only for those who do not practise the body; the flag shuts them out
  // for everybody.
  if ((!body && Mgr->Practice && Mgr->Practice->GodCount > 0) || me()->HasSpecialFlag(Flag::FLAG_NOMOODADD))
    return nullptr;
  NpcMoodDef* def = NpcMgr::Instance->GetMoodDef(branched(Mgr->FeatureList, name));
  if (!def) return nullptr;
  for (auto& trait : Mgr->FeatureList) {
    if (def->MutexFeatures.Contains(trait->Name)) return nullptr;
  }

  const bool grouped = !def->Group.empty();
  const Str key = groupOf(def);
  auto& ofKind = MoodList[key];
  if (!ofKind) ofKind = List<Ref<NpcMood>>::make();
  List<Ref<NpcMood>> moods = ofKind;  // what ends or begins here may bring other moods
  // A group holds moods of one def at a time, so a different one clears the group first. The
  // removals show in moods as well, since it refers to the same list as MoodList.
  if (grouped && !moods.empty() && moods[0]->def != def) RemoveMoodByGroup(key);
  if (moods.Count() >= def->MaxStack && !moods.empty()) {
    // A full stack gets no new mood; its first one starts its time again. The waiting steps have
    // to be added before the reset, or catchUp would later put them on top of the zero. An
    // ungrouped mood is renewed too, but the caller gets null.
    catchUp();
    moods[0]->KeepTime = 0;
    return grouped ? moods[0].get() : nullptr;
  }

  auto mood = make<NpcMood>();
  mood->Group = key;
  mood->def = def;
  mood->ExDesc = ex;
  mood->ID = MID++;
  if (def->Deepen > 0) mood->LastDeepen = World::Instance->get_TolSecond();
  // The mood has to be in its list before apply, which takes its place in the stack from the
  // count.
  moods.Add(mood);
  m_mapId2Mood[mood->ID] = mood;
  // The new mood is not in aging_ yet, so the steps that waited before it came are not added to
  // its time.
  forgetAging();
  if (body && Mgr->Practice->BodyPracticeData) Mgr->Practice->BodyPracticeData->AddMood(def, ex, true);
  apply(def, key);
  changed();
  return mood;
}

void NpcMoodMgr::count(NpcMoodDef* def, float x) {
  m_fMoodValue += x;
  if (x < 0) MoodValueTol[def->Name] += x;
  CheckMeetMoodDemand();
}

void NpcMoodMgr::apply(NpcMoodDef* def, const Str& group) {
  // Each further mood of a stack weighs less: with Value 10 and StackRatio 0.5 the first adds 10,
  // the second 5, the third 2.5.
  float x = float(def->Value) * std::pow(def->StackRatio, float(MoodList.get(group).Count() - 1));
  m_fMoodComplexity += std::abs(x);
  count(def, x);
}

// Adds the full Value again, without StackRatio. It does not raise the mood event itself; age does
// that once after its loop.
void NpcMoodMgr::deepen(NpcMood* mood) {
  mood->LastDeepen = World::Instance->get_TolSecond();
  ++mood->Stack;
  if (me()->get_IsPlayerThing())
    MessageMgr::Instance->AddMessage(MessageId::FeelingDeepens, {Ref<Thing>(me())}, mood->def->DisplayName);
  m_fMoodComplexity += float(std::abs(mood->def->Value));
  count(mood->def, float(mood->def->Value));
}

void NpcMoodMgr::unApply(NpcMood* mood) {
  NpcMoodDef* def = mood->def;
  if (!def) return;  // a script has made it
  // The mood must already be out of its list, so that the count equals the exponent apply used for
  // the last one. Of three moods with Value 10 and StackRatio 0.5, two remain and 2.5 is taken
  // off, whichever of them left. A deepened mood with Stack 3 and Value -4 counts as -12.
  float x = float(def->Value) * (mood->Stack < 2 ? std::pow(def->StackRatio, float(MoodList.get(mood->Group).Count()))
                                                 : float(mood->Stack));
  m_fMoodValue -= x;
  m_fMoodComplexity -= std::abs(x);
  if (float* weight = x < 0 ? MoodValueTol.find(def->Name) : nullptr) *weight -= x;
  CheckMeetMoodDemand();
}

void NpcMoodMgr::RemoveMood(NpcMood* gone) {
  // Holds the mood while the list and the map let go of it, as theirs may be the last references.
  // IsVaild makes a second removal do nothing.
  Ref<NpcMood> mood = gone;
  if (!mood || !mood->IsVaild) return;
  forgetAging();
  const bool grouped = MoodList.get(mood->Group).Remove(mood), listed = m_mapId2Mood.Remove(mood->ID);
  if (!grouped || !listed) KLog::Err("mood {0} {1} is not where it belongs", mood->Group, mood->ID);
  mood->IsVaild = false;
  unApply(mood);
  changed();
}

void NpcMoodMgr::RemoveMoodByGroup(const Str& group) {
  // Goes through a copy, because RemoveMood takes entries out of the list itself.
  for (auto& mood : MoodList.get(group).copy()) RemoveMood(mood);
}

void NpcMoodMgr::RemoveTimeMood() {
  for (auto& mood : m_mapId2Mood.Values()) {
    if (mood->def->Duration > 0) RemoveMood(mood);
  }
}

void NpcMoodMgr::Reborn() {
  for (auto& mood : m_mapId2Mood.Values()) RemoveMood(mood);
}

void NpcMoodMgr::RemoveAllMood() {
  Reborn();
  RealMoodValue = 60;
  // The sum without moods is 20, the same start countAnew uses. It is set after Reborn, whose
  // removals still subtract from it.
  m_fMoodValue = 20;
}

bool NpcMoodMgr::UpdateMood(int id) {
  NpcMood* mood = m_mapId2Mood.get(id);
  catchUp();
  if (mood) mood->KeepTime = 0;
  return mood;
}

NpcMoodDef* NpcMoodMgr::GetRandomMood(int t) {
  auto moods = m_mapId2Mood.Values();
  int n = moods.Count();
  if (!n) return nullptr;
  // Starts at a random place and goes round once, so a fitting mood is found if there is one: with
  // 4 moods and start 2 the order is 2, 3, 0, 1. A mood of Value 0 fits only t == 0.
  int start = World::RandomRange(1, n + 1) - 1;
  for (int i = 0; i < n; ++i) {
    NpcMoodDef* def = moods[(start + i) % n]->def;
    if (t == 0 || (t == 1 && def->Value > 0) || (t == 2 && def->Value < 0)) return def;
  }
  return nullptr;
}

void NpcMoodMgr::CheckMeetMoodDemand() {
  MeetMoodDemand = true;
  // A single mood name whose total is -10 or lower fails the demand; without bad moods it is met.
  for (auto& [name, value] : MoodValueTol) MeetMoodDemand &= value > TOO_MUCH;
}

void NpcMoodMgr::UpdateMoodComplexity() {
  for (auto& [group, moods] : MoodList) {
    float ratio = 1;
    for (auto& mood : moods) {
      // Adds to the sum without clearing it, so it is meant for a manager whose complexity has not
      // been counted yet. Two moods of -10 with ratio 0.5 add 10 + 5.
      m_fMoodComplexity += std::abs(float(std::max(mood->Stack, 1) * mood->def->Value) * ratio);
      ratio *= mood->def->StackRatio;
    }
  }
}

void NpcMoodMgr::BeOverride(NpcMoodMgr* from) {
  // The other manager's waiting steps must reach its moods before they are taken over. This one
  // settles its own steps on its old moods and will list the new ones afresh.
  from->catchUp();
  forgetAging();
  MID = from->MID;
  RealMoodValue = from->RealMoodValue;
  m_fMoodValue = from->m_fMoodValue;
  m_fMoodComplexity = from->m_fMoodComplexity;
  randomtime = from->randomtime;
  RuningMoodCount = from->RuningMoodCount;
  MoodList = from->MoodList;
  m_mapId2Mood = from->m_mapId2Mood;
  MoodValueTol = from->MoodValueTol;
}

// --- As time goes by ---

void NpcMoodMgr::moveTimes(float seconds) {
  forgetAging();
  // Shifts the moments of deepening along with the clock, so the time since the last one stays the
  // same. forgetAging is needed because nextDeepening_ was worked out from the old moments.
  for (auto& [id, mood] : m_mapId2Mood) mood->LastDeepen += seconds;
}

void NpcMoodMgr::Step(float dt) {
  if (inLesson()) return;
  randomtime += dt;
  // The time goes on growing while the NPC is not in normal health, so an overdue random mood
  // comes at the first step after recovery.
  if (randomtime >= GameDefine::MOOD_RANDOM_INTERVAL && me()->HealthState == g_emNpcHealthState::Normal) {
    randomtime = 0;
    if (NpcMoodDef* mood = NpcMgr::Instance->GetRandomMood()) AddMood(mood->Name);
  }
  age(dt);
  float before = RealMoodValue;
  follow(dt);
  considerStrike(before);
}

// Most feelings have long to go. For a while their time is only counted, and catchUp gives it to them.
void NpcMoodMgr::age(float dt) {
  float now = World::Instance->get_TolSecond();
  // A step may wait only if it is as long as those already waiting, since catchUp adds them all
  // with one length.
  if (agingKnown_ && dt == waitedStep_ && waited_ < mayWait_ && now < nextDeepening_) {
    ++waited_;
    return;
  }
  catchUp();
  RuningMoodCount = 0;
  std::vector<Ref<NpcMood>> over;
  bool deeper = false;
  if (!std::exchange(agingKnown_, true)) {
    aging_.Clear();
    for (auto& [id, mood] : m_mapId2Mood)
      if (mood->def->Duration > 0 || mood->def->Deepen > 0) aging_.Add(mood);
  }
  float shortest = DaySeconds;
  nextDeepening_ = std::numeric_limits<float>::max();
  for (NpcMood* mood : aging_) {
    NpcMoodDef* def = mood->def;
    if (def->Duration > 0) {
      mood->KeepTime += dt;
      float left = def->Duration * DaySeconds - mood->KeepTime;
      if (left <= 0) {
        over.push_back(mood);
      } else {
        ++RuningMoodCount;
        shortest = std::min(shortest, left);
      }
    } else if (def->Deepen > 0 && mood->Stack < def->DeeponMax && def->MaxStack <= 1) {
      // Timed moods never get here, nor do those that may stack. One step deepens a mood once at
      // most, however long the gap, because deepen sets LastDeepen to the present.
      if (now - mood->LastDeepen >= def->Deepen) {
        deepen(mood);
        deeper = true;
      }
      nextDeepening_ =
          std::min(nextDeepening_, mood->LastDeepen + def->Deepen - 1);  // a second early: sums are rounded
    }
  }
  // Half of the steps that are left, since a step may add more to a long time than its length.
  constexpr float Most = 15;
  // With 10 seconds left and steps of 1, 5 steps may wait; with 40 left it would be 20, held to
  // 15. With less than two steps left it is 0, so the end is not missed.
  mayWait_ = int(std::min(shortest / dt / 2, Most));
  waitedStep_ = dt;
  // Removal waits for the end of the loop. It also calls forgetAging, so the next step lists the
  // moods anew instead of using the wait just set.
  for (auto& mood : over) RemoveMood(mood);
  if (deeper) changed();
}

void NpcMoodMgr::forgetAging() {
  // Must come before the list is given up, as the waiting steps belong to the moods in it.
  catchUp();
  agingKnown_ = false;
}

// Adds step by step, as the sum of many small numbers depends on it.
void NpcMoodMgr::catchUp() {
  int steps = std::exchange(waited_, 0);
  if (steps == 0) return;
  // Catching up early does not lengthen the wait: after 4 of 15 steps, 11 are left.
  mayWait_ -= steps;
  for (NpcMood* mood : aging_)
    if (mood->def->Duration > 0)
      for (int i = 0; i < steps; ++i) mood->KeepTime += waitedStep_;
}

// In steps, properties stay the same until the NPC's second is over: see Npc::GetPropertySecond.
float NpcMoodMgr::steppedMoodValue() {
  if (!Stepping::now()) return get_CurMoodValue();
  float second = me()->psecond, now = World::Instance->get_TolSecond();
  // The two properties are reused only while psecond has grown since the last call and less than
  // 0.9 seconds of world time have passed. The sum of feelings is read fresh each time.
  bool sameSecond = second > askedSecond_ && now - askedAt_ < 0.9f;
  if (!sameSecond) {
    base_ = me()->GetPropertySecond(u"BaseEmotionAddV"_hash);
    factor_ = me()->GetPropertySecond(u"EmotionAmplificationFactor"_hash);
  }
  askedSecond_ = second;
  askedAt_ = now;
  return moodOf(m_fMoodValue, base_, factor_);
}

void NpcMoodMgr::follow(float dt) {
  float target = std::clamp(steppedMoodValue(), 0.f, Highest), r = RealMoodValue;
  // Covers 6% of the distance per second, but at least 0.1: from 50 towards 80 that is 1.8,
  // towards 51 it is 0.1. Sleep or a mood below 40 halves it, both together no further.
  float speed = std::max(std::abs(target - r) * 0.06f, 0.1f);
  bool asleep = me()->IsSleeping;
  if (asleep || r < 40) speed *= 0.5f;
  if (asleep && me()->get_IsRealPlayerThing() && target <= r) return;  // nobody gets sadder in his sleep
  if (me()->HasSpecialFlag(Flag::FLAG_NOMOOD)) return;
  // The clamp keeps a long step from overshooting the target.
  RealMoodValue += std::clamp(target - r, -speed * dt, speed * dt);
}

// Workers whose mood is too low stop working until it is better.
void NpcMoodMgr::considerStrike(float before) {
  Npc* npc = me();
  if (!npc->get_IsPlayerThing() || npc->get_IsDeath() || npc->IsCorpse || npc->Rank == g_emNpcRank::Disciple) return;
  MessageMgr* messages = MessageMgr::Instance;
  auto about = [npc] { return List<Ref<Thing>>{npc}; };
  float now = RealMoodValue;
  if (before >= 40 && now < 40) {
    messages->AddMessage(MessageId::LowSpirits, about());
    maySulk_ = true;
  }
  // The flag is cleared only once the mood is above 40 and rising, so the message is withdrawn
  // once for each time it was given.
  if (now > 40 && now > before && std::exchange(maySulk_, false))
    messages->RemoveMessage(MessageId::LowSpirits, about());
  bool onStrike = npc->HasSpecialFlag(Flag::FLAG_NEGATIVETIME);
  auto isTold = [npc] { return !MsgShowMgr::Instance || !MsgShowMgr::Instance->CheckNpcHide(npc->ID); };
  // A strike begins below 30 and ends at 45, so that a mood wavering around one limit does not
  // switch it on and off: a worker who fell to 29 and is back at 44 still refuses.
  if (now < 30 && !onStrike && !npc->HasSpecialFlag(Flag::FLAG_NOTNEGATIVE) && !npc->get_IsVistor()) {
    npc->AddModifier("NegativeTime");
    if (npc->JobEngine) npc->JobEngine->InterruptJob(TFMgr::Get("怠工"));
    if (isTold()) messages->AddMessage(MessageId::RefusesToWork, about());
  } else if (now >= 45 && onStrike) {
    npc->RemoveModifier("NegativeTime");
    messages->RemoveMessage(MessageId::RefusesToWork, about());
    if (isTold()) messages->AddMessage(MessageId::WorksAgain, about());
  }
}

// --- Saves ---

void NpcMoodMgr::GetSaveData(SL_NpcPropertyMgr* data) {
  // KeepTime is saved with the moods, so it has to include the waiting steps.
  catchUp();
  data->MoodData = new SL_NpcMoodData;
  data->MoodData->MID = MID;
  data->MoodData->RValue = RealMoodValue;
  data->MoodData->CValue = m_fMoodValue;
  data->MoodData->MoodValueTol = MoodValueTol;
  for (auto& [group, moods] : MoodList) data->MoodData->Moods.AddRange(moods);
}

// The settings may count a mood otherwise by now, or have lost it with a mod.
void NpcMoodMgr::countAnew() {
  float sum = 20;
  auto weights = Dict<Str, float>::make();
  for (auto& [group, moods] : MoodList)
    for (int i = 0; i < moods.Count(); ++i) {
      const NpcMood& mood = *moods[i];
      const float x =
          float(mood.def->Value) * (mood.Stack < 2 ? std::pow(mood.def->StackRatio, float(i)) : float(mood.Stack));
      sum += x;
      if (x < 0) weights[mood.def->Name] += x;
    }
  // Small differences keep the saved sum and weights; beyond 0.5 both are replaced together, so
  // that they agree. Two moods of -10 with ratio 0.5 give 20 - 10 - 5 = 5.
  if (std::abs(sum - m_fMoodValue) <= 0.5f) return;  // sums are rounded
  m_fMoodValue = sum;
  MoodValueTol = weights;
}

void NpcMoodMgr::AfterLoad(SL_NpcPropertyMgr* data) {
  if (SL_NpcMoodData* saved = data->MoodData) {
    if (saved->MoodValueTol) MoodValueTol = saved->MoodValueTol;
    MID = saved->MID;
    RealMoodValue = saved->RValue;
    m_fMoodValue = saved->CValue;
    const auto take = [this](NpcMood* mood) {
      auto& group = MoodList[mood->Group];
      if (group.isNull()) group = List<Ref<NpcMood>>::make();
      group.Add(mood);
      m_mapId2Mood[mood->ID] = mood;
    };
    std::vector<Ref<NpcMood>> moved;  // into another group since: in the former one nothing would ever replace them
    for (auto& mood : saved->Moods) {
      if (!mood->def) continue;  // of a mod that is gone
      const bool isKnown = NpcMgr::m_mapMoodDefs.ContainsKey(mood->def->Name);
      isKnown && mood->Group != groupOf(mood->def) ? moved.push_back(mood) : take(mood);
    }
    // These come after all others, when it is known who holds each group. One joins only an empty
    // group or its own kind; otherwise it is dropped, and countAnew can take its share out of the
    // sum.
    for (auto& mood : moved) {
      mood->Group = groupOf(mood->def);
      const auto others = MoodList.get(mood->Group);
      if (others.empty() || others[0]->def == mood->def) take(mood);
    }
    countAnew();
  }
  forgetAging();
  UpdateMoodComplexity();
  CheckMeetMoodDemand();
}

}  // namespace Tolvaran

#include "npc/mind/npc_mood_mgr.inc"
