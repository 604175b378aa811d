#pragma once
#include "save/records/sl_commom_data.h"

namespace Tolvaran {
class TreeSaveData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_Building;
class SL_Npc;
class SL_Plant;

class SL_Thing : public SL_CommomData {
  GAME_CLASS(SL_Thing, RECORD)
 public:
  int Rate = 0;
  int AtRoomID = 0;
  Str Pile;  // of things that scripts have made
  Ref<SL_Plant> Plant;
  Ref<SL_Building> Building;
  Ref<SL_Npc> Npc;
  Str lua;
  Ref<TreeSaveData> slTree;
  Str luaClass;                // whose text `lua` is; older saves don't say
  Dict<Str, Str> luaOfOthers;  // kept by classes that the thing has no longer
};

}  // namespace Tolvaran::SaveLoad
