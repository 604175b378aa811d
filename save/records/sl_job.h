#pragma once
#include "core/state/state_queue.h"

namespace Tolvaran {
class ToilBase;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

// A finished toil is null, so that the others keep their places.
class SL_Job : public Object {
  GAME_CLASS(SL_Job, RECORD)
 public:
  List<Ref<ToilBase>> Toils = List<Ref<ToilBase>>::make();
  int CMD = 0;
  Ref<KStateQ> State;
  int nP1 = 0;
  int nP2 = 0;
  int nP3 = 0;
  Str sP1;
};

}  // namespace Tolvaran::SaveLoad
