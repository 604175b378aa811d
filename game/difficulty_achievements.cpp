// Achievements that a game earns under rules that the player took on. Each is decided once for each game.
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/immortal_achievement_def.h"
#include "game/world.h"
#include "story/messages/message_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "things/world_warehouse.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

using ACType = DifficultyMgr::ACType;
using Condition = ImmortalAchieventCondition;

enum class Measure { Flag, Value };
// In this order the first member that is set makes the kind of a condition.
struct Kind {
  ACType type;
  // Null for Build, SchoolLevel and EnemyKill, so isSet and CheckImmortalACondition have to handle
  // these in cases of their own before they reach for the member.
  int Condition::*member;
  const char* key;
  Measure measure = Measure::Flag;
  // What the condition's number is multiplied by before it is compared: a MinFiveBase of 3 asks
  // for 300, because SetMinFiveBase stores hundredths.
  int unit = 1;
};
// Rows follow the order of ACType without Unknow, because kindOf finds them by place: BornNpc is 1
// and has row 0, LeaderFavour is 19 and has row 18. A new kind has to go in at the same place in
// both.
constexpr Kind Kinds[] = {
    {ACType::BornNpc, &Condition::BornNpcLive, "BornNpcLive"},
    {ACType::KillYaoShou, &Condition::KillYaoShou, "KillYaoShou"},
    {ACType::WalkTrade, &Condition::BuyTradeRate, "BuyTradeRank", Measure::Value},
    {ACType::SchoolTrade, &Condition::BuySchoolRate, "BuySchoolTradeRate", Measure::Value},
    {ACType::GLevel, &Condition::gLevel, "GLevel", Measure::Value},
    {ACType::Build, nullptr, nullptr},
    {ACType::SchoolLevel, nullptr, nullptr},
    {ACType::FlyGod, &Condition::God, "FlyGod"},
    {ACType::Submiss, &Condition::Submiss, "Submission"},
    {ACType::MinFiveBase, &Condition::MinFiveBase, "MinFiveBase", Measure::Value, 100},
    {ACType::DragonHoleStay, &Condition::DragonHoleStayDay, "DragonHoleStay", Measure::Value, 600},
    {ACType::LongDie, &Condition::LongDie, "LongDie"},
    {ACType::FengDie, &Condition::FengDie, "FengDie"},
    {ACType::ZLDie, &Condition::ZLDie, "ZLDie"},
    {ACType::EnemyKill, nullptr, nullptr},
    {ACType::OutsMinLevel, &Condition::OutsMinLevel, "OutsMinLevel", Measure::Value},
    {ACType::MainTask, &Condition::MainTask, "MainTask"},
    {ACType::LingShouKillYaoShou, &Condition::LingShouKillYaoShou, "LingShouKillYaoShou", Measure::Value},
    {ACType::LeaderFavour, &Condition::LeaderFavour, "LeaderFavour", Measure::Value},
};
// Not for Unknow, which is 0 and would ask for row -1.
const Kind& kindOf(ACType type) { return Kinds[int(type) - 1]; }

bool isSet(const Condition& c, const Kind& kind) {
  switch (kind.type) {
    case ACType::Build: return !c.Build.empty();
    case ACType::SchoolLevel: return c.SchoolLevel > g_emSchoolLevel::None;
    case ACType::EnemyKill: return !c.EnemyKill.empty();
    default: return c.*kind.member > 0;
  }
}

Str killKey(const Str& enemyType) { return "KE_" + enemyType; }
constexpr int KillBits = 15;  // the needed kills stand above the kills so far

// A Day of 1 or more is the deadline, and Year is then not looked at; otherwise a Year of 0 or
// more is. The day itself is already too late: with Day 30 this holds from DayCount 30 on.
bool deadlinePassed(const Condition& c) {
  auto world = World::Instance.get();
  if (!world) return false;
  return c.Day >= 1 ? world->DayCount >= c.Day : c.Year >= 0 && world->YearCount >= c.Year;
}

bool schoolReached(g_emSchoolLevel level) { return SchoolMgr::Instance && SchoolMgr::Instance->Level >= level; }

}  // namespace

// With several members set only the first in Kinds counts: a condition with BornNpcLive and
// KillYaoShou is a BornNpc one, and KillYaoShou is not looked at.
ACType ImmortalAchieventCondition::GetACType() const {
  for (auto& kind : Kinds)
    if (isSet(*this, kind)) return kind.type;
  return ACType::Unknow;
}

Dict<Str, List<Str>> DifficultyMgr::ConstraintAchievement;
Dict<Str, Set<Str>> DifficultyMgr::BuildAchievement;
Dict<ACType, Set<Str>> DifficultyMgr::ACTypeAcievement;

