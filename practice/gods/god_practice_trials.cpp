// A god's state of mind, his people's resentment, and the tribulations that end both.
#include "defs/enums/npc_specail_flag.h"
#include "game/define/game_define.h"
#include "game/on_fight_map.h"
#include "npc/enums/need_type.h"
#include "npc/mind/mind_needs.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/enums/broken_neck_type.h"
#include "practice/enums/mind_state_level.h"
#include "practice/gods/god_ids.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/player_news.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/jobs/job_mgr.h"
#include "work/orders/give.h"
#include "work/orders/place_commands.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

using Mind = g_emMindStateLevel;

// Both countdowns start from this value. A countdown below 1 counts as not running, which is why
// the code tests for >= 1 instead of zero.
constexpr float WarningSeconds = 300;
constexpr const char *TrialOrder = "BrokenNeck", *TrialJob = "JobBrokenNeck";

// --- The mind ---

Mind GodPractice::get_MindStateLevel() const {
  // States up to 100 give level 0 and each further hundred gives one more: 250 becomes 249 / 100,
  // cut to 2. The clamp keeps very low and very high states inside the enum.
  return Mind(std::clamp(int((mindState() - 1) / 100), 0, int(Mind::Lv6)));
}

// Wit works both ways: at 10 it makes Lv1 last 100 / 10 + 3 = 13 days, but Lv3 only 400 / 100 = 4.
// Raising wit and luck to at least 1 keeps those divisors off zero.
float GodPractice::GetMindLevelUpDays(Mind level) const {
  const NpcPropertyMgr& own = *me->PropertyMgr;
  const float wit = own.get_Intelligence();
  switch (level) {
    case Mind::Lv0: return 3;
    case Mind::Lv1: return wit * wit / 10 + 3;
    case Mind::Lv2: return 50 / (15 - own.get_Charisma());
    case Mind::Lv3: return 400 / (std::max(wit, 1.f) * std::max(wit, 1.f));
    case Mind::Lv4: return 10;
    case Mind::Lv5: return 100 / std::max(own.get_Luck(), 1.f);
    default: return 0;
  }
}

bool GodPractice::mindMayDeepen() const {
  using Mode = g_emPracticeBehaviourKind;
  NpcPractice& practice = *me->get_Practice();
  // The state must have filled the hundred of the deepest level reached so far, so at Lv2 it takes
  // 300. The level's own rule in the switch comes on top of that.
  if (mindState() < float(int(MindStateMaxLevel) + 1) * 100 ||
      practice.get_GongStateLevel() < GameDefine::sMindStateLevel2Logic.get(MindStateMaxLevel)->Stage)
    return false;
  const bool fasting = me->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_MINDHOLD);
  switch (MindStateMaxLevel) {
    case Mind::Lv0: return practice.PracticeMode == Mode::God_Indulge;
    case Mind::Lv1: return fasting && moodComplexity() < 50;
    case Mind::Lv2: return practice.PracticeMode == Mode::God_Renunciation && divinity() > 20;
    case Mind::Lv4: return fasting && moodComplexity() < 10;
    case Mind::Lv5: return practice.PracticeMode == Mode::God_Indulge && divinity() < 40;
    default: return true;
  }
}

void GodPractice::deepenMind(float dt) {
  if (MindStateMaxLevel == Mind::Lv6) return;
  // One call in which the conditions fail throws away the progress, so the days have to pass
  // unbroken.
  if (!mindMayDeepen())
    MindLevelUpValue = 0;
  else if ((MindLevelUpValue += dt) >= GetMindLevelUpDays(MindStateMaxLevel) * DaySeconds)
    MindStateLevelLevelUp();
}

void GodPractice::MindStateLevelLevelUp() {
  MindLevelUpValue = 0;
  if (MindStateMaxLevel >= Mind::Lv6) return;
  // The level rises first because the need, the news and the gain of GodPower below read the new
  // one.
  MindStateMaxLevel = Mind(int(MindStateMaxLevel) + 1);
  if (auto need = as<MindStateNeed>(me->Needs->GetNeed(g_emNeedType::MindState))) need->MindLevelUp();
  PlayerNews::message(MessageId::MindDeepened, me, GameDefine::sMindStateLevel2Logic.get(MindStateMaxLevel)->Display);
  me->Needs->AddNeedValue(g_emNeedType::GodPower, float(MindStateMaxLevel));
}

// --- Resentment ---

