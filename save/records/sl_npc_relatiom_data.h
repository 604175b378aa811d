/*
 * Stores how an NPC stands to others: lists of ints by string key in Ships and BeFavour,
 * interaction and relation data by int key, and a list of NpcRelationCache.
 */
#pragma once

namespace Tolvaran {
class NpcInteractiveData;
class NpcRelationCache;
class NpcRelationData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_NpcRelatiomData : public Object {
  GAME_CLASS(SL_NpcRelatiomData, RECORD)
 public:
  Dict<Str, List<int>> Ships = Dict<Str, List<int>>::make();
  Dict<Str, List<int>> BeFavour = Dict<Str, List<int>>::make();
  Dict<int, Ref<NpcInteractiveData>> Interactive = Dict<int, Ref<NpcInteractiveData>>::make();
  Dict<int, Ref<NpcRelationData>> Relation = Dict<int, Ref<NpcRelationData>>::make();
  List<Ref<NpcRelationCache>> Cache = List<Ref<NpcRelationCache>>::make();
};

}  // namespace Tolvaran::SaveLoad
