/*
 * Keeps the score of a condition per person and per key, and answers questions about it in several
 * ways. Stats records a deed under an id, creating that person's record when needed; GetStats
 * reads one person or sums over all; ClearStats forgets a key, a person or everything. Both
 * classes rely on number keys and text keys living in separate dictionaries, so each total or
 * count has to visit both.
 */
#include "story/mutations/card_stats.h"

#include "core/log/log.h"
#include "story/enums/mutation_npc_stats_clear_mode.h"
#include "story/enums/mutation_npc_stats_get_mode.h"
#include "story/enums/mutation_npc_stats_mode.h"

namespace Tolvaran {
namespace {

Str textOf(const Value& key) { return key.isNull() ? Str("") : key.toText(); }

}  // namespace

// Inserts the key if it is new, so it is meant for writing; GetValue looks up with get and leaves
// the dictionaries as they are.
float& StatsForNpc::place(const Value& key) {
  return key.isNumber() ? dicStatsForIntKey[int(key.toWhole())] : dicStatsForStrKey[textOf(key)];
}

float StatsForNpc::GetValue(const Value& key) const {
  return key.isNumber() ? dicStatsForIntKey.get(int(key.toWhole())) : dicStatsForStrKey.get(textOf(key));
}

// Equal counts as no improvement: with 5 stored, another 5 gives false and 7 replaces it.
bool StatsForNpc::SetCount(const Value& key, float v) {
  if (v <= GetValue(key)) return false;
  place(key) = v;
  return true;
}

void StatsForNpc::RemoveKey(const Value& key) {
  key.isNumber() ? dicStatsForIntKey.Remove(int(key.toWhole())) : dicStatsForStrKey.Remove(textOf(key));
}

float StatsForNpc::GetTotal() const {
  float total = 0;
  for (auto& [key, value] : dicStatsForStrKey) total += value;
  for (auto& [key, value] : dicStatsForIntKey) total += value;
  return total;
}

bool StatsForCard::Stats(int id, const Value& key, float v, g_emMutationNpcStatsMode statsMode) {
  if (statsMode == g_emMutationNpcStatsMode::None) return true;
  // The record is made before the mode is looked at, so All_NpcOnly counts this id from its first
  // deed, even one that Max turns down.
  Ref<StatsForNpc>& own = dicNpc[id];
  if (!own) own = make<StatsForNpc>();
  if (statsMode == g_emMutationNpcStatsMode::Max) return own->SetCount(key, v);
  own->AddCount(key, v);
  return true;
}

// If person 1 has keys a and b and person 2 has only a, All_NpcOnly gives 2, All_KeyOnly 2 and
// All_KeyForNpcOnly 3.
float StatsForCard::GetStats(int id, const Value& key, g_emMutationNpcStatsGetMode statsMode) const {
  using enum g_emMutationNpcStatsGetMode;
  StatsForNpc* own = dicNpc.get(id);
  float sum = 0;
  switch (statsMode) {
    case One_Value: return own ? own->GetValue(key) : 0;
    case One_KeyOnly: return own ? float(own->GetKeyCount()) : 0;
    case One_Total: return own ? own->GetTotal() : 0;
    case All_NpcOnly: return float(dicNpc.Count());
    case All_KeyOnly: return float(differentKeys());
    case All_KeyForNpcOnly:
      for (auto& [npc, stats] : dicNpc) sum += float(stats->GetKeyCount());
      return sum;
    case All_Total:
      for (auto& [npc, stats] : dicNpc) sum += stats->GetTotal();
      return sum;
    default: KLog::Err("GetStats Error Mode:{0} id:{1} key:{2}", statsMode, id, key); return 0;
  }
}

int StatsForCard::differentKeys() const {
  Set<Str> texts;
  Set<int> numbers;
  for (auto& [npc, stats] : dicNpc) {
    for (auto& [key, value] : stats->dicStatsForStrKey) texts.Add(key);
    for (auto& [key, value] : stats->dicStatsForIntKey) numbers.Add(key);
  }
  return texts.Count() + numbers.Count();
}

void StatsForCard::ClearStats(int id, const Value& key, g_emMutationNpcStatsClearMode clearMode) {
  using Clear = g_emMutationNpcStatsClearMode;
  // The check for the id matters, as indexing would insert a null record that the loops in
  // GetStats then follow. The person stays listed even when the last key goes.
  if (clearMode == Clear::Key && dicNpc.ContainsKey(id)) dicNpc[id]->RemoveKey(key);
  if (clearMode == Clear::Npc) dicNpc.Remove(id);
  if (clearMode == Clear::Total) dicNpc.Clear();
}

}  // namespace Tolvaran

#include "story/mutations/card_stats.inc"
