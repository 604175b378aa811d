#pragma once
// What the files of a hand-made map hold. Cells by their key; the parts of a text key have bars between them.

namespace Tolvaran {

class EsotericaData;
class ItemThing;
namespace SaveLoad {
class SL_TerrainData;
}  // namespace SaveLoad

// Known before the scene is built.
class SL_MapDataLite : public Object {
  GAME_CLASS(SL_MapDataLite, RECORD)
 public:
  int Size = 0;
};

class SL_MapData : public Object {
  GAME_CLASS(SL_MapData, RECORD)
 public:
  using Cells = Dict<Str, List<int>>;

  Dict<Str, List<int>> Plants = Cells::make();     // name, glows
  Dict<Str, List<int>> Buildings = Cells::make();  // name, direction, material, roof, its material, description
  Dict<Str, List<int>> Items = Cells::make();      // name, material, rate, own name, whose picture, comes back
  Dict<Str, List<int>> Esoterica = Cells::make();  // an art of the settings, or "Random"
  Dict<Str, Ref<Tolvaran::EsotericaData>> EsotericaData = Dict<Str, Ref<Tolvaran::EsotericaData>>::make();
  Dict<int, int> ItemCount = Dict<int, int>::make();
  Dict<Str, List<int>> Monsters = Cells::make();  // race or "Random", count, elite

  // Where somebody may stand, and how likely that is: elders or wandering fighters, members, ordinary people
  Dict<int, float> BP_Normal = Dict<int, float>::make();
  Dict<int, float> BP_FILL = Dict<int, float>::make();
  Dict<int, float> BP_WORKER = Dict<int, float>::make();

  List<int> OutsBuildPointKey = List<int>::make();  // corners of what the player's sect has built in the region
  List<int> SchoolGongKey = List<int>::make();
  List<Ref<ItemThing>> OtherItem = List<Ref<ItemThing>>::make();  // books, treasures and the like, kept whole
  List<int> t1Empty = List<int>::make();                          // where the lower ground is covered
  List<int> t2Fill = List<int>::make();                           // where the upper ground lies
  Ref<SL_TerrainData> terrainData;
  Dict<int, List<int>> Rooms = Dict<int, List<int>>::make();
  Dict<Str, List<int>> FlagAreas = Cells::make();
  List<int> BornPoint = List<int>::make();  // of the party
};

}  // namespace Tolvaran
