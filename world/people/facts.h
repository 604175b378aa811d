#pragma once
// What can be known of somebody. Facts come in families: up to four things they like, five that they carry ...
// A family goes by its first member.
#include "defs/enums/jh_npc_data_type.h"
#include "game/define/game_define.h"

namespace Tolvaran {

using Fact = g_emJHNpcDataType;

inline Fact operator+(Fact fact, int further) { return Fact(int(fact) + further); }
inline Fact familyOf(Fact fact) { return GameDefine::JHNpcDataMainType.get(fact); }
inline int placeInFamily(Fact fact) { return int(fact) - int(familyOf(fact)); }
inline Str familyName(Fact fact) { return GameDefine::JHDataTxts.get(familyOf(fact)); }

inline int familySize(Fact fact) {
  Fact first = familyOf(fact);
  int size = 1;
  while (first + size <= Fact::Track && familyOf(first + size) == first) ++size;
  return size;
}

// The chances that the settings give for each fact: to learn it, or to make use of it.
enum class Odds { OthersKnow, AskOthers, AskInPerson, SoulBreaks, Conversion, Discuss };
inline float oddsOf(Fact fact, Odds odds) { return GameDefine::JHNpcKnowOtherBaseP.get(fact)[int(odds)]; }

}  // namespace Tolvaran
