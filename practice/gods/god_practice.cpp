/*
 * Runs the life of a god in time: each step first settles pending changes of title, guardians and
 * relic, then lets faith flow in from the people and out again as ling. Population and core
 * believers are changed by separate calls, within limits that come from the npc's properties. A
 * change of population can also alter the god's name. Such a change only marks the title as
 * outdated, and the next full step rebuilds it and spreads the news.
 */
#include "practice/gods/god_practice.h"

#include "assets/tf_mgr.h"
#include "core/files/tab_table.h"
#include "core/log/assert.h"
#include "core/text/name_hash.h"
#include "core/text/string_util.h"
#include "defs/enums/gong_kind.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_sex.h"
#include "npc/enums/npc_title_type.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/gods/god_ids.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "things/player_news.h"
#include "world/outer/outspread_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using NamePart = g_emGodPractice_GodNamePart;

GodPractice::GodPractice() : GodName(List<Str>::make()), WishRecord{0, 0, 0} {
  // One empty slot for each part from Chengdu to Houzui. None has no slot, so a part is found at
  // its number less one.
  for (int part = 1; part < int(NamePart::_Count); ++part) GodName.Add(Str());
}

GodPractice* GodPractice::of(OrNull<Npc> npc) {
  return npc && npc->get_GongKind() == g_emGongKind::God ? npc->get_Practice()->GodPracticeData.get() : nullptr;
}

void GodPractice::Init(Npc* n) {
  me = n;
  if (GongDef* gong = me->get_Practice()->get_Gong())
    for (auto& name : gong->GodGuards) UnLockGodGuard(name, false, {}, true);
}

void GodPractice::Step(float dt) {
  // Nothing runs for about the first five seconds, and the step that uses up the wait returns as
  // well.
  if (runwait > 0) {
    runwait -= dt;
    return;
  }
  // Several changes of the name between two steps lead to one title and one message.
  if (std::exchange(needUpdateTitle, false)) {
    // Must come before the message, which takes the name that this rebuild leaves in the cache.
    me->AddTitle(GetGodName(true), 0, g_emNpcTitleType::GodName, 4, TFMgr::Get("神名"), true);
    PlayerNews::message(MessageId::NewGodName, me, GetGodName());
  }
  DoGuardEffect();
  if (NeedFeisheng) FaithFeisheng(me->Key, me->InBuilding.get());
  if (std::exchange(NeedUpdateFabao, false)) UpdateGodFabaoData();
  ListenGodWish(dt);
  FaithAutoAdd(dt);
  growResentment(dt);
  countDown(dt);
  turnFaithIntoLing(dt);
  deepenMind(dt);
}

float GodPractice::divinity() const { return me->Needs->GetNeedValue(g_emNeedType::GodPower); }
float GodPractice::mindState() const { return me->Needs->GetNeedValue(g_emNeedType::MindState); }
float GodPractice::moodComplexity() const { return me->get_MoodData() ? me->get_MoodData()->get_MoodComplexity() : 0; }

void GodPractice::told(g_emEvent event, const List<Value>& objs) const {
  EventMgr::Instance->EventTrigger(event, me, objs);
}

// A god's deed ends by applying its modifier with the opposite scale. That must reach the dead too, or they would come
// back to life with the effects twice.
void GodPractice::lend(const Str& modifier, float scale) const {
  const Ref<ModifierBase> deed = ModifierMgr::Instance->NewModifier(modifierOf(modifier));
  if (!deed) return;
  deed->Version = ModifierBase::V;
  me->PropertyMgr->AddModifier(deed, scale, false, 1, true);
}

void GodPractice::lendMagic(const Str& magic, bool unapply) const {
  if (magic.empty()) return;
  if (unapply)
    me->get_Practice()->RemoveMagic(magic);
  else
    me->get_Practice()->AddMagic(magic);
}

// --- Faith ---

float GodPractice::AddFaith(float v) {
  // NaN is dropped because it would pass through the clamp and spoil Faith for good. The result is
  // the amount asked for, not the change: with Faith 5, -8 leaves 0 and returns -8.
  if (!std::isnan(v)) Faith = std::clamp(Faith + v, 0.f, std::numeric_limits<float>::max());
  return v;
}

float GodPractice::GetMoodComplexityEffect() const {
  return GameDefine::GetValueByMap(GameDefine::MoodComplexity2PracticeEffect, moodComplexity())[0];
}

// Grows with the square of the belief: 0.5 at stage 4 gives 0.25 * 10 * 4 = 10.
float GodPractice::GetCoreBelieverFaith(float believe) const {
  return believe * believe * 10 * float(me->get_Practice()->get_LogicStage());
}

void GodPractice::FaithAutoAdd(float dt) {
  // The first two amounts are per day, a tenth of a point for each of the people, and are brought
  // to seconds here; that of the core believers is per second already.
  float base = OutspreadMgr::Instance->GetNpcFaithAddPerDay(me) / DaySeconds + float(Population) / 10 / DaySeconds;
  for (auto& believer : lisCoreBelievers) base += GetCoreBelieverFaith(believer->belive);
  // The factors multiply, so one at 0 stops the gain: a divinity of 100 does so, while 75 gives a
  // factor of 1.
  AddFaith(base * GetMindStateEffect() * GetGodPowerEffect() * GetMoodComplexityEffect() * GetGodFabaoEffect() *
           (1 + me->GetProperty("GodCity_PracticeEffect")) * dt);
}

