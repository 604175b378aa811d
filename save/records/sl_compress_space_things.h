#pragma once
#include "save/records/sl_compress_space_thing_group.h"

namespace Tolvaran::SaveLoad {

class SL_CompressSpaceThings : public Object {
  GAME_CLASS(SL_CompressSpaceThings, RECORD)
 public:
  // By definition, lock definition and area: eight groups, numbered by 1 (can stack) + 2 (no lock) + 4 (no lock by a
  // command).
  Dict<Str, Dict<Str, Dict<int, List<Ref<SL_CompressSpaceThingGroup>>>>> def_lockdef_canstack_spacething;
};

}  // namespace Tolvaran::SaveLoad
