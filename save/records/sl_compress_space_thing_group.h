/*
 * Gives the parallel lists of its base a type of their own.
 */
#pragma once
#include "save/records/sl_compress_thing_basic.h"

namespace Tolvaran::SaveLoad {

class SL_CompressSpaceThingGroup : public SL_CompressThingBasic {
  GAME_CLASS(SL_CompressSpaceThingGroup, RECORD)
};

}  // namespace Tolvaran::SaveLoad
