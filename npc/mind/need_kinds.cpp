/*
 * Works out how the needs of people and animals change and what follows from it. A step asks
 * GetSubValue for the fall, and set_Value then reports a new level and the new value. Level
 * reactions write orders and moods, interrupt jobs and post messages; value reactions do harm,
 * refill or pass something on. The needs also feed one another: food used up by disciples becomes
 * essence, godly power can speed the mind state, and the level of the mind state drives the
 * demons. Some reactions correct m_fValue directly, so that they don't call themselves.
 */
#include "npc/mind/need_kinds.h"

#include "core/object/class.h"
#include "defs/enums/fabao_even_type.h"
#include "defs/game_define.h"
#include "fight/fabao_event_mgr.h"
#include "fight/fight_body.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "map/map.h"
#include "npc/enums/enemy_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/mind/deeds.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "practice/enums/gong_kind.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/enums/mind_state_level.h"
#include "practice/gods/god_ids.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/world_warehouse.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/orders/command.h"

namespace Tolvaran {

namespace {

using Flag = g_emNpcSpecailFlag;
using Health = g_emNpcHealthState;
using Mode = g_emGameMode;

constexpr const char* WHOLE_BODY = "TheWholeBody";

// Walks up the class chain, so a job derived from a named one matches too; no job gives false.
bool isJob(JobBase* job, std::initializer_list<std::string_view> names) {
  for (const Class* type = job ? job->getClass() : nullptr; type; type = type->base) {
    if (std::find(names.begin(), names.end(), type->shortName()) != names.end()) return true;
  }
  return false;
}

Mode sceneMode() { return GameWatch::Instance()->Mode; }
Mode worldMode() { return World::Instance->GameMode; }

int whole(float v) { return int(v); }  // towards 0

}  // namespace

// --- What needs share ---

BiomeNeed::BiomeNeed(g_emNeedType type, Npc* npc) : NeedBase(type, npc) {
  Map* map = npc->get_map();
  // An NPC without a map of its own borrows the world's, so that it can still get a biome.
  if (!map && World::Instance) map = World::Instance->map;
  BiomeDef* biome = map ? map->get_Biomedef() : nullptr;
  if (!biome || !biome->Needs) return;
  BiomeNeedDatas* needs = biome->Needs;
  switch (type) {
    case g_emNeedType::Food: NeedDef = needs->Food; break;
    case g_emNeedType::Water: NeedDef = needs->Water; break;
    case g_emNeedType::Fun: NeedDef = needs->Fun; break;
    // The kinds not named above, those of the mind among them, hold the data for rest.
    default: NeedDef = needs->Rest;
  }
}

float BiomeNeed::fall() const {
  if (!NeedDef || NeedDef->SubSpeed.empty()) return 0;
  // Level 1 reads the first speed. With three speeds, level 4 gives index 3 and the clamp takes it
  // back to 2.
  return NeedDef->SubSpeed[std::clamp(Level - 1, 0, NeedDef->SubSpeed.Count() - 1)];
}

bool BiomeNeed::needsNothing() const { return npc->IsBrokenNeck || npc->HasSpecialFlag(Flag::FLAG_NONEED); }
bool BiomeNeed::fighting() const { return npc->isFighting(); }

void BiomeNeed::writeOrder(const Str& order, int level, bool onlyNew) {
  Command* command = npc->AddCommandIfNotExist(order);
  if (!command) return;
  Value old = command->get_WorkParam0();
  // A parameter not yet set is null and must not be compared as a number; it counts as a change
  // and gets the level written.
  if (onlyNew && !old.isNull() && old.toWhole() == level) return;
  command->set_WorkParam0(level);
  if (onlyNew) command->RefushCreateTime(0);
}

void BiomeNeed::interruptFor(const Str& order, const Str& reason, bool inFights) {
  JobBase* job = npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
  // An NPC keeps its job if that job already serves the order, or if it fights and inFights is
  // false. A job without a command can be interrupted.
  if (!job || (job->CMD && job->CMD == npc->CheckCommandSingle(order)) || (!inFights && fighting())) return;
  npc->JobEngine->InterruptJob(reason, true);
}

void BiomeNeed::interruptFollowing(const Str& reason) {
  if (npc->JobEngine && isJob(npc->JobEngine->get_CurJob(), {"JobFollow"})) npc->JobEngine->InterruptJob(reason, true);
}

void BiomeNeed::hurt() {
  if (NeedDef && !NeedDef->Damage.empty()) npc->get_BodyData()->AddDamage(WHOLE_BODY, NeedDef->Damage);
}

void BiomeNeed::post(int id) {
  if (npc->get_IsPlayerThing() && MessageMgr::Instance) MessageMgr::Instance->AddMessage(id, {Ref<Thing>(npc)});
}

// --- Hunger and thirst ---

int StomachNeed::GetMoodLevel() const {
  float v = get_RealValue();
  return v >= 29 ? 1 : v >= 19 ? 2 : v >= 0.01f ? 3 : 4;
}

bool StomachNeed::restsInThisGame() const {
  bool mine = npc->get_IsPlayerThing(), empty = m_fValue <= 0;
  // Ending the fall once the value is down to 0 holds it off the -4 at which harm begins, so these
  // people stay hungry or thirsty in such scenes without wounds.
  if (sceneMode() == Mode::Fight && mine && empty) return true;
  if (sceneMode() == Mode::RPG && (!mine || empty)) return true;
  return needsNothing();
}

float StomachNeed::slowAsleep(float fall) const { return npc->IsSleeping ? fall * 0.33f : fall; }

void StomachNeed::OnLevelChange(int level, int old) {
  writeOrder(order(), level, true);
  int mood = GetMoodLevel();
  if (mood > 1) {
    npc->AddMood(moods() + std::to_string(5 - mood));
  } else if (NpcMoodMgr* all = npc->get_MoodData()) {
    all->RemoveMoodByGroup(moods());
  }
  if (level == 4 && old < 4) post(order() == "EatFood" ? 46 : 47);
}

void StomachNeed::dropWorkFor() {
  JobBase* job = npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
  if (!job || fighting() || isJob(job, {"JobDrinkWater", "JobEatFood", "JobMoveTo", "JobLeaveMap"})) return;
  Command* command = npc->CheckCommandSingle(order());
  if (!command || command == job->CMD) return;
  command->DebugFix(npc);
  bool stays = worldMode() == Mode::Fight || npc->Rank == g_emNpcRank::Joiner;
  if (order() == "DrinkWater" && !command->CheckCouldBeFind(npc)) stays = true;
  if (!stays) npc->JobEngine->InterruptJob(order(), true);
}

bool StomachNeed::spared() const {
  JobBase* job = npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
  const Object* toil = job ? job->GetCurToil() : nullptr;
  // The job protects from harm while its current step is the eating itself, not on the way to the
  // food.
  bool eating = toil && toil->getClass()->shortName() == "ToilEatItem";
  return eating || fighting() || !NeedDef || NeedDef->Damage.empty();
}

void StomachNeed::starve() {
  hurt();
  // Others may help now.
  Command* command = npc->CheckCommandSingle(order());
  if (command && command->m_cLock) command->m_cLock->FixNpcJobLock("JobFeedHim");
  // Written directly, since set_Value would enter OnValueChange a second time from within it.
  m_fValue = 0;
}

FoodNeed::FoodNeed(Npc* npc) : StomachNeed(g_emNeedType::Food, npc) { Range.y = 160; }

float FoodNeed::GetSubValue() {
  if (restsInThisGame()) return 0;
  float v = slowAsleep(fall() * npc->GetPropertySecond("NutritionConsumeConstant"));
  if (m_fValue > Range.y - 60) v *= 20;  // too much of it doesn't last
  // The recovery is taken off after the factors, so sleep and surplus don't scale it, and a large
  // one turns the fall into a gain.
  return v - npc->GetPropertySecond("NutritionWaterAutoRecover");
}

float FoodNeed::GetSubValue(float dt) {
  float v = GetSubValue(), full = Range.y - 60;
  // Ends the fast burning just below the full mark: at 101 with dt 2 the rate is held to 0.505,
  // which leads to 99.99.
  return dt > 0 && m_fValue > full ? std::min(v, (m_fValue - (full - 0.01f)) / dt) : v;
}

void FoodNeed::OnStep(float) {
  if (npc->get_GongKind() == g_emGongKind::Body) Range.y = 160 + npc->GetProperty("BodyPractice_MaxFoodAddtion");
}

void FoodNeed::OnValueChange(float value, float old) {
  // The mark lies one point below the surplus, because surplus burns down to just under it: with a
  // bound of 160 the flag goes at 99.
  if (m_fValue >= Range.y - 61) npc->RemoveSpecialFlag(Flag::FLAG_BODYPRACTICE_NEEDFOOD);
  if (Level == 4) {
    if (worldMode() == Mode::Fight && !npc->get_IsPlayerThing()) {
      // The refill leaves Level at 4 until the next set_Value renews it and reports the change.
      m_fValue = 100;
      return;
    }
    dropWorkFor();
  }
  if (value < old && npc->get_IsDisciple()) {
    // Food used up, not food taken in, feeds the essence. Falls of 0.4 add up; the third one
    // passes 1 and leaves 0.2.
    offset += old - value;
    if (offset >= 1) {
      offset -= 1;
      npc->Needs->AddNeedValue(g_emNeedType::Practice, npc->GetPropertySecond("NutritionToJingYuanK"));
    }
  }
  if (m_fValue > -4) return;
  // Whoever is spared goes back to 0, not to 100, so the need stays at its worst.
  if (spared()) {
    m_fValue = 0;
  } else if (worldMode() == Mode::Fight) {
    m_fValue = 100;
  } else {
    starve();
  }
}

float WaterNeed::GetSubValue() {
  if (restsInThisGame() || (sceneMode() == Mode::Fight && !npc->get_IsPlayerThing())) return 0;
  float v = slowAsleep(fall() * npc->GetPropertySecond("WaterConsumeConstant"));
  if (m_fValue > 100) v *= 20;
  return v - npc->GetPropertySecond("NutritionWaterAutoRecover");
}

float WaterNeed::GetSubValue(float dt) {
  float v = GetSubValue();
  return dt > 0 && m_fValue > 100 ? std::min(v, (m_fValue - 99.9f) / dt) : v;
}

void WaterNeed::OnValueChange(float, float) {
  bool mine = npc->get_IsPlayerThing();
  if (Level == 4) {
    if (worldMode() == Mode::Fight && !mine) {
      m_fValue = 100;
      return;
    }
    dropWorkFor();
  }
  if (m_fValue > -4) return;
  World* world = World::Instance;
  bool hasWater = world->Warehouse && world->Warehouse->GetBuildingCountByTag("Water") > 0;
  if (spared()) {
    m_fValue = 0;
  } else if (worldMode() == Mode::Fight || (mine && world->DayCount > 100) || (ofThePlayer(npc) && hasWater)) {
    m_fValue = 100;
  } else {
    starve();
  }
}

// --- Rest and fun ---

float RestNeed::GetSubValue() {
  // At 0 the fall ends, so tiredness of people doesn't build up below it; animals have no such
  // stop.
  if (npc->IsSleeping || needsNothing() || get_RealValue() <= 0 || npc->CheckHealthState(Health::Coma)) return 0;
  bool weak = npc->CheckHealthState(Health::Downed) || npc->CheckHealthState(Health::Dying);
  return fall() * (weak ? 3 : 1) * npc->GetPropertySecond("FatigueConsumeConstant");
}

void RestNeed::OnLevelChange(int level, int old) {
  writeOrder("TakeRest", level);
  if (level == 1) {
    if (npc->get_MoodData()) npc->get_MoodData()->RemoveMoodByGroup("Fatigue");
    return;
  }
  if (level == 4) {
    interruptFor("TakeRest", "TakeRest");
    // The order gets its DebugFix here whether or not a job was interrupted.
    if (Command* command = npc->CheckCommandSingle("TakeRest")) command->DebugFix(npc);
  }
  npc->AddMood(level == 2 ? "Fatigue3" : level == 3 ? "Fatigue2" : "Fatigue1");
  if (level == 4 && old < 4) post(49);
}

int FunNeed::GetLevel() const {
  float v = get_RealValue();
  return v >= 30 ? 1 : v >= 0.01f ? 2 : 3;
}

float FunNeed::GetSubValue() {
  bool unable = npc->CheckHealthState(Health::Dying) || npc->CheckHealthState(Health::Coma);
  if (npc->IsSleeping || needsNothing() || unable || npc->EnemyType == g_emEnemyType::Attacker || get_RealValue() <= 0)
    return 0;
  return fall() * npc->GetPropertySecond("HappyConsumeConstant");
}

void FunNeed::OnLevelChange(int level, int old) {
  writeOrder("GetFun", level);
  if (level < 3) return;
  interruptFor("GetFun", "GetFun");
  if (old < 3) post(48);
}

void FunNeed::OnValueChange(float value, float old) {
  // Comparing whole parts keeps a slow fall from adding a mood at each step: 69.9 after 70 adds
  // Entertainment4, 69.8 after 69.9 nothing.
  if (whole(value) == whole(old) || value < 0) return;
  int joy = value >= 90 ? 6 : value >= 70 ? 5 : value >= 50 ? 4 : value >= 30 ? 3 : value >= 0.01f ? 2 : 1;
  npc->AddMood("Entertainment" + std::to_string(joy));
}

// --- Essence ---

PracticeNeed::PracticeNeed(Npc* npc) : BiomeNeed(g_emNeedType::Practice, npc) { Range = {0, 9999}; }

// Replaces the 100 from NeedBase::begin; as the value rises, nothing counts as spent.
void PracticeNeed::start() { set_Value(200); }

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
    // Spending is saved up to 2 points, with one portion per call: 5 points at once give one
    // portion and leave 3.
    offset += old - value;
    if (offset >= 2) {
      offset -= 2;
      // A potential of 50 gives 5, added to the property and to the running total alike.
      float ling = npc->get_Practice()->get_Potential() * 0.1f;
      npc->PropertyMgr->ModifierProperty("NpcLingMaxValue", ling);
      npc->get_Practice()->AccumulativeLing += ling;
    }
    FabaoEventMgr::SetNpcFabaoActive(npc, FabaoEvenType::UseNpcJing, old - value, int(npc->get_Sex()), npc->get_Age(),
                                     npc->RaceDefName, npc->get_Practice()->get_GongStateLevel());
  }
  // set_Value itself doesn't clamp, so a payment larger than the store is cut to 0 here.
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
  // fParam is the part that comes and goes with the way of practice; m_fValue is the lasting one.
  // NeedBase::ChangeValue overwrites fParam, with 0 by default.
  return std::clamp(m_fValue + fParam + npc->GetProperty("GodPractice_GodPowerAddV"), 0.f, 100.f);
}

