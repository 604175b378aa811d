#pragma once
#include "defs/def_base.h"

namespace Tolvaran {

// What a believer may pray for.
class GodWishDef : public DefBase {
  GAME_CLASS(GodWishDef)
 public:
  static constexpr int OfCoreBelievers = 5;  // their level; the people's are below it

  int ID = 0;
  int Type = 0;  // 0: a kind wish
  int Level = 0;
  float Rate = 0;  // its weight in the draw
  int Cost = 0;
  int Population = 0;
  float GodPower = 0;
  Str Txt;  // [TITLE] stands for the god's name

  bool isCore() const { return Level >= OfCoreBelievers; }
};

}  // namespace Tolvaran
