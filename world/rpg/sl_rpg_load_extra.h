/*
 * Two records without logic: one holds a set of names and refers to the other, which keeps counts
 * and awarded numbers.
 */
#pragma once
#include "things/steps/day_check.h"

namespace Tolvaran::SaveLoad {

class SL_YinTian : public Object {
  GAME_CLASS(SL_YinTian, RECORD)
 public:
  int AwardCount = 0;
  int OpenYinTian = 0;
  Set<int> AwardedID;
  Ref<DayCheck> NextYinTian;
  int hasYt = 0;
};

class SL_RPGLoadExtra : public Object {
  GAME_CLASS(SL_RPGLoadExtra, RECORD)
 public:
  Set<Str> WorldUnlock;
  Ref<SL_YinTian> Yt;
};

}  // namespace Tolvaran::SaveLoad
