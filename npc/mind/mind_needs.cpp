/*
 * Moves an NPC's mind state and inner demons over time. NeedBase::begin gives 100 first and then
 * calls start(), which sets the real first values. GetSubValue returns a fall, so computed gains
 * come out negative. The mind state reads mood, practice and power; its level then sets the speed
 * at which demons grow, and a rise of the demons may break off the job at hand and give the
 * IamDemon order.
 */
#include "npc/mind/mind_needs.h"

#include "core/text/name_hash.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "npc/enums/npc_rank.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/enums/mind_state_level.h"
#include "practice/gods/god_ids.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/lesson_ids.h"
#include "things/player_news.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/job_npc_engine.h"
#include "work/jobs/break_jobs.h"
#include "work/orders/command.h"
#include "work/orders/give.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

MindStateNeed::MindStateNeed(Npc* npc) : BiomeNeed(g_emNeedType::MindState, npc) {}

void MindStateNeed::start() {
  Range = {0, 100};
  set_Value(60);
  if (npc->get_GongKind() == g_emGongKind::God) MindLevelUp();
}

void MindStateNeed::MindLevelUp() {
  GodPractice* god = GodPractice::of(npc.get());
  Range.y = 100 * (god ? float(god->MindStateMaxLevel) : 0) + 100;
}

float MindStateNeed::GodChangeSpeed() {
  using enum g_emMindStateLevel;
  GodPractice* god = GodPractice::of(npc.get());
  if (!god) return 0;
  const float complexity = npc->get_MoodData() ? npc->get_MoodData()->get_MoodComplexity() : 0;
  float rise = 0.001f;
  switch (god->get_MindStateLevel()) {
    case Lv0:
      rise =
          GameDefine::MindStateChangeSpeeds.at(Level)[2] * npc->GetPropertySecond(u"SpeedOfMindStateCoefficient"_hash);
      if (rise == 0) rise = 0.01f;
      break;
    case Lv1: break;
    case Lv2: rise = (100 - complexity) * 0.0005f; break;
    // A power of 50 is the turning point: 70 gives a gain of 0.002, 40 a loss of 0.001.
    case Lv3: rise = (npc->Needs->GetNeedValue(g_emNeedType::GodPower) - 50) * 0.0001f; break;
    case Lv4: rise = (npc->PropertyMgr->get_Intelligence() - 8) * 0.0001f; break;
    case Lv5: rise = (50 - complexity) * 0.00005f; break;
    case Lv6:
      if (npc->get_IsRealPlayerThing()) AchievementMgr::unlock(AchievementId::PerfectMind);
      break;
  }
  // Indulging blocks a gain and Renunciation a loss; what is left counts one and a half times. A
  // rise of 0.002 returns 0 in the first case and -0.003, a faster gain, in the second.
  switch (npc->get_Practice()->PracticeMode) {
    case g_emPracticeBehaviourKind::God_Indulge: return rise > 0 ? 0 : -rise * 1.5f;
    case g_emPracticeBehaviourKind::God_Renunciation: return rise > 0 ? -rise * 1.5f : 0;
    default: return -rise;
  }
}

float MindStateNeed::get_RealValue() const {
  if (npc->get_GongKind() == g_emGongKind::Body) return m_fValue;
  float v = m_fValue + npc->GetPropertySecond(u"MindStateBaseValue"_hash) +
            World::SafeGetWeatherProperty(g_emMapProperty::MindStateBaseValue);
  return npc->get_GongKind() == g_emGongKind::God ? std::clamp(v, Range.x, Range.y) : v;
}

int MindStateNeed::GetLevel() const {
  float v = get_RealValue();
  int level = 0;
  // Counts the bounds reached: 60 passes 0, 30 and 50 and is level 3; below 0 is level 0, and 100
  // or more is level 7.
  for (float from : {0, 30, 50, 70, 85, 95, 100}) level += v >= from;
  return level;
}

float MindStateNeed::GetSubValue() {
  if (npc->Rank != g_emNpcRank::Disciple || npc->HasSpecialFlag(Flag::FLAG_LOCKMINDSTATE) || npc->IsSleeping) return 0;
  // Pulls the value towards half the mood by a fifth of the gap per second: mood 80 and value 30
  // give -2, a gain.
  if (npc->get_GongKind() == g_emGongKind::Body) return (npc->get_MoodData()->RealMoodValue * 0.5f - m_fValue) / -5;
  if (npc->get_GongKind() == g_emGongKind::God) return GodChangeSpeed();
  int doing = int(npc->get_Practice()->BehaviourKind);
  // Kinds after Skill leave here, before they could be used as a column index.
  if (doing > int(g_emPracticeBehaviourKind::Skill)) return 0;
  float c =
      GameDefine::MindStateChangeSpeeds.at(Level)[doing] * npc->GetPropertySecond(u"SpeedOfMindStateCoefficient"_hash);
  float byMoods = npc->GetPropertySecond(u"SpeedOfMindStateCoefficientByMoods"_hash);
  // byMoods deepens a loss in full but takes at most a quarter off a gain: with 0.5, a c of -0.02
  // becomes a fall of 0.03 and a c of 0.02 a gain of 0.015.
  return -c * (c < 0 ? 1 + byMoods : 1 - std::min(byMoods, 0.25f));
}

void MindStateNeed::OnLevelChange(int level, int old) {
  if (npc->Rank != g_emNpcRank::Disciple || npc->get_GongKind() == g_emGongKind::Body) return;
  if (!npc->get_IsRealPlayerThing()) return;
  if (level > 3) PlayerNews::learn(LessonId::PeaceOfMind);
  if (level < 3 && level < old)
    post(MessageId::PeaceOfMindLost);
  else if (level >= 3 && MessageMgr::Instance)
    MessageMgr::Instance->RemoveMessage(MessageId::PeaceOfMindLost, {Ref<Thing>(npc)});
}

void DemonNeed::start() { set_Value(0); }

int DemonNeed::GetLevel() const {
  float v = get_RealValue();
  return v >= 80 ? 3 : v >= 50 ? 2 : v >= 30 ? 1 : 0;
}

float DemonNeed::GetSubValue() {
  if (npc->Rank != g_emNpcRank::Disciple || npc->get_GongKind() != g_emGongKind::Dao ||
      npc->get_MoodData()->RealMoodValue >= 30)
    return 0;
  return -0.01f * GameDefine::MindState2Demon.get(npc->Needs->GetNeedLevel(g_emNeedType::MindState));
}

void DemonNeed::OnValueChange(float value, float old) {
  // NeedBase::begin takes a new need from 0 to 100 before start() puts it back to 0; that jump
  // must not call up a demon.
  bool made = old == 0 && value == 100;
  if (value <= old || made || Level == 0 || npc->HasSpecialFlag(Flag::FLAG_NoDemon)) return;
  float rise = value - old;
  if (!World::RandomRate((rise * rise + m_fValue / 3000) / 100)) return;
  Command* command = npc->CheckCommandSingle("IamDemon");
  if (!command) {
    if (npc->JobEngine) npc->JobEngine->InterruptJob("IamDemon", true);
    command = give<CommandIamDemon>(npc);
    // This calls OnValueChange again, which leaves at once because the value fell. It also renews
    // Level, so the urgency below belongs to the halved value: 90 becomes 45 and level 1.
    set_Value(m_fValue / 2);
  }
  if (command) command->set(Param::Urgency, Level);
  if (npc->get_IsRealPlayerThing()) AchievementMgr::unlock(AchievementId::DemonWithin);
}

}  // namespace Tolvaran

#include "npc/mind/mind_needs.inc"
