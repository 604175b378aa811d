/*
 * Record of a single list of numbers, made empty with the object.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SL_Bag : public Object {
  GAME_CLASS(SL_Bag, RECORD)
 public:
  List<int> Items = List<int>::make();
};

}  // namespace Tolvaran::SaveLoad
