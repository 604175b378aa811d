/*
 * Gathers the enumerations of fights, treasures and skills in one header. No value is written out,
 * so each follows from its place: the first is 0 and a new entry in the middle shifts those after
 * it. The same types are defined one by one under fight/enums, so a source takes either this
 * header or the single ones, and both lists must keep the same order.
 */
#pragma once
// Enumerations of this folder. Their numbers stand in saves and scripts.

namespace Tolvaran {

// _Count is 8 here, with None counted in.
enum class HeLianType { None, Disciple, Fabao, Magic, FightHU, RefiningDan, Refining, Practice, _Count };
enum class SkillActionState { None, Singing, Cast, Casting };
enum class SkillType { Normal, Event, Check };
enum class emSkillState { Sing, Cast, CastEnd };
enum class g_emFaBaoMode { None, Jie, Practice, Zhen, Boss, JointFabao };
// The two names ending in End take numbers of their own, 11 and 13, so MoveSpeed is 12.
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
enum class g_emFaBaoState { None, Idle, WaitAtk, Atk, KnockBack, Move2Center, Back };
enum class g_emFaBaoTargetType { None, FightBody, FaBao };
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
enum class g_emFightBodyType { None, Npc, Building };
enum class g_emFightSkillTargetTeam { None, Enemy, Friendly };
enum class g_emFightSkillTargetType { Target, Self, Thing, AutoThing, Point, Area, AllNpc, NpcInZhen };
enum class g_emSkillShape { None, Missile, Single, Aoe, Link };

}  // namespace Tolvaran