// The indexes only say which achievements to test when something happens, not whether they are
// met. One with conditions of two kinds stands under both.
void DifficultyMgr::indexAchievements() {
  ConstraintAchievement = Dict<Str, List<Str>>::make();
  BuildAchievement = Dict<Str, Set<Str>>::make();
  ACTypeAcievement = Dict<ACType, Set<Str>>::make();
  for (auto& [name, unused] : IAchievement.ForEachKey()) {
    auto def = IAchievement.GetDef(name);
    if (def->Constraint.Count() == 1) ConstraintAchievement[def->Constraint[0]].Add(name);
    for (auto& condition : def->Condition) {
      ACType type = condition->GetACType();
      if (type == ACType::Build)
        BuildAchievement[condition->Build].Add(name);
      else if (type != ACType::Unknow)
        ACTypeAcievement[type].Add(name);
    }
  }
}

void DifficultyMgr::succeed(ACType kind) {
  ac->SetSuccess(kindOf(kind).key);
  CheckAcType(kind);
}

void DifficultyMgr::raise(ACType kind, int value) {
  if (ac->SetStateV(kindOf(kind).key, value)) CheckAcType(kind);
}

void DifficultyMgr::BornNpcDie() {
  ac->SetFail(kindOf(ACType::BornNpc).key);
  CheckAcType(ACType::BornNpc);
}

void DifficultyMgr::SetEnemyNeedKill(const Str& enemyType, int c) {
  // Puts the need in the upper bits, with no kills below: 3 needed gives 3 << 15 = 98304. Up to
  // 65535 needed fit an int.
  if (!enemyType.isNull()) ac->SetStateV(killKey(enemyType), c << KillBits);
}

void DifficultyMgr::AddEnemyKill(const Str& enemyType) {
  if (enemyType.isNull()) return;
  int kills = ac->GetStateV(killKey(enemyType));
  // A state of 0 means that no number of kills was asked for, so such enemies aren't counted.
  // Otherwise the count in the lower bits grows by one, from 98304 to 98305.
  if (kills > 0 && ac->SetStateV(killKey(enemyType), kills + 1)) CheckAcType(ACType::EnemyKill);
}

void DifficultyMgr::FinishMainTask(int id) {
  if (id >= 105 && id <= 108) succeed(ACType::MainTask);
}

// 0 if we know of none who lives.
static int leaderOf(int school) {
  auto account = TradeMgr::Instance ? TradeMgr::Instance->SchoolTrade->Get(school, false) : nullptr;
  return account && account->HasLiveLeader() ? account->Leader->lseed : 0;
}

void DifficultyMgr::UpdateLeaderFavour(int lseed) {
  int school = JianghuMgr::JHNpcLocaltionSeed2School(lseed);
  if (school >= 1 && leaderOf(school) == lseed) UpdateLeaderFavour();
}

// One bit for each sect whose leader has been won over.
void DifficultyMgr::UpdateLeaderFavour() {
  constexpr int Sects = 12;
  // Starts from the stored bits, so a leader once won over still counts after his favour drops or
  // he dies. Sects 1 and 3 give 2 + 8 = 10, all twelve give 8190.
  int won = ac->GetStateV(kindOf(ACType::LeaderFavour).key);
  for (int school = 1; school <= Sects; ++school)
    if (JHNpcData* leader = JianghuMgr::Instance->GetKnowNpcData(leaderOf(school)); leader && leader->favour >= 100)
      won |= 1 << school;
  raise(ACType::LeaderFavour, won);
}

void DifficultyMgr::CheckAcType(ACType kind, const Str& p) {
  auto names = kind == ACType::Build ? BuildAchievement.get(p) : ACTypeAcievement.get(kind);
  for (auto& name : names) CheckImmortalAchievement(name);
}

void DifficultyMgr::CheckAllImmortalAcheventment() {
  for (auto& [name, def] : IAchievement.ForEachKey()) CheckImmortalAchievement(name);
}

void DifficultyMgr::CheckImmortalAchievement(const Str& name) {
  auto def = IAchievement.GetDef(name);
  if (!def || !IsUnsure(name)) return;
  // Unlocked before, perhaps in another game: it only gets noted, so that it isn't tested again.
  if (AchievementMgr::isUnlocked(def->Achievement)) {
    alreadyUnlock.Add(name);
    return;
  }
  int result = CheckImmortalAchievementCondition(def);
  if (result > 0) MarkUnlock(def);
  if (result < 0) MarkFail(def, false);
}

