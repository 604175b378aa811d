/*
 * Decides how fast people grow hungry, thirsty, tired and bored, and what happens when they do.
 * NeedBase::Step takes the rate from GetSubValue and stores the result through set_Value, which
 * calls OnLevelChange first and OnValueChange second. The level reactions write orders and moods;
 * the value reactions of food and water drop work, refill the need or do harm. Their corrections
 * assign m_fValue directly, because set_Value would call the same method again; Level then stays
 * as it was until the next set_Value.
 */
#include "npc/mind/body_needs.h"

#include "core/text/name_hash.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/mind/need_ids.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "things/world_warehouse.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/orders/command.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;
using Health = g_emNpcHealthState;
using Mode = g_emGameMode;

static Mode sceneMode() { return GameWatch::Instance()->Mode; }
static Mode worldMode() { return World::Instance->GameMode; }

// --- Hunger and thirst ---

int StomachNeed::GetMoodLevel() const {
  // These bounds lie one point below those of NeedBase::GetLevel: at 29.5 the Level is 2 but the
  // mood is still 1.
  float v = get_RealValue();
  return v >= 29 ? 1 : v >= 19 ? 2 : v >= 0.01f ? 3 : 4;
}

bool StomachNeed::restsInThisGame() const {
  bool mine = npc->get_IsPlayerThing(), empty = m_fValue <= 0;
  // In a fight scene the player's people stop at 0; in an RPG scene the others don't grow hungry
  // or thirsty at all.
  if (sceneMode() == Mode::Fight && mine && empty) return true;
  if (sceneMode() == Mode::RPG && (!mine || empty)) return true;
  return needsNothing();
}

float StomachNeed::slowAsleep(float fall) const { return npc->IsSleeping ? fall * 0.33f : fall; }

void StomachNeed::OnLevelChange(int level, int old) {
  writeOrder(order(), level, true);
  // The prey of a cultivator of the body may heal as fast as he wounds it, and he would follow it for days.
  if (level == 4 && chases()) interruptFor(order(), order(), /*inFights=*/true);
  int mood = GetMoodLevel();
  if (mood > 1) {
    // The suffix runs against the mood level: a value of 10 is mood 3 and gives suffix 2, and
    // suffix 1 is the worst.
    npc->AddMood(moods() + std::to_string(5 - mood));
  } else if (NpcMoodMgr* all = npc->get_MoodData()) {
    all->RemoveMoodByGroup(moods());
  }
  if (level == 4 && old < 4) post(order() == "EatFood" ? MessageId::Starving : MessageId::DyingOfThirst);
}

void StomachNeed::dropWorkFor() {
  JobBase* job = npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
  // OnValueChange calls this again and again on level 4; without the exception for these jobs, a
  // walk to the food could be broken off at the next drop.
  if (!job || fighting() || isDoing({"JobDrinkWater", "JobEatFood", "JobMoveTo", "JobLeaveMap"})) return;
  Command* command = npc->CheckCommandSingle(order());
  if (!command || command == job->CMD) return;
  // The order gets its DebugFix even if the NPC then stays at work.
  command->DebugFix(npc);
  bool stays = worldMode() == Mode::Fight || npc->Rank == g_emNpcRank::Joiner;
  if (order() == "DrinkWater" && !command->CheckCouldBeFind(npc)) stays = true;
  if (!stays) npc->JobEngine->InterruptJob(order(), true);
}

bool StomachNeed::spared() const {
  JobBase* job = npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
  const Object* toil = job ? job->GetCurToil() : nullptr;
  bool eating = toil && toil->getClass()->shortName() == "ToilEatItem";
  return eating || fighting() || !NeedDef || NeedDef->Damage.empty();
}

void StomachNeed::starve() {
  hurt();
  // Somebody who had promised to feed this one hasn't come: others may help now.
  Command* command = npc->CheckCommandSingle(order());
  if (command && command->m_cLock) command->m_cLock->FixNpcJobLock("JobFeedHim");
  // Counting starts again from 0, so the next harm comes after another 4 points of fall.
  m_fValue = 0;
}

// The bound of 160 leaves room for 60 points of surplus above a full 100.
FoodNeed::FoodNeed(Npc* npc) : StomachNeed(g_emNeedType::Food, npc) { Range.y = 160; }

float FoodNeed::GetSubValue() {
  if (restsInThisGame()) return 0;
  float v = slowAsleep(fall() * npc->GetPropertySecond(u"NutritionConsumeConstant"_hash));
  if (m_fValue > Range.y - 60) v *= 20;  // too much of it doesn't last
  return v - npc->GetPropertySecond(u"NutritionWaterAutoRecover"_hash);
}

float FoodNeed::GetSubValue(float dt) {
  float v = GetSubValue(), full = Range.y - 60;
  // Keeps a long step at the fast rate from overshooting: from 100.5 with dt 1 the fall is at most
  // 0.51, which lands on 99.99.
  return dt > 0 && m_fValue > full ? std::min(v, (m_fValue - (full - 0.01f)) / dt) : v;
}

