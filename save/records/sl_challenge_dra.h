/*
 * Adds two tables with text keys to the inherited record, one of floats and one of ints.
 */
#pragma once
#include "save/records/sl_data_factor_dra.h"

namespace Tolvaran::SaveLoad {

class SL_ChallengeDra : public SL_DataFactorDra {
  GAME_CLASS(SL_ChallengeDra, RECORD)
 public:
  Dict<Str, float> BossDamageByGong = Dict<Str, float>::make();
  Dict<Str, int> EliteKillByGong = Dict<Str, int>::make();
};

}  // namespace Tolvaran::SaveLoad
