/*
 * Bundles the state of mutations: one CVar, one Record, and three lists for the start phase, the
 * prepare phase and the cards.
 */
#pragma once

namespace Tolvaran {
class MutataionRecordData;
class MutationCVar;
class MutationCardSaveData;
class MutationData;
class TriggerStartPhaseData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_Mutation : public Object {
  GAME_CLASS(SL_Mutation, RECORD)
 public:
  Ref<MutationCVar> CVar;
  Ref<MutataionRecordData> Record;
  List<Ref<TriggerStartPhaseData>> TriggerStartPhaseDatas = List<Ref<TriggerStartPhaseData>>::make();
  // Holds MutationData directly, whereas the start phase above has an entry type of its own.
  List<Ref<MutationData>> TriggerPreparePhaseDatas = List<Ref<MutationData>>::make();
  List<Ref<MutationCardSaveData>> MutationCardDatas = List<Ref<MutationCardSaveData>>::make();
};

}  // namespace Tolvaran::SaveLoad
