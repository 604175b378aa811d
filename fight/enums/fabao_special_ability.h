/*
 * Kinds of special ability, numbered from 0 by their order. The number times ten picks the item
 * flags that hold an ability's counters, so moving an entry moves its counters too.
 */
#pragma once

namespace Tolvaran {

enum class g_emFabaoSpecialAbility {
  None,
  HitCountAddDamage,
  FlyDamageAddP,
  HitCountCostSkill,
  CantAttack,
  AtkRateDamageAddp,
  HitSameFabaoAndEffect,
  HitCountAddMirror,
  HitAddRecovery,
  FunctionEffectPower,
  HitCountAddSubColdDown,
  MultiKillAddPowerUp,
  DanCountAddPowerUp,
  Sync_AddFlag,
  Sync_AddEquptData,
  Sync_AddEquptDataModifier,
  AgeAddPowerUp,
  FristHitPowerUp,
  LastLingCostPowerUp,
  DaohangDamageUp,
  NotRaceDamageUp,
  RaceEquipDamageUp
};

}  // namespace Tolvaran
