/*
 * Carries the three dictionaries of a DataFactory through a saved game: take fills this record
 * from a factory and giveTo hands them back to one.
 */
#pragma once
#include "defs/data_factory.h"

namespace Tolvaran::SaveLoad {

class SL_DataFactorDra : public Object {
  GAME_CLASS(SL_DataFactorDra, RECORD)
 public:
  Dict<Str, int> IntDatas;
  Dict<Str, Str> StringDatas;
  Dict<Str, float> FloatDatas;

  HIDDEN void take(const DataFactory& from) {
    IntDatas = from.IntDatas;
    StringDatas = from.StringDatas;
    FloatDatas = from.FloatDatas;
  }
  // Whole dictionaries are assigned, so what data held before is replaced, not merged.
  HIDDEN void giveTo(DataFactory& data) const {
    data.IntDatas = IntDatas;
    data.StringDatas = StringDatas;
    data.FloatDatas = FloatDatas;
  }
};

}  // namespace Tolvaran::SaveLoad
