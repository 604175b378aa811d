// The moments that bring offers, and the queue in which these wait.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/random/weight_random.h"
#include "core/text/string_util.h"
#include "defs/most_made.h"
#include "game/define/game_define.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "practice/enums/gong_stage_level.h"
#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_trigger_type.h"
#include "story/events/game_event_mgr.h"
#include "story/mutations/mutation_card.h"
#include "story/mutations/mutation_catalog.h"
#include "story/mutations/mutation_mgr.h"
#include "story/mutations/mutation_offers.h"
#include "story/mutations/seeded_draws.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {
namespace {

using Trigger = g_emMutationTriggerType;
using History = MutataionRecordData::MutationTriggerData;

// Most games leave most triggers out, so this is no error.
void noteNotChosen(Trigger trigger) { KLog::Dbg(TFMgr::Get("{0} 天道未选择，无法触发该天道!"), trigger); }

// How many offers of which extent, within what the trigger has left of its limits.
Dict<Str, int> TryFindExent(History* history, MutationExtentLimit* limit, const MutationExtentRandom& random) {
  Dict<Str, int> offers;
  Dict<g_emMutationExtent, int> drawn;
  // hasRoom leaves its numbers here so that possible can log why an extent was refused.
  int earlier = 0, now = 0, most = 0;  // of the extent last asked about
  // An unknown extent has no room, and one without a limit always has. Otherwise past offers,
  // those drawn in this call and the ones wanted must fit together: with a limit of 3, one earlier
  // and one drawn now, one more fits and two do not.
  auto hasRoom = [&](const Str& name, int more) {
    MutationExtentDef* def = MutationCatalog::extents.GetDef(name);
    if (!def || !limit || !limit->IsLimit(def->Extent, most)) return def != nullptr;
    earlier = history ? history->GetTriggerCount(def->Extent) : 0;
    now = drawn.get(def->Extent);
    return earlier + now + more <= most;
  };
  auto possible = [&](auto& entry) {
    bool room = hasRoom(entry->type, 1);
    KLog::Dbg(room ? "{0} weight is {1}." : "{0} weight is {1}. select:{2}+{3} >= {4}. false", entry->type, entry->w,
              earlier, now, most);
    return room;
  };
  const int count = std::min(random.Count, MostMade);
  if (!random.TypeDef.empty()) {
    // TypeDef is looked up among the extents, so it holds the name of an extent. A fixed extent is
    // granted in full or not at all: if 3 are wanted and 2 would fit, none is offered.
    if (count > 0 && hasRoom(random.TypeDef, count)) offers[random.TypeDef] = count;
    return offers;
  }
  for (int i = 0; i < count; ++i) {
    KLog::Dbg("Start Select Extent");
    auto chosen = WeightRander::Random(
        random.lstWTypes, possible, 0, [](auto& entry) { return entry->w; }, MutationStream);
    // Once no entry is possible, the offers drawn so far stand, though they are fewer than Count.
    if (!chosen) break;
    KLog::Dbg("Start Select Extent Result is {0}", chosen->type);
    // Has to be raised before the next draw, as hasRoom counts it against the limit.
    ++drawn[MutationCatalog::extentNamed(chosen->type)];
    ++offers[chosen->type];
  }
  return offers;
}

// Shifts a type's base weight by how often it was drawn before. With a base of 10, a correction of
// 5, HitIncrement -2, MissIncrement 1 and 3 hits in 8 draws, the weight is 15 - 6 + 5 = 14.
int correctedWeight(const WeightCorrectRuleInfo& rule, Trigger trigger, MutataionRecordData::ExtentData* history,
                    bool log) {
  CorrectInfo* correction = rule.GetCorrectInfo(trigger);
  if (!correction) return rule.BaseWeight;
  int weight = rule.BaseWeight + correction->Base;
  if (!history) {
    if (log) KLog::Dbg("{0}.Weight is {1}", rule.Type, weight);
    return weight;
  }

  auto* own = history->GetTypeData(rule.Type);
  int draws = history->TriggerCount, last = own ? own->LastTrigger : 0, allHits = own ? own->TriggerCount : 0;
  // LastTrigger is compared with the number of draws, so a streak counts only if the latest draw
  // was a hit.
  int streak = own && last == draws ? own->HitStreak : 0;
  // A cap below 1 means that there is no cap.
  auto capped = [](int count, int most) { return most >= 1 ? std::min(count, most) : count; };
  int hits = capped(correction->ZeroHitIfMiss >= 1 ? streak : allHits, correction->MaxHitIncrement);
  // With ZeroMissIfHit, misses count from the last hit only: 8 draws with the last hit at 6 give 2
  // misses. Without it, all draws that were no hits count, and a type never drawn has missed them
  // all.
  int misses = capped(draws - (correction->ZeroMissIfHit >= 1 ? last : allHits), correction->MaxMissIncrement);
  weight += correction->HitIncrement * hits + correction->MissIncrement * misses;
  if (log)
    KLog::Dbg("{0}.Weight is {1}. hitCount:{2} missCount:{3} hitStreak:{4} missStreak:{5}", rule.Type, weight, allHits,
              draws - allHits, streak, draws - last);
  return weight;
}

MutationTypeDef* RandomMutationType(Trigger trigger, History* history, const MutationExtentDef& extent) {
  auto* ofExtent = history ? history->GetExtentData(extent.Name) : nullptr;
  auto weigh = [&](auto& rule) { return correctedWeight(*rule, trigger, ofExtent, false); };
  auto possible = [&](auto& rule) {
    if (rule->BaseWeight < 0) KLog::Dbg("{0}.BaseWeight<0, false", rule->Type);
    // A negative BaseWeight shuts a type out, whatever its corrections would add. Weights are
    // logged in this test and not in weigh, so that each does not appear twice.
    return rule->BaseWeight >= 0 && correctedWeight(*rule, trigger, ofExtent, true) > 0;
  };
  KLog::Dbg("Start RandomMutationType For {0} + {1}", trigger, extent.Name);
  auto chosen = WeightRander::Random(extent.WeightCorrectRuleInfo, possible, 0, weigh, MutationStream);
  KLog::Dbg("RandomMutationType For {0} + {1}. Result is {2}", trigger, extent.Name, chosen ? chosen->Type : "null");
  return chosen ? MutationCatalog::types.GetDef(chosen->Type) : nullptr;
}

Str announcement(const Str& pattern, Npc* npc) {
  if (pattern.empty()) return {};
  SchoolMgr& sect = *SchoolMgr::Instance;
  std::string text = replaceAll(pattern.str(), "[SCHOOL]", sect.Created ? sect.get_Name() : Str());
  return replaceAll(text, "[NPC]", npc ? npc->GetName() : Str());
}

}  // namespace