int GodPowerNeed::GetLevel() const {
  float v = get_RealValue();
  // Bounds belong to the lower level: exactly 20 is still level 0.
  return v <= 20 ? 0 : v <= 40 ? 1 : v <= 60 ? 2 : v <= 80 ? 3 : 4;
}

float GodPowerNeed::GetSubValue() {
  if (!strives()) return 0;
  NpcPractice* practice = npc->get_Practice();
  if (practice->get_GongStateLevel() <= g_emGongStageLevel::Dan1 && get_RealValue() >= 50) return 0;
  float complexity = npc->get_MoodData() ? npc->get_MoodData()->get_MoodComplexity() : 0;
  switch (practice->PracticeMode) {
    // The negative fall is a gain, 1 point in 6000 seconds at complexity 20. Complexity 10 halves
    // the divisor and doubles the gain; from 200 on it is a tenth.
    case g_emPracticeBehaviourKind::God_Indulge: return -(1 / 6000.f) / std::min(std::max(complexity, 1.f) / 20, 10.f);
    // Low complexity helps: 50 gives three times the basic gain, 10 or less eleven times. A
    // complexity of 0 divides to infinity, which min cuts to 10.
    case g_emPracticeBehaviourKind::God_Renunciation: return -(1 / 6000.f) * (std::min(100 / complexity, 10.f) + 1);
    default: return -(1 / 6000.f);
  }
}

