/*
 * Keeps the values in which walls under one SL_CompressWallKey may differ, as one list per
 * property instead of one record per wall.
 */
#pragma once
#include "save/records/sl_compress_thing_basic.h"

namespace Tolvaran::SaveLoad {

class SL_CompressWallGroup : public SL_CompressThingBasic {
  GAME_CLASS(SL_CompressWallGroup, RECORD)
 public:
  List<float> hp;
  List<float> createtime;
  List<int> priority;
  List<int> camp;
  List<int> spaceid;
  List<Str> name;
  List<float> ling;
};

}  // namespace Tolvaran::SaveLoad