bool DifficultyMgr::meetsRules(ImmortalAchievementDef* def) const {
  // An unknown LevelNeed asks for no points, but an unknown rule in Constraint counts as not met.
  auto level = ILevel.GetDef(def->LevelNeed);
  return (!level || ImmortalPoint >= level->Point) &&
         std::all_of(def->Constraint.begin(), def->Constraint.end(), [](const Str& name) {
           auto constraint = IConstraints.GetDef(name);
           return constraint && IsConstraintActive(constraint);
         });
}

int DifficultyMgr::CheckImmortalAchievementCondition(ImmortalAchievementDef* def) {
  if (!meetsRules(def)) return -1;
  if (!def->Condition) return 0;
  // The first condition that isn't met decides, so results of 1, 0 and -1 in this order give 0,
  // and the failure shows only once the second is met.
  for (auto& condition : def->Condition)
    if (int result = CheckImmortalACondition(condition); result != 1) return result;
  return 1;
}

int DifficultyMgr::CheckImmortalACondition(ImmortalAchieventCondition* c) {
  ACType type = c->GetACType();
  if (type == ACType::Unknow) return 1;
  auto& kind = kindOf(type);
  bool late = deadlinePassed(*c);
  // Here the deadline is the goal: with nothing recorded the condition is open before it and met
  // from then on. For the kinds below the same deadline means failure.
  if (type == ACType::BornNpc) {  // nobody may have died until then
    int known = ac->CheckCondition(kind.key);
    return known ? known : late;
  }
  // Comes before any look at the goal, so a goal counts only if it was checked in time.
  if (late) return -1;
  switch (type) {
    case ACType::Build: return World::Instance->Warehouse->GetBuildingCount(c->Build) > 0;
    case ACType::SchoolLevel: return schoolReached(c->SchoolLevel);
    case ACType::EnemyKill: {
      // With 3 needed the third kill makes 98307: 98307 >> 15 is 3, and the lower 15 bits are 3 as
      // well.
      int kills = ac->GetStateV(killKey(c->EnemyKill));
      return kills > 0 && kills >> KillBits == (kills & ((1 << KillBits) - 1));
    }
    default:
      return kind.measure == Measure::Flag ? ac->CheckCondition(kind.key)
                                           : ac->CheckStateV(kind.key, c->*kind.member * kind.unit);
  }
}

void DifficultyMgr::MarkUnlock(ImmortalAchievementDef* def) {
  alreadyUnlock.Add(def->Name);
  AchievementMgr::unlock(def->Achievement);
}

void DifficultyMgr::MarkFail(ImmortalAchievementDef* def, bool setOnly) {
  alreadyFail.Add(def->Name);
  if (!setOnly) AddAchievemetFailNotify(def);
}

void DifficultyMgr::AddAchievemetFailNotify(ImmortalAchievementDef* def) {
  constexpr int CanNoLongerBeEarned = 10033;
  // A game that lacks the rule or the points could not have earned it, so there is no loss to tell
  // of. Achievements with several rules or none also fail in silence.
  if (def->Constraint.Count() != 1 || !meetsRules(def) || AchievementMgr::isUnlocked(def->Achievement)) return;
  auto watch = GameWatch::Instance();
  AchievementData* data = watch->Achievement->GetAchievementData(def->Achievement);
  if (data && (!data->HardCore || watch->Mode == g_emGameMode::HardCore))
    MessageMgr::Instance->AddMessage(CanNoLongerBeEarned, {}, data->Name);
}

// What a file says that its sect has done earns nothing: it may be a stranger's. Of the player's own saves nothing is
// left to earn by that, as it was earned before they were made. But whoever has reached nothing here yet may have
// brought them from another computer.
void DifficultyMgr::settleLoaded() {
  // Taking the source away makes this work once for each load; a new game has None and leaves.
  const Source source = std::exchange(loadedFrom_, Source::None);
  if (source == Source::None) return;
  const bool mayCount = source == Source::Journey || AchievementMgr::isPlayerNewHere();
  for (auto& [name, unused] : IAchievement.ForEachKey())
    if (IsUnsure(name) && CheckImmortalAchievementCondition(IAchievement.GetDef(name)) > 0)
      mayCount ? CheckImmortalAchievement(name) : void(alreadyFail.Add(name));
}

// Save doesn't write the two sets, so a load rebuilds them. Goals already met are left undecided,
// for settleLoaded to judge once the game runs. Constraints and ImmortalPoint must be set before,
// or achievements that ask for rules or points would count as failed.
void DifficultyMgr::MakeAlreadyFailAndUnlock() {
  for (auto& [name, unused] : IAchievement.ForEachKey()) {
    auto def = IAchievement.GetDef(name);
    if (AchievementMgr::isUnlocked(def->Achievement))
      alreadyUnlock.Add(name);
    else if (CheckImmortalAchievementCondition(def) < 0)
      MarkFail(def, true);
  }
}

}  // namespace Tolvaran
