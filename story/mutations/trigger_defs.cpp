/*
 * Prepares the settings of triggers after they are read and answers questions about them. Parse
 * runs from MutationTriggerDef down through TriggerRule to the extents and limits, which turn
 * their texts into lists and numbers. IsLimit relies on that, so it must not be asked before
 * Parse. Several rules can be merged into one with takeOver.
 */
#include "story/mutations/trigger_defs.h"

#include "core/log/log.h"
#include "practice/enums/gong_stage_level.h"
#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_trigger_type.h"
#include "story/mutations/weight_list.h"

namespace Tolvaran {
namespace {

// Parts of a rule are optional, so empty references are skipped.
template <class... Parts>
void parseGiven(const Ref<Parts>&... parts) {
  ((parts ? parts->Parse() : void()), ...);
}

}  // namespace

void MutationExtentRandom::Parse() {
  lstWTypes = List<Ref<WRandom>>::make();
  // A fixed extent makes the weights meaningless, so the list stays empty.
  if (!TypeDef.empty()) return;
  for (auto& [name, weight] : readWeightList(Weight)) {
    lstWTypes.Add(make<WRandom>());
    lstWTypes.last()->type = name;
    lstWTypes.last()->w = weight.value_or(1);
  }
}

void MutationExtentLimit::Parse() {
  most_ = Dict<g_emMutationExtent, int>::make();
  for (auto& [name, most] : readWeightList(Limit)) {
    // "Middle,6; Deep" limits Middle to 6, while Deep is logged and gets no entry.
    if (most)
      most_[toValue<g_emMutationExtent>(name)] = *most;
    else
      KLog::Err("Settings/Mutation/MutationTrigger: the limit \"{0}\" gives no number for {1}", Limit, name);
  }
}

bool MutationExtentLimit::IsLimit(g_emMutationExtent extent, Out<int> limit) const {
  // An extent that a non-empty text doesn't name is unlimited; an empty text limits every extent.
  return most_.TryGetValue(extent, limit) || Limit.empty();
}

void MutationNormalTrigger::Parse() { parseGiven(Limit, Extent); }

void MutationDayTrigger::Parse() {
  parseGiven(Limit);
  for (auto& day : Days) parseGiven(day->Extent);
  Days.Sort([](auto& a, auto& b) { return a->PerDay > b->PerDay; });
}

void MutationSchoolScoreTrigger::Parse() {
  parseGiven(Limit);
  for (auto& score : Score) parseGiven(score->Extent);
  Score.Sort([](auto& a, auto& b) { return a->PerLevel > b->PerLevel; });
}

void MutationStageLevelChangeTrigger::Parse() {
  parseGiven(Limit);
  for (auto& change : LevelChangeInfos) parseGiven(change->Extent);
}

float MutationRerandomEffect::GetRate(int level) const {
  auto rates = KStringUtl::SplitArray<float>(Weight, ",");
  // Level 2 of "0.5,0.3,0.2" gives 0.3; a level outside the list gives 0.
  return level >= 1 && level <= int(rates.size()) ? rates[level - 1] : 0;
}

// RerandomEffect is left out because GetRate splits its text on each call.
void TriggerRule::Parse() { parseGiven(Time, School, NpcFly, StartGame, StageLevelChange); }

bool TriggerRule::has(g_emMutationTriggerType type) const {
  using enum g_emMutationTriggerType;
  switch (type) {
    case TaiShi: return StartGame;
    case TaiZhong: return Time;
    case TaiXu: return StageLevelChange;
    case TaiZhen: return School;
    case TaiXuan: return NoSelect > 0;
    case Haldorn: return RerandomEffect && !RerandomEffect->Weight.empty();
    case TaiJi: return ExpandRandomRange > 0;
    default: return false;
  }
}

// Parts are shared with the other rule, not copied. The wider range wins, whichever rule has it.
void TriggerRule::takeOver(const TriggerRule& other) {
  if (other.Time) Time = other.Time;
  if (other.School) School = other.School;
  if (other.NpcFly) NpcFly = other.NpcFly;
  if (other.StageLevelChange) StageLevelChange = other.StageLevelChange;
  if (other.StartGame) StartGame = other.StartGame;
  if (other.RerandomEffect) RerandomEffect = other.RerandomEffect;
  ExpandRandomRange = std::max(ExpandRandomRange, other.ExpandRandomRange);
  // Any value but 0 becomes 1, since `has` asks for more than 0.
  if (other.NoSelect != 0) NoSelect = 1;
}

void MutationTriggerDef::Parse() { parseGiven(Trigger); }

}  // namespace Tolvaran

#include "story/mutations/trigger_defs.inc"