// Overwrites the figures of the last look at the sect, so whoever needs the old ones must read
// them before the call.
void MutationMgr::noteSchool() {
  SchoolMgr& sect = *SchoolMgr::Instance;
  CVar->LastMutationSchoolLevel = GameEventMgr::enemyLevel();
  CVar->LastMutationSchoolScore = sect.get_Score();
  CVar->LastMutationSchoolFs = sect.get_FengShui();
  CVar->LastMutationSchoolPrestige = sect.PrestigeRank;
}

void MutationMgr::OnGameStart(Thing*, const List<Value>&) {
  // Only the first start sets StartDay, from which OnDayChange counts. Later calls leave it and
  // the sect's figures alone.
  if (!std::exchange(CVar->Started, true)) {
    CVar->StartDay = World::Instance->DayCount;
    noteSchool();
  }
  if (!Rule->StartGame) return noteNotChosen(Trigger::TaiShi);
  TryTrigger(nullptr, Trigger::TaiShi, Rule->StartGame->Limit, Rule->StartGame->Extent);
  // Makes ready everything that is queued, not only the next offer.
  OnPrepareSecondPhaseData(true);
}

void MutationMgr::OnDayChange(Thing*, const List<Value>&) {
  if (!running() || !Rule->Time) return;
  int today = World::Instance->DayCount, days = today - CVar->StartDay;
  // No offer comes on the starting day itself, and LastMutationDay keeps a second call on the same
  // day from bringing more.
  if (days < 1 || CVar->LastMutationDay >= today) return;
  for (auto& entry : Rule->Time->Days)
    if (entry->PerDay > 0 && days % entry->PerDay == 0)
      TryTrigger(nullptr, Trigger::TaiZhong, Rule->Time->Limit, entry->Extent);
  CVar->LastMutationDay = today;
}

