/*
 * Saves one toil: its state queue, three ints and a string, the same fields that SL_Job has for a
 * job.
 */
#pragma once
#include "core/state/state_queue.h"

namespace Tolvaran::SaveLoad {

class SL_Toil : public Object {
  GAME_CLASS(SL_Toil, RECORD)
 public:
  Ref<KStateQ> State;
  int nP1 = 0;
  int nP2 = 0;
  int nP3 = 0;
  Str sP1;
};

}  // namespace Tolvaran::SaveLoad