void GodPowerNeed::OnStep(float dt) {
  if (!strives()) return;
  int oldLevel = GetLevel(), old = whole(get_RealValue());
  float v = m_fValue + npc->GetPropertySecond("GodPractice_GodPowerAddV");
  NpcPractice* practice = npc->get_Practice();
  // Moves fParam towards the target by at most rate times dt, without overshooting: at rate 0.01
  // and dt 2 it moves up to 0.02.
  auto drift = [&](float target, float rate) {
    float most = rate * dt;
    fParam += std::clamp(target - fParam, -most, most);
  };
  // At a total of 100 or more, Renunciation falls through to the last branch, and its bonus
  // shrinks for that step.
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
  // Aims at a total of 99.99, which whole() cuts to 99, one short of what the last test of this
  // method asks for.
  if (npc->HasSpecialFlag(Flag::FLAG_GODPRACTICE_GODLIKE)) fParam = 99.99f - v;
  // fParam changes without set_Value, so the hooks are called here by hand, against the values
  // taken before the step.
  if (int level = GetLevel(); level != oldLevel) OnLevelChange(level, oldLevel);
  const int now = whole(get_RealValue());
  if (now != old) ValueChange(now);
  if (now > 99 && practice->GodPracticeData) practice->GodPracticeData->HaveToFeisheng();
}