void GodPractice::growResentment(float dt) {
  // Only the excess counts, as a share of the limit: 150 against 100 adds 0.5 * 0.01 = 0.005 per
  // unit of dt. Several breaches add up, and a limit of 0 is divided by as 1.
  auto resent = [&](float count, float limit) {
    if (count > limit) AddObsession((count - limit) / std::max(limit, 1.f) * 0.01f * dt);
  };
  resent(float(Population), get_SafePopulation());
  resent(float(CostPopulation), float(Population));
  resent(float(Population), float(get_MaxPopulation()));
  resent(float(lisCoreBelievers.Count()), float(get_MaxCoreBelieverCount()));
}

void GodPractice::AddObsession(float v) {
  if (onFightMap()) return;
  Obsession += v;
  // Obsession may go on growing past 100 during the countdown; the second test keeps that from
  // restarting it.
  if (Obsession < 100 || FaithJieColdDown >= 1) return;
  PlayerNews::message(MessageId::FaithTrialNears, me);
  FaithJieColdDown = WarningSeconds;
}

// --- Tribulations ---

void GodPractice::HaveToFeisheng() {
  auto order = as<CommandBrokenNeck>(me->CheckCommandSingle(TrialOrder, false));
  const bool running = order && BrokenNeckType(order->brokenkind) == BrokenNeckType::GodPracticeFeisheng &&
                       me->JobEngine->IsInJob(TrialJob);
  // Refuses while a countdown runs, while NeedFeisheng is set, or while the job for this same kind
  // of trial is under way, so repeated calls give one warning.
  if (FeishengJieColdDown >= 1 || NeedFeisheng || running) return;
  PlayerNews::message(MessageId::GodhoodNears, me);
  FeishengJieColdDown = WarningSeconds;
}

void GodPractice::countDown(float dt) {
  if (!me->get_CanDoAction()) return;
  // The time is taken off inside the condition, so it runs down even when the trial can't begin
  // because the other countdown is not 0. Obsession then stays, and the next AddObsession that
  // finds it at 100 or more warns anew.
  if (FaithJieColdDown >= 1 && (FaithJieColdDown -= dt) < 1 && FeishengJieColdDown == 0) {
    FaithJieColdDown = 0;
    FaithJieBegin(me->Key, nullptr, int(BrokenNeckType::Faith));
  }
  // Unlike the countdown above, this one stands still on a fight map.
  if (FeishengJieColdDown >= 1 && !onFightMap() && (FeishengJieColdDown -= dt) < 1) {
    FeishengJieColdDown = 0;
    FaithJieBegin(me->Key, nullptr, int(BrokenNeckType::GodPracticeFeisheng));
  }
}

void GodPractice::beginTrial(int key, BuildingThing* building, int type, const List<Value>& params) {
  // An earlier order of this kind has to go first, so that the job is bound to the new one. The
  // kind is written into the order before the job is created from it.
  me->RemoveCommand(TrialOrder);
  auto order = give<CommandBrokenNeck>(me, key, building);
  if (!order) return;
  order->brokenkind = type;
  me->JobEngine->BeginJobImmediately(JobMgr::Instance->CreateJob(TrialJob, order, params));
}

void GodPractice::FaithJieBegin(int key, OrNull<BuildingThing> bdd, int type) {
  if (me->JobEngine->IsInJob(TrialJob)) return;
  // Only the Faith kind spends the resentment; an ascension begun through here leaves it as it
  // was.
  if (BrokenNeckType(type) == BrokenNeckType::Faith) FaithJieColdDown = Obsession = 0;
  beginTrial(key, bdd, type, {});
}

void GodPractice::FaithFeisheng(int key, OrNull<BuildingThing> bdd) {
  if (me->JobEngine->IsInJob(TrialJob)) return;
  // This way in skips the warning, so a countdown still running is cleared or countDown would
  // begin the trial once more.
  FeishengJieColdDown = 0;
  beginTrial(key, bdd, int(BrokenNeckType::GodPracticeFeisheng), {true});
}

void GodPractice::FaithJieSuc() {
  ++FaithJieCount;
  // Cleared again although the beginning did so, because AddObsession is not held back by a
  // running trial outside a fight map.
  FaithJieColdDown = Obsession = 0;
}

void GodPractice::FaithJieFailed() { me->get_Practice()->ThunderKill(); }

float GodPractice::GetPopulationThunderAddion() const {
  // Up to 299999 the result is 1, at 599999 it is 0.5, and from 1199999 on it stays at 0.25. The
  // added 1 keeps the divisor off zero when nobody is counted.
  return std::clamp(300000 / (OutspreadMgr::Instance->GetFaithNpcTianJieAbout(me.get()) + 1), 0.25f, 1.f);
}

}  // namespace Tolvaran
