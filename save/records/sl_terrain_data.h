/*
 * Records which cells have which terrain, in four tables from a name or direction to keys of
 * cells. Each has a packed twin with an underscore before its name. DoZip moves the data into the
 * twins and DoUnZip brings it back, so between the two calls the open tables are empty. A new
 * table needs a twin and a line in both methods.
 */
#pragma once
#include "save/records/sl_int_list.h"

namespace Tolvaran {
enum class g_emThingDir;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

// Cells by the name of what lies there. Written packed.
class SL_TerrainData : public Object {
  GAME_CLASS(SL_TerrainData, RECORD)
 public:
  template <class K>
  using Cells = Dict<K, List<int>>;
  template <class K>
  using Packed = Dict<K, Ref<SL_IntList>>;

  int Size = 0;
  Dict<Str, List<int>> Top = Cells<Str>::make();
  Dict<Str, List<int>> Under = Cells<Str>::make();
  Dict<Str, List<int>> Stuff = Cells<Str>::make();
  Dict<g_emThingDir, List<int>> Dir = Cells<g_emThingDir>::make();  // all but Down
  Dict<Str, Ref<SL_IntList>> _Top;
  Dict<Str, Ref<SL_IntList>> _Under;
  Dict<Str, Ref<SL_IntList>> _Stuff;
  Dict<g_emThingDir, Ref<SL_IntList>> _Dir;

  void DoZip();
  void DoUnZip();
  template <class K>
  static int GetN(const Cells<K>& cells) {
    // Adds up the cells, not the names: two names with 3 and 4 cells give 7.
    int count = 0;
    for (auto& [name, keys] : cells) count += keys.Count();
    return count;
  }
};

}  // namespace Tolvaran::SaveLoad
