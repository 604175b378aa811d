/*
 * Holds two sets of finished numbers, Finish and YFinish, with the day of creation and two more
 * ints.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SL_SchoolSche : public Object {
  GAME_CLASS(SL_SchoolSche, RECORD)
 public:
  Set<int> Finish;
  int CreateDay = 0;
  int N = 0;
  int Y = 0;
  Set<int> YFinish;
};

}  // namespace Tolvaran::SaveLoad
