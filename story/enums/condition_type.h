#pragma once

namespace Tolvaran {

enum class g_emConditionType {
  None,
  Eat,
  Damage,
  BrokenNeck,
  Love,
  Kill,
  DaZuo,
  DaZuoSpecial,
  Sleep,
  SleepSpecial,
  JustTalkJH,
  InviteJH,
  UnlockJHHeart,
  SendGiftToJH,
  SchoolLevelUp,
  SchoolLevel,
  SchoolScoreUp,
  SchoolScore,
  Sacrifice,
  Count,
  Lua,
  DEBUG = 10000
};

}  // namespace Tolvaran
