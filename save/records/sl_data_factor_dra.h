#pragma once

namespace Tolvaran::SaveLoad {

class SL_DataFactorDra : public Object {
  GAME_CLASS(SL_DataFactorDra, RECORD)
 public:
  Dict<Str, int> IntDatas;
  Dict<Str, Str> StringDatas;
  Dict<Str, float> FloatDatas;
};

}  // namespace Tolvaran::SaveLoad