void GodPowerNeed::OnValueChange(float value, float old) {
  if (whole(value) != whole(old)) ValueChange(whole(value));
}

void GodPowerNeed::ValueChange(int v) {
  static constexpr const char* EFFECT = "GodPractice_GodPowerEffect";
  int all = npc->CheckSpecialFlag(Flag::GodPowerEffectCount);
  if (npc->get_GongKind() != g_emGongKind::God || v == all) return;
  int low = npc->CheckSpecialFlag(Flag::GodPowerEffectCountA), high = npc->CheckSpecialFlag(Flag::GodPowerEffectCountB);
  // Adds just the difference to the count in force: from 20 to 25 adds 5, and a loss adds a
  // negative number.
  npc->AddModifier(EFFECT, 1, false, v - all);
  if (v < 31) {
    npc->AddModifier(Str(EFFECT) + "_A", 1, false, v - low);
    if (high >= 1) npc->RemoveModifier(Str(EFFECT) + "_B");
  } else {
    // From 31 on the second effect counts from 30, so 35 gives it 5 in total, and the first is
    // removed.
    npc->AddModifier(Str(EFFECT) + "_B", 1, false, v - high - 30);
    if (low >= 1) npc->RemoveModifier(Str(EFFECT) + "_A");
  }
}

// --- Mind state and demons ---