void GodPractice::turnFaithIntoLing(float dt) {
  const float most = me->get_MaxLing(), missing = most - me->get_LingV();
  if (missing <= 0 || Faith < 1 || me->IsNoRecoverLing()) return;
  const float lingPerFaith = me->GetPropertySecond(u"GodPractice_LingConvert"_hash);
  // Also keeps the division below from a zero divisor.
  if (lingPerFaith <= 0) return;
  // Ling per second, held back by what is missing, by a hundredth of the maximum and by what the
  // faith can pay. With 300 missing of 1000, Faith 2 and 3 ling for each point, that is 6 ling for
  // 2 faith.
  const float rate = std::min({missing, most * 0.01f, Faith * lingPerFaith});
  me->AddLing(rate * dt);
  AddFaith(-rate / lingPerFaith * dt);
}

// --- People ---

int GodPractice::get_MaxCoreBelieverCount() const {
  return int(me->GetPropertySecond(u"GodCity_MaxCoreBeliever"_hash));
}
int GodPractice::get_MaxPopulation() const { return int(me->GetPropertySecond(u"GodCity_MaxResident"_hash)); }
float GodPractice::get_SafePopulation() const {
  return float(GameDefine::sMindStateLevel2Logic.get(get_MindStateLevel())->SafePopulation);
}

int GodPractice::AddPopulation(int v) {
  // Reads Population at the time of the call, so it gives the old level before the change and the
  // new one after it.
  auto scale = [this] { return GameDefine::GetValueByMap(GameDefine::Population2NameLevel, Population); };
  // A negative maximum counts as 0, since the clamp needs an upper bound that is not below the
  // lower.
  const int most = GodCityArea >= 1 ? std::max(get_MaxPopulation(), 0) : PeopleWithoutCity, before = scale();
  // Summed in 64 bits so that a large v cannot overflow. If the maximum has fallen, even a v of 0
  // brings the number down to it.
  Population = int(std::clamp<int64_t>(int64_t(Population) + v, 0, most));
  if (scale() != before) UpdateGodName(NamePart::Guimo, scale());
  return Population;
}

void GodPractice::AddLittlePopulation(float add) {
  // Only whole people move and the rest waits: 0.4 three times adds one and keeps 0.2. Rounding is
  // downwards, so -0.3 from an empty cache takes one away and keeps 0.7.
  const float whole = std::floor(AddPopulationCache += add);
  if (whole == 0) return;
  AddPopulationCache -= whole;
  // Limited first, because converting a float beyond the range of int is undefined.
  AddPopulation(int(std::clamp(whole, -1e9f, 1e9f)));
}

void GodPractice::AddCoreBeliever(Npc* npc, float belive) {
  // With no place left the newcomer is dropped without a message.
  if (lisCoreBelievers.Count() >= get_MaxCoreBelieverCount()) return;
  const Str sect = npc->SchoolID > 0 ? SchoolGlobleMgr::Instance->GetSchoolName(npc->SchoolID) : Str();
  auto believer = make<GCityCoreBeliever>();
  believer->name = npc->GetName();
  believer->age = int(npc->PropertyMgr->Age);
  believer->desc = TFMgr::Get("性别：{0}\n年龄：{1:N0}\n门派：{2}",
                              {TFMgr::Get(npc->PropertyMgr->Sex == g_emNpcSex::Male ? "男" : "女"),
                               npc->PropertyMgr->Age, sect.empty() ? TFMgr::Get("无") : sect});
  believer->dayadd = World::Instance->DayCount;
  believer->belive = belive;
  believer->rolep = Stage::Get().DescribePortrait(npc);
  lisCoreBelievers.Add(believer);
  AchievementMgr::check(g_emAchievementCountKind::CoreBeliever, float(lisCoreBelievers.Count()),
                        me->get_Practice()->get_Gong()->Name);
  told(g_emEvent::GodPracticeBelieveChanged);
}

void GodPractice::AddCoreBelieverBelive(int index, float v) {
  GException::G_Assert(index >= 0 && index < lisCoreBelievers.Count(), "no such core believer");
  float& belief = lisCoreBelievers[index]->belive;
  // Belief stays within 0 and 1, so 0.9 with 0.3 added ends at 1.
  belief = std::clamp(belief + v, 0.f, 1.f);
  told(g_emEvent::GodPracticeBelieveChanged);
}

// --- The name ---

Str GodPractice::GetGodName(bool rebuild) {
  // Empty parts are left out, and the others are joined in the order of the enum. The result is
  // kept until a part changes or a rebuild is asked for.
  if (!rebuild && !tempGodName.empty()) return tempGodName;
  tempGodName = "";
  for (auto& part : GodName)
    if (!part.empty())
      tempGodName = tempGodName.empty() ? part : tempGodName + TFMgr::Instance->get_SpaceConnectStr() + part;
  return tempGodName;
}

// The table has one row for each of the first three parts, and one for each of three levels of the others.
void GodPractice::UpdateGodName(NamePart part, int level) {
  GException::G_Assert(part > NamePart::None && part < NamePart::_Count, "no such part of a god's name");
  const int first = int(NamePart::Yuanwang);
  // Lingyu, the fifth part, at level 2 is row 4 + 3 * 1 + 2 = 9. The level must be 0 to 2, or the
  // row belongs to another part; the first three parts ignore it.
  const int row = int(part) < first ? int(part) : first + 3 * (int(part) - first) + level;
  const auto table = PracticeMgr::Instance->GetGodNameCacheTable();
  const Str cell = table ? table->GetValue(row, 1, Str()) : Str();
  const auto words = splitText(cell, ",");
  if (words.size() < 2) return KLog::Err("Settings/Practice/GodPractice/GodName.txt: row {0} has no words", row);
  // The first word is passed over, which is why a cell needs at least two.
  GodName[int(part) - 1] = Str(words[World::RandomRange(1, int(words.size()))]);
  tempGodName = nullptr;
  needUpdateTitle = true;
}

}  // namespace Tolvaran

#include "practice/gods/god_practice.inc"
