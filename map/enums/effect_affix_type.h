/*
 * Numbers the effect affixes from 0, AnimalToMonster, to 14, ElixirGas; without a None, zero is a
 * real affix.
 */
#pragma once

namespace Tolvaran {

enum class g_emEffectAffixType {
  AnimalToMonster,
  AnimalToMonsterAdditionIntervalDay,
  AnimalToMonsterAdditionParam,
  AnimalDropAdd,
  MonsterDropAdd,
  TraderGoodsAdd,
  SchoolTaskRewardAdd,
  CallLsDog,
  LsEatAdd,
  MonsterInvadeAdd,
  WeatherNegativeEffectAdd,
  JieDifficultyAdd,
  CallWeatherAfterRefiningDan,
  Sacrific,
  ElixirGas
};

}  // namespace Tolvaran
