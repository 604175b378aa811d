/*
 * Converts terrain between open lists of cells and the packed SL_IntList form. DoZip and DoUnZip
 * treat the same four pairs of tables, and a conversion that takes place clears the side it has
 * read.
 */
#include "save/records/sl_terrain_data.h"

#include "game/game_ult.h"

namespace Tolvaran::SaveLoad {

namespace {

template <class K>
void pack(Dict<K, List<int>>& cells, Dict<K, Ref<SL_IntList>>& packed) {
  // With nothing to pack, packed stays as it is, so a second DoZip doesn't wipe the result of the
  // first.
  if (cells.empty()) return;
  packed = Dict<K, Ref<SL_IntList>>::make();
  for (auto& [name, keys] : cells) packed[name] = GameUlt::SaveIntList(keys);
  cells = nullptr;
}

template <class K>
void unpack(Dict<K, List<int>>& cells, Dict<K, Ref<SL_IntList>>& packed) {
  // Open cells win: if there are any, nothing is unpacked over them and packed stays too.
  if (!cells.empty() || packed.empty()) return;
  for (auto& [name, keys] : packed) GameUlt::LoadIntList(cells[name], keys);
  packed = nullptr;
}

}  // namespace

void SL_TerrainData::DoZip() {
  pack(Top, _Top);
  pack(Under, _Under);
  pack(Stuff, _Stuff);
  pack(Dir, _Dir);
}

void SL_TerrainData::DoUnZip() {
  unpack(Top, _Top);
  unpack(Under, _Under);
  unpack(Stuff, _Stuff);
  unpack(Dir, _Dir);
}

}  // namespace Tolvaran::SaveLoad

#include "save/records/sl_terrain_data.inc"
