/*
 * Keys for FabaoBase::GetProperty; the two End marks take up numbers as well.
 */
#pragma once

namespace Tolvaran {

enum class g_emFaBaoP {
  None,
  AttackPower,
  LingRecover,
  MaxLing,
  FlySpeed,
  RotSpeed,
  KnockBackAddition,
  KnockBackResistance,
  Scale,
  TailLenght,
  AttackRate,
  _FightFabaoEnd,
  MoveSpeed,
  _FlyFabaoEnd
};

}  // namespace Tolvaran
