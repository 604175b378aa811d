/*
 * Stores things in several shapes: single references in Things, small plants and hides as lists of
 * ints by string, and compressed records in spThings and spWalls. A loader that reads Things alone
 * would miss the rest.
 */
#pragma once

namespace Tolvaran {
class Thing;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_CompressSpaceThings;
class SL_CompressWalls;

class SL_Things : public Object {
  GAME_CLASS(SL_Things, RECORD)
 public:
  int Sort = 0;
  int MID = 0;
  List<Ref<Thing>> Things = List<Ref<Thing>>::make();
  Dict<int, List<int>> HotKeyEx = Dict<int, List<int>>::make();
  Dict<Str, List<int>> SmallPlants = Dict<Str, List<int>>::make();
  Dict<Str, List<int>> SmallHides = Dict<Str, List<int>>::make();
  Dict<Str, int> NormalWeapons = Dict<Str, int>::make();
  Dict<Str, List<int>> LingPlants = Dict<Str, List<int>>::make();
  Set<int> YaoShous = Set<int>::make();
  Set<Str> UnlockMade = Set<Str>::make();
  Ref<SL_CompressSpaceThings> spThings;
  // Walls grouped by the flags they share; SL_CompressWallKeyGroups finds the group for a flag.
  Ref<SL_CompressWalls> spWalls;
  List<int> Unneeded;  // numbers of those that only scripts had: scripts end with the game
};

}  // namespace Tolvaran::SaveLoad