MindStateNeed::MindStateNeed(Npc* npc) : BiomeNeed(g_emNeedType::MindState, npc) {}

void MindStateNeed::start() {
  Range = {0, 100};
  set_Value(60);
  if (npc->get_GongKind() == g_emGongKind::God) MindLevelUp();
}

void MindStateNeed::MindLevelUp() {
  GodPractice* god = GodPractice::of(npc.get());
  // One hundred points for each level on top of the first hundred; without a GodPractice it stays
  // at 100.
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
      rise = GameDefine::MindStateChangeSpeeds.at(Level)[2] * npc->GetPropertySecond("SpeedOfMindStateCoefficient");
      if (rise == 0) rise = 0.01f;
      break;
    case Lv1: break;
    case Lv2: rise = (100 - complexity) * 0.0005f; break;
    case Lv3: rise = (npc->Needs->GetNeedValue(g_emNeedType::GodPower) - 50) * 0.0001f; break;
    case Lv4: rise = (npc->PropertyMgr->get_Intelligence() - 8) * 0.0001f; break;
    case Lv5: rise = (50 - complexity) * 0.00005f; break;
    case Lv6:
      if (ofThePlayer(npc)) AchievementMgr::unlock(AchievementId::PerfectMind);
      break;
  }
  switch (npc->get_Practice()->PracticeMode) {
    case g_emPracticeBehaviourKind::God_Indulge: return rise > 0 ? 0 : -rise * 1.5f;
    case g_emPracticeBehaviourKind::God_Renunciation: return rise > 0 ? -rise * 1.5f : 0;
    default: return -rise;
  }
}

float MindStateNeed::get_RealValue() const {
  if (npc->get_GongKind() == g_emGongKind::Body) return m_fValue;
  // The additions aren't stored: a change of weather shows at once in the real value, while Level
  // follows when set_Value next changes the stored one.
  float v = m_fValue + npc->GetPropertySecond("MindStateBaseValue") +
            World::SafeGetWeatherProperty(g_emMapProperty::MindStateBaseValue);
  return npc->get_GongKind() == g_emGongKind::God ? std::clamp(v, Range.x, Range.y) : v;
}

int MindStateNeed::GetLevel() const {
  float v = get_RealValue();
  int level = 0;
  for (float from : {0, 30, 50, 70, 85, 95, 100}) level += v >= from;
  return level;
}

