/*
 * Keeps a single list of ids that need no repair.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SL_Repair : public Object {
  GAME_CLASS(SL_Repair, RECORD)
 public:
  List<int> _UnNeedRepairID = List<int>::make();
};

}  // namespace Tolvaran::SaveLoad
