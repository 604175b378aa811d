/*
 * Keeps the list of jobs, which is made empty at the start, and the number JobID beside it.
 */
#pragma once

namespace Tolvaran {
class JobBase;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_JOBS : public Object {
  GAME_CLASS(SL_JOBS, RECORD)
 public:
  int JobID = 0;
  List<Ref<JobBase>> jobs = List<Ref<JobBase>>::make();
};

}  // namespace Tolvaran::SaveLoad