float MindStateNeed::GetSubValue() {
  if (npc->Rank != g_emNpcRank::Disciple || npc->HasSpecialFlag(Flag::FLAG_LOCKMINDSTATE) || npc->IsSleeping) return 0;
  if (npc->get_GongKind() == g_emGongKind::Body) return (npc->get_MoodData()->RealMoodValue * 0.5f - m_fValue) / -5;
  if (npc->get_GongKind() == g_emGongKind::God) return GodChangeSpeed();
  int doing = int(npc->get_Practice()->BehaviourKind);
  if (doing > int(g_emPracticeBehaviourKind::Skill)) return 0;
  float c = GameDefine::MindStateChangeSpeeds.at(Level)[doing] * npc->GetPropertySecond("SpeedOfMindStateCoefficient");
  float byMoods = npc->GetPropertySecond("SpeedOfMindStateCoefficientByMoods");
  return -c * (c < 0 ? 1 + byMoods : 1 - std::min(byMoods, 0.25f));
}

void MindStateNeed::OnLevelChange(int level, int old) {
  if (npc->Rank != g_emNpcRank::Disciple || npc->get_GongKind() == g_emGongKind::Body) return;
  bool mine = ofThePlayer(npc);
  if (!mine) return;
  if (World::Instance->NewBee && level > 3) finishLesson(21);
  // Below 50 the warning is posted, and again on a further drop to a lower level; level 3 or more
  // takes it back.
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
  // The entry for the mind state's level is the gain in hundredths per second: an entry of 2
  // returns -0.02.
  return -0.01f * GameDefine::MindState2Demon.get(npc->Needs->GetNeedLevel(g_emNeedType::MindState));
}

void DemonNeed::OnValueChange(float value, float old) {
  bool made = old == 0 && value == 100;
  if (value <= old || made || Level == 0 || npc->HasSpecialFlag(Flag::FLAG_NoDemon)) return;
  float rise = value - old;
  // The rise counts by its square: from 58 to 60 the rate is (4 + 0.02) / 100, or 0.0402.
  if (!World::RandomRate((rise * rise + m_fValue / 3000) / 100)) return;
  Command* command = npc->CheckCommandSingle("IamDemon");
  if (!command) {
    if (npc->JobEngine) npc->JobEngine->InterruptJob("IamDemon", true);
    command = npc->AddCommand("IamDemon");
    // Halving sets Level anew and reenters this method, which returns because the value fell; 80
    // becomes 40, and the urgency is 1, not 3.
    set_Value(m_fValue / 2);
  }
  if (command) command->set_WorkParam0(Level);
  if (ofThePlayer(npc)) AchievementMgr::unlock(AchievementId::DemonWithin);
}

// --- Animals ---

float AnimalFoodNeed::GetSubValue() {
  bool away = sceneMode() == Mode::RPG && !npc->get_IsPlayerThing();
  if (needsNothing() || away || (npc->JobEngine && isJob(npc->JobEngine->get_CurJob(), {"JobYSSleep"}))) return 0;
  return fall() * (npc->IsSleeping ? 0.33f : 1);
}

void AnimalFoodNeed::OnLevelChange(int level, int) {
  writeOrder("EatFood", level, true);
  if (level >= 2) interruptFollowing("EatFood_InterruptFollow");
  // Passing true lets hunger end a job even in the middle of a fight.
  if (level == 4) interruptFor("EatFood", "EatFood", true);
}

void AnimalFoodNeed::OnValueChange(float, float) {
  // Animals aren't spared while eating or fighting: at -4 they are hurt, then start again from 0.
  if (m_fValue > -4) return;
  hurt();
  m_fValue = 0;
}

float AnimalRestNeed::GetSubValue() {
  // There is no stop at 0, so the value may sink on towards the lower end of Range.
  if (npc->IsSleeping || needsNothing() || npc->CheckHealthState(Health::Coma)) return 0;
  bool weak = npc->CheckHealthState(Health::Downed) || npc->CheckHealthState(Health::Dying);
  return fall() * (weak ? 3 : 1);
}

void AnimalRestNeed::OnLevelChange(int level, int) {
  writeOrder("TakeRest", level);
  if (level >= 2) interruptFollowing("TakeRest_InterruptFollow");
  if (level == 4) interruptFor("TakeRest", "TakeRest", true);
}

}  // namespace Tolvaran

#include "npc/mind/need_kinds.inc"