void FoodNeed::OnStep(float) {
  // Raises the start of the surplus too, since that is counted from Range.y: an addition of 40
  // moves it from 100 to 140.
  if (npc->get_GongKind() == g_emGongKind::Body) Range.y = 160 + npc->GetProperty(u"BodyPractice_MaxFoodAddtion"_hash);
}

void FoodNeed::OnValueChange(float value, float old) {
  if (m_fValue >= Range.y - 61) npc->RemoveSpecialFlag(Flag::FLAG_BODYPRACTICE_NEEDFOOD);
  if (Level == 4) {
    if (worldMode() == Mode::Fight && !npc->get_IsPlayerThing()) {
      m_fValue = 100;
      return;
    }
    dropWorkFor();
  }
  if (value < old && npc->get_IsDisciple()) {
    offset += old - value;
    if (offset >= 1) {
      // One point is turned over in a call; a fall of 2.5 leaves 1.5 in offset for later falls.
      offset -= 1;
      npc->Needs->AddNeedValue(g_emNeedType::Practice, npc->GetPropertySecond(u"NutritionToJingYuanK"_hash));
    }
  }
  if (m_fValue > -4) return;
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
  float v = slowAsleep(fall() * npc->GetPropertySecond(u"WaterConsumeConstant"_hash));
  if (m_fValue > 100) v *= 20;
  return v - npc->GetPropertySecond(u"NutritionWaterAutoRecover"_hash);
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
  // A building tagged Water, or more than 100 days played, refills the player's people below
  // instead of harming them.
  bool hasWater = world->Warehouse && world->Warehouse->GetBuildingCountByTag("Water") > 0;
  if (spared()) {
    m_fValue = 0;
  } else if (worldMode() == Mode::Fight || (mine && world->DayCount > 100) ||
             (npc->get_IsRealPlayerThing() && hasWater)) {
    m_fValue = 100;
  } else {
    starve();
  }
}

// --- Rest and fun ---

float RestNeed::GetSubValue() {
  if (npc->IsSleeping || needsNothing() || get_RealValue() <= 0 || npc->CheckHealthState(Health::Coma)) return 0;
  // Downed or dying people tire three times as fast: 0.1 becomes 0.3 before the personal factor.
  bool weak = npc->CheckHealthState(Health::Downed) || npc->CheckHealthState(Health::Dying);
  return fall() * (weak ? 3 : 1) * npc->GetPropertySecond(u"FatigueConsumeConstant"_hash);
}

void RestNeed::OnLevelChange(int level, int old) {
  writeOrder("TakeRest", level);
  if (level == 1) {
    if (npc->get_MoodData()) npc->get_MoodData()->RemoveMoodByGroup("Fatigue");
    return;
  }
  if (level == 4) {
    Command* command = npc->CheckCommandSingle("TakeRest");
    // DebugFix is called just when interruptFor really ended a job.
    if (interruptFor("TakeRest", "TakeRest", /*inFights=*/chases()) && command) command->DebugFix(npc);
  }
  // The numbering is reversed, as for hunger: level 2 gets Fatigue3, level 4 gets Fatigue1.
  npc->AddMood(level == 2 ? "Fatigue3" : level == 3 ? "Fatigue2" : "Fatigue1");
  if (level == 4 && old < 4) post(MessageId::Exhausted);
}

int FunNeed::GetLevel() const {
  float v = get_RealValue();
  return v >= 30 ? 1 : v >= 0.01f ? 2 : 3;
}

float FunNeed::GetSubValue() {
  bool unable = npc->CheckHealthState(Health::Dying) || npc->CheckHealthState(Health::Coma);
  if (npc->IsSleeping || needsNothing() || unable || npc->EnemyType == g_emEnemyType::Attacker || get_RealValue() <= 0)
    return 0;
  return fall() * npc->GetPropertySecond(u"HappyConsumeConstant"_hash);
}

void FunNeed::OnLevelChange(int level, int old) {
  writeOrder("GetFun", level);
  // Level 3 is the worst here, where the base would go on to 4.
  if (level < 3) return;
  interruptFor("GetFun", "GetFun");
  if (old < 3) post(MessageId::Bored);
}

void FunNeed::OnValueChange(float value, float old) {
  // Moods are renewed when the whole part changes: 49.9 to 50.1 adds Entertainment4, 50.2 to 50.7
  // nothing.
  if (int(value) == int(old) || value < 0) return;
  int joy = value >= 90 ? 6 : value >= 70 ? 5 : value >= 50 ? 4 : value >= 30 ? 3 : value >= 0.01f ? 2 : 1;
  npc->AddMood("Entertainment" + std::to_string(joy));
}

}  // namespace Tolvaran

#include "npc/mind/body_needs.inc"
