#pragma once

namespace Tolvaran::SaveLoad {

// Many keys of cells in little room: single ones, and runs as pairs of start and length, all counted from the smallest.
class SL_IntList : public Object {
  GAME_CLASS(SL_IntList, RECORD)
 public:
  int _mingrid = 0;
  List<int> _nonearGrid;
  List<int> _nearGrid;
};

}  // namespace Tolvaran::SaveLoad