// Only a level that was never reached before brings an offer.
void MutationMgr::OnSchoolScoreUpdate() {
  if (!running()) return;
  // The old level and score are read before noteSchool replaces them. If the sect once reached
  // level 5, fell to 3 and now rises to 4, no offer comes. A rise to 7 brings offers for levels 6
  // and 7 only.
  int before = CVar->LastMutationSchoolLevel, reached = std::max(CVar->MaxMutationSchoolLevel, before);
  float scoreBefore = CVar->LastMutationSchoolScore;
  noteSchool();
  int now = CVar->LastMutationSchoolLevel;
  CVar->MaxMutationSchoolLevel = std::max(reached, now);
  // Cards are fed with the plain change, falls and repeated levels included. The highest level
  // matters only for the offers.
  TryCheckMutationSchool(before, now, scoreBefore, CVar->LastMutationSchoolScore);
  if (reached < now) TryTriggerTaizhen(reached, now);
}

void MutationMgr::TryTriggerTaizhen(int prev, int target) {
  KLog::Dbg(TFMgr::Get("门望等级升级....., 可能会触发天道异动！"));
  if (!Rule->School) return noteNotChosen(Trigger::TaiZhen);
  // Every level passed is tried in turn, so a jump from 3 to 6 with PerLevel 2 tries at 4 and at
  // 6.
  for (int level = prev + 1; level <= target; ++level) {
    for (auto& entry : Rule->School->Score) {
      if (entry->PerLevel < 1 || level % entry->PerLevel != 0) continue;
      // One entry per level is enough. If it queued nothing, for example because its limit is
      // reached, the next entry gets its chance.
      if (TryTrigger(nullptr, Trigger::TaiZhen, Rule->School->Limit, entry->Extent)) break;
    }
  }
}

void MutationMgr::OnNpcFly(Thing* thing, const List<Value>&) {
  if (!running()) return;
  if (!thing) return KLog::Err("OnTaiXuTriggered t == null");
  // Counts as the step from God to God2. The new level goes first.
  OnStageLevelUpdate(as<Npc>(thing), g_emGongStageLevel::God2, g_emGongStageLevel::God);
}

void MutationMgr::OnStageLevelUpdate(Npc* target, g_emGongStageLevel newLevel, g_emGongStageLevel oldLevel) {
  if (!running() || !IsNpcCanTriggerMutation(target)) return;
  // Cards hear of every change of stage, falls too, while the offer below needs a rise.
  TryCheckMutationBrokenNeck(target, newLevel, oldLevel);
  if (oldLevel < newLevel) TryTriggerTaiXu(target, newLevel);
}

void MutationMgr::TryTriggerTaiXu(Npc* target, g_emGongStageLevel newLevel) {
  if (!Rule->StageLevelChange) return noteNotChosen(Trigger::TaiXu);
  for (auto& entry : Rule->StageLevelChange->LevelChangeInfos)
    if (entry->StageLevel == newLevel && World::RandomRate(entry->Rate, MutationStream))
      TryTrigger(target, Trigger::TaiXu, Rule->StageLevelChange->Limit, entry->Extent);
}

