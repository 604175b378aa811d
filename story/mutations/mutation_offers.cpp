/*
 * Keeps count of what each trigger has drawn, and derives a card's seed from that of its offer.
 * AddRecord enters a draw twice, under the extent's name and under its enum value. Only the
 * entries by name are saved, so Load has to run after a save is read and before counts are asked
 * for; it rebuilds the entries by enum and the totals from them.
 */
#include "story/mutations/mutation_offers.h"

#include "defs/enums/fengshui_rank.h"
#include "npc/enums/prestige_rank.h"
#include "story/enums/mutation_card_tag.h"
#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_trigger_type.h"
#include "story/mutations/mutation_catalog.h"

namespace Tolvaran {
namespace {

template <class T>
T& madeIfMissing(Ref<T>& place) {
  if (!place) place = make<T>();
  return *place;
}

}  // namespace

void MutataionRecordData::ExtentData::record(const Str& type) {
  TypeData& data = madeIfMissing(dicTypeData[type]);
  // The streak goes on only if this type was also the extent's previous draw, so the comparison
  // must come before TriggerCount rises. Draws of A, A, B, A give streaks of 1, 2, 1, 1.
  data.HitStreak = data.LastTrigger == TriggerCount ? data.HitStreak + 1 : 1;
  data.LastTrigger = ++TriggerCount;
  ++data.TriggerCount;
}

int MutataionRecordData::MutationTriggerData::GetTriggerCount(g_emMutationExtent extent) const {
  ExtentData* data = GetExtentData(extent);
  return data ? data->TriggerCount : 0;
}

void MutataionRecordData::AddRecord(g_emMutationTriggerType type, MutationExtentDef* extentDef,
                                    MutationTypeDef* typeDef) {
  MutationTriggerData& trigger = madeIfMissing(TriggerData[type]);
  ++trigger.TotalTriggerCount;
  madeIfMissing(trigger.dicExtentData[extentDef->Name]).record(typeDef->Name);
  madeIfMissing(trigger.dicExtentEnumData[extentDef->Extent]).record(typeDef->Name);
}

void MutataionRecordData::Load() {
  for (auto& [type, saved] : TriggerData) {
    MutationTriggerData& trigger = madeIfMissing(saved);
    trigger.dicExtentEnumData = nullptr;
    trigger.TotalTriggerCount = 0;
    for (auto& [name, savedExtent] : trigger.dicExtentData) {
      ExtentData& extent = madeIfMissing(savedExtent);
      extent.TriggerCount = 0;
      for (auto& [typeName, data] : extent.dicTypeData) extent.TriggerCount += madeIfMissing(data).TriggerCount;
      trigger.TotalTriggerCount += extent.TriggerCount;
      auto depth = MutationCatalog::extentNamed(name);
      // Added up instead of assigned, because several names may share one extent.
      madeIfMissing(trigger.dicExtentEnumData[depth]).TriggerCount += extent.TriggerCount;
    }
  }
}

// FNV-1a, so that the card's draws don't repeat those of its offer.
int MutationData::GetCardSeed() const {
  // Zero means no seed and has to stay zero.
  if (Seed == 0) return 0;
  uint32_t hash = 2166136261u;
  for (int shift = 0; shift < 32; shift += 8) hash = (hash ^ (uint32_t(Seed) >> shift & 0xFF)) * 16777619u;
  return int(hash);
}

}  // namespace Tolvaran

#include "story/mutations/mutation_offers.inc"
