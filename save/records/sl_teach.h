/*
 * Saves one list of ints, for the teaching that is finished.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SL_TEACH : public Object {
  GAME_CLASS(SL_TEACH, RECORD)
 public:
  List<int> Finished;
};

}  // namespace Tolvaran::SaveLoad
