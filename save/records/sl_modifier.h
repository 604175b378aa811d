#pragma once

namespace Tolvaran::SaveLoad {

// Made by a feature, an experience or a definition: one of the names is set.
class SL_Modifier : public Object {
  GAME_CLASS(SL_Modifier, RECORD)
 public:
  int OwnerID = 0;
  Str DefName;
  Str FromFeature;
  Str FromExperience;
  Str LuaSave;
  Str LuaClass;  // as in SL_Thing
  Dict<Str, Str> LuaOfOthers;
  Str Pile;  // of the script that gave it
};

}  // namespace Tolvaran::SaveLoad
