/*
 * Defines plain enumerations whose numbers follow from their position, so a new entry belongs at
 * the end, where it shifts no other. Several of them are also defined one by one in headers under
 * map/enums/; a source file may include one definition or the other, since two in the same
 * translation unit do not compile.
 */
#pragma once
// Enumerations of this folder. Their numbers stand in saves and scripts.

namespace Tolvaran {

enum class FogOfWarBlurType { Gaussian3, Gaussian5, Antialias };
enum class g_emBiomePlaceType { None, Cluster, Random, Replace, RandomReplace };
// There is no None here: a zeroed value means AnimalToMonster.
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
enum class g_emFightCamp { None, Player, Friend, Enemy };
enum class g_emFunLookSkyType { None, Room, SunRise, SunDown, Moon, Star, Cloud, Sky, Rain, Snow, ReadBook, Dance };
// The straight directions are 1 to 4, clockwise from Up; the diagonals are 5 to 8.
enum class g_emGridDir { Null, Up, Right, Down, Left, LeftUp, LeftDown, RightUp, RightDown };
enum class g_emItemLable {
  None,
  Wood,
  WoodBlock,
  Rock,
  RockBlock,
  Metal,
  Plant,
  PlantProduct,
  Ingredient,
  Meat,
  Leather,
  Cloth,
  Bone,
  Weapon,
  FightFabao,
  TreasureFabao,
  Hat,
  Clothes,
  Trousers,
  Food,
  Drug,
  Dan,
  Spell,
  Tool,
  MetalBlock,
  Esoterica,
  LeftoverMaterial,
  SpellPaper,
  LingStone,
  Garbage,
  SoulCrystal,
  Treasure,
  Influence,
  SPStuffCategories,
  BambooBlock,
  Cape,
  Horse,
  // Numbered by hand, away from the run that ends with Horse at 36, so entries added after Horse
  // leave it at 100.
  Other = 100
};
// The run Jin, Mu, Shui, Huo, Tu comes four times in the same order, but None stands before it in
// the Broken group and after it in the GongMatch group, so offsets from one group do not fit the
// other.
enum class g_emMapProperty {
  None,
  IntensityOfFire,
  LightAddP,
  TempAddV,
  FertilityAddP,
  LingAddtionAddV,
  JinAddP,
  MuAddP,
  ShuiAddP,
  HuoAddP,
  TuAddP,
  LoveRate,
  NoneBroken,
  JinBroken,
  MuBroken,
  ShuiBroken,
  HuoBroken,
  TuBroken,
  ChaosBroken,
  EnvironmentDiseaseAddP,
  AnimalPregnantRate,
  CloseFireRain,
  CuttingSpeed,
  PlantHarvestSpeed,
  PlantHarvestYieldEfficiency,
  HandworkSpeed,
  TailoringSpeed,
  MiningSpeed,
  MiningYieldEfficiency,
  SmithingSpeed,
  CookingSpeed,
  ConstructionSpeed,
  DisasterFightingSpeed,
  DisasterFightingSuccessChance,
  TreatmentExpectQuality,
  BuildingRemoveSpeed,
  StoneWorkSpeed,
  RecoveryPower,
  GongMatch_JinAddV,
  GongMatch_MuAddV,
  GongMatch_ShuiAddV,
  GongMatch_HuoAddV,
  GongMatch_TuAddV,
  GongMatch_NoneAddV,
  BasepracticeSpeedCoefficient,
  DeepPracticeSpeedSpecialCoefficient,
  MindStateBaseValue,
  DanMake_YieldAddP,
  FabaoMake_TwelveRateChance,
  DanMake_Speed,
  FabaoMake_SpeedAddV,
  AbilityLvAddV,
  NpcFight_ShieldResistanceToJin,
  NpcFight_ShieldResistanceToMu,
  NpcFight_ShieldResistanceToShui,
  NpcFight_ShieldResistanceToHuo,
  NpcFight_ShieldResistanceToTu,
  IntelligenceSkillEXPConstant
};
enum class g_emNpcRank { Normal, Worker, Disciple, Joiner };
enum class g_emNpcRichLable { Poorest, Poor, Normal, Rich, Richest };
enum class g_emPathEndMode { None, OnPos, Touch, TouchOnly, AroundTouchOnly, Immediately };
enum class g_emSeason { None, Spring, Summer, Autumn, Winter };
// Count is one more than the last kind and includes None, so new kinds go before it.
enum class g_emSpreadKind { None, Fire, Count };
enum class g_emWeatherKind { None, Rain, Snow, Hail, SandMist };

}  // namespace Tolvaran