// Chooses the extents first and then a type for each offer, and tells whether anything was queued.
bool MutationMgr::TryTrigger(Npc* npc, Trigger type, MutationExtentLimit* limit, MutationExtentRandom* random) {
  if (!random) return false;
  // Looked up anew at each use, since AddTriggerData writes to the record in between and there may
  // be none before the first offer.
  auto history = [&] { return RecordData->GetTriggerRecord(type); };
  auto seed = [&] {
    // Worked out in uint32_t, so a large world seed wraps around instead of overflowing. It
    // depends on the world, the trigger and its count of offers, so the same state repeats the
    // same draw.
    return uint32_t(World::Instance->GlobleSeed) + int(type) * 3216 + (history() ? history()->TotalTriggerCount : 0);
  };
  SeededDraws draws(seed());
  bool queued = false;
  for (auto& [name, count] : TryFindExent(history(), limit, *random)) {
    // TryFindExent only returns names it found among the extents, so this lookup finds them again.
    MutationExtentDef* extent = MutationCatalog::extents.GetDef(name);
    for (int i = 0; i < count; ++i) {
      draws.reseed(seed());
      MutationTypeDef* kind = RandomMutationType(type, history(), *extent);
      // If no type can be drawn, the remaining offers of this extent are dropped, and the other
      // extents still get their turn.
      if (!kind) break;
      AddTriggerData(type, extent, kind, announcement(random->Desc, npc));
      queued = true;
    }
  }
  return queued;
}

// Goes past the limits and the draw of a type, but the offer is still recorded and so counts in
// later draws.
void MutationMgr::TestTrigger(Trigger trigger, const Str& extent, const Str& type) {
  MutationExtentDef* extentDef = MutationCatalog::extents.GetDef(extent);
  MutationTypeDef* typeDef = MutationCatalog::types.GetDef(type);
  if (!extentDef || !typeDef) return KLog::Err("There is no mutation of extent {0} and type {1}", extent, type);
  AddTriggerData(trigger, extentDef, typeDef, {});
}

void MutationMgr::AddTriggerData(Trigger type, MutationExtentDef* extent, MutationTypeDef* kind, const Str& desc) {
  // Must come first: the seed below reads the trigger's record, which exists only once something
  // has been recorded.
  RecordData->AddRecord(type, extent, kind);
  auto due = make<TriggerStartPhaseData>();
  due->Extent = extent->Name;
  due->TriggerType = type;
  due->Type = kind->Name;
  due->Desc = desc;
  due->Seed = int(uint32_t(World::Instance->GlobleSeed) + int(type) * 3125 +
                  RecordData->GetTriggerRecord(type)->TotalTriggerCount);
  m_TriggerStartPhaseDatas.Add(due);
}

// An offer is drawn as late as possible, so that it knows which cards were taken before it.
void MutationMgr::OnPrepareSecondPhaseData(bool makeAll) {
  // Without makeAll it stops as soon as one offer is ready, and does nothing if one is already
  // waiting. An offer that cannot be drawn does not count, so the next in the queue is tried.
  while (!m_TriggerStartPhaseDatas.empty() && (makeAll || m_TriggerPreparePhaseDatas.empty())) {
    Ref<TriggerStartPhaseData> due = m_TriggerStartPhaseDatas.first();
    // Taken off the queue before it is drawn, so an offer that fails is dropped and not tried
    // again.
    m_TriggerStartPhaseDatas.RemoveAt(0);
    // Has to stay in scope until RandomMutationData is done, as the offer is drawn under this
    // seed.
    auto draws = SeededDraws::unlessZero(due->Seed);
    Ref<MutationData> offer = RandomMutationData(due->TriggerType, due->Extent, due->Type);
    if (!offer) continue;
    offer->Desc = due->Desc;
    m_TriggerPreparePhaseDatas.Add(offer);
  }
}

void MutationMgr::OnTryShowTriggerUi(Card* card) {
  if (!SkipShowUI) Stage::Get().ShowWindow("Wnd_MutationMain", {card});
}

}  // namespace Tolvaran
