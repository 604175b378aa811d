/*
 * Turns two needs into effects on a cultivator. Spent essence is gathered in portions, and each
 * portion raises the maximum of ling. Godly power adds up a stored value, a slowly drifting part
 * and a property; the way of practice steers the drift, and whole steps of the result become
 * stacks of modifiers. Both work through hooks of BiomeNeed, and the second also compares its
 * level and value itself on each step.
 */
#include "npc/mind/practice_needs.h"

#include "core/text/name_hash.h"
#include "defs/enums/fabao_even_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fabao_event_mgr.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "work/enums/practice_behaviour_kind.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

// --- Essence ---

PracticeNeed::PracticeNeed(Npc* npc) : BiomeNeed(g_emNeedType::Practice, npc) { Range = {0, 9999}; }

void PracticeNeed::start() { set_Value(200); }

// Level 1 is the best here: 30 and more give 1, from 1 up to 30 gives 2, and less gives 3.
int PracticeNeed::GetLevel() const {
  float v = get_RealValue();
  return v >= 30 ? 1 : v >= 1 ? 2 : 3;
}

void PracticeNeed::OnLevelChange(int level, int) {
  writeOrder("PracticeFood", level);
  if (level > 1) {
    npc->AddMood("Mood_PracticeFoodScanty");
  } else if (npc->get_MoodData()) {
    npc->get_MoodData()->RemoveMoodByGroup("Mood_PracticeFoodScanty");
  }
}

void PracticeNeed::OnValueChange(float value, float old) {
  if (value < old && npc->get_GongKind() != g_emGongKind::Body) {
    // Small losses add up until they make a portion of 2. With 1.5 kept and 1 lost, one portion is
    // turned and 0.5 stays; at a potential of 50 that gives 5 ling. One call turns one portion at
    // most.
    offset += old - value;
    if (offset >= 2) {
      offset -= 2;
      float ling = npc->get_Practice()->get_Potential() * 0.1f;
      npc->PropertyMgr->ModifierProperty("NpcLingMaxValue", ling);
      npc->get_Practice()->AccumulativeLing += ling;
    }
    FabaoEventMgr::SetNpcFabaoActive(npc, FabaoEvenType::UseNpcJing, old - value, int(npc->get_Sex()), npc->get_Age(),
                                     npc->RaceDefName, npc->get_Practice()->get_GongStateLevel());
  }
  m_fValue = std::max(m_fValue, 0.f);
}

// --- Power of those who strive for godhood ---

GodPowerNeed::GodPowerNeed(Npc* npc) : BiomeNeed(g_emNeedType::GodPower, npc) {}

void GodPowerNeed::start() {
  set_Value(0);
  Range = {0, 100};
}

bool GodPowerNeed::strives() const { return npc->get_GongKind() == g_emGongKind::God && !npc->IsGod; }

float GodPowerNeed::get_RealValue() const {
  return std::clamp(m_fValue + fParam + npc->GetProperty("GodPractice_GodPowerAddV"), 0.f, 100.f);
}

int GodPowerNeed::GetLevel() const {
  float v = get_RealValue();
  return v <= 20 ? 0 : v <= 40 ? 1 : v <= 60 ? 2 : v <= 80 ? 3 : 4;
}

// Zero or negative. At Dan1 and below it stops at a real value of 50. Indulgence is slowed by a
// complex mood: 40 halves the rate, and 200 or more leaves a tenth. Renunciation gains from a
// simple one: 50 gives three times the rate, 10 gives eleven times.
float GodPowerNeed::GetSubValue() {
  if (!strives()) return 0;
  NpcPractice* practice = npc->get_Practice();
  if (practice->get_GongStateLevel() <= g_emGongStageLevel::Dan1 && get_RealValue() >= 50) return 0;
  float complexity = npc->get_MoodData() ? npc->get_MoodData()->get_MoodComplexity() : 0;
  switch (practice->PracticeMode) {
    case g_emPracticeBehaviourKind::God_Indulge: return -(1 / 6000.f) / std::min(std::max(complexity, 1.f) / 20, 10.f);
    case g_emPracticeBehaviourKind::God_Renunciation: return -(1 / 6000.f) * (std::min(100 / complexity, 10.f) + 1);
    default: return -(1 / 6000.f);
  }
}

void GodPowerNeed::OnStep(float dt) {
  if (!strives()) return;
  int oldLevel = GetLevel(), old = int(get_RealValue());
  float v = m_fValue + npc->GetPropertySecond(u"GodPractice_GodPowerAddV"_hash);
  NpcPractice* practice = npc->get_Practice();
  auto drift = [&](float target, float rate) {
    // Moves at most rate times dt and never past the target. With a value of 40, renunciation
    // drifts towards 20 and indulgence towards -20, while other ways return to 0 five times as
    // fast.
    float most = rate * dt;
    fParam += std::clamp(target - fParam, -most, most);
  };
  if (practice->PracticeMode == g_emPracticeBehaviourKind::God_Renunciation && v + fParam < 100) {
    drift(v * 0.5f, 0.01f);
  } else if (practice->PracticeMode == g_emPracticeBehaviourKind::God_Indulge) {
    drift(v * -0.5f, 0.01f);
  } else {
    drift(0, 0.05f);
  }
  if (practice->get_GongStateLevel() <= g_emGongStageLevel::Dan1) {
    if (m_fValue > 50) set_Value(50);
    if (get_RealValue() >= 50 && fParam > 0) fParam = 50 - v;
  }
  // Comes after the limit of 50 and so overrides it. The real value is held at 99.99, which counts
  // as 99 and doesn't reach HaveToFeisheng below.
  if (npc->HasSpecialFlag(Flag::FLAG_GODPRACTICE_GODLIKE)) fParam = 99.99f - v;
  // The drift is written straight into fParam, so the change of level is found by comparing with
  // the start of the step.
  if (int level = GetLevel(); level != oldLevel) OnLevelChange(level, oldLevel);
  const int now = int(get_RealValue());
  if (now != old) ValueChange(now);
  if (now > 99 && practice->GodPracticeData) practice->GodPracticeData->HaveToFeisheng();
}

void GodPowerNeed::OnValueChange(float value, float old) {
  if (int(value) != int(old)) ValueChange(int(value));
}

// The flags are read as the stacks already applied, so only the difference is added. Going from 28
// to 35 adds 7 to the main effect, puts 35 - 30 = 5 on _B and removes _A. Below 31 it is the other
// way round.
void GodPowerNeed::ValueChange(int v) {
  static constexpr const char* EFFECT = "GodPractice_GodPowerEffect";
  int all = npc->CheckSpecialFlag(Flag::GodPowerEffectCount);
  if (npc->get_GongKind() != g_emGongKind::God || v == all) return;
  int low = npc->CheckSpecialFlag(Flag::GodPowerEffectCountA), high = npc->CheckSpecialFlag(Flag::GodPowerEffectCountB);
  npc->AddModifier(EFFECT, 1, false, v - all);
  if (v < 31) {
    npc->AddModifier(Str(EFFECT) + "_A", 1, false, v - low);
    if (high >= 1) npc->RemoveModifier(Str(EFFECT) + "_B");
  } else {
    npc->AddModifier(Str(EFFECT) + "_B", 1, false, v - high - 30);
    if (low >= 1) npc->RemoveModifier(Str(EFFECT) + "_A");
  }
}

}  // namespace Tolvaran

#include "npc/mind/practice_needs.inc"
