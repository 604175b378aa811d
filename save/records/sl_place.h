/*
 * Tracks places by string: those founded, those new and those removed, with exploration data and,
 * for places where a fight waits, lists of ints.
 */
#pragma once

namespace Tolvaran {
class MapExploreData;
class PlaceData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_PlACE : public Object {
  GAME_CLASS(SL_PlACE, RECORD)
 public:
  Dict<Str, Ref<PlaceData>> Founded = Dict<Str, Ref<PlaceData>>::make();
  List<Ref<MapExploreData>> MapExplors = List<Ref<MapExploreData>>::make();
  Dict<Str, List<int>> FightWait = Dict<Str, List<int>>::make();
  List<Str> NewPlaces = List<Str>::make();
  List<Str> Removed = List<Str>::make();  // by scripts
};

}  // namespace Tolvaran::SaveLoad
