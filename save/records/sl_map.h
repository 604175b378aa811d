/*
 * Holds a map's size, its NoFog flag, fertility by int key and a reference to its SL_Spread.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SL_Spread;

class SL_Map : public Object {
  GAME_CLASS(SL_Map, RECORD)
 public:
  Ref<SL_Spread> Spread;
  Dict<int, float> Fertility = Dict<int, float>::make();
  bool NoFog = false;
  int Size = 0;
};

}  // namespace Tolvaran::SaveLoad
