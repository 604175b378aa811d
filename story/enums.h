/*
 * Fixes the numbers of the enumerations by the order of their names, so a name put in between
 * moves all that follow up to the next explicit number, and a new one belongs at the end of such a
 * run.
 */
#pragma once
// Enumerations of this folder. Their numbers stand in saves and scripts.

namespace Tolvaran {

// Has no None: a value left at zero is a Tip.
enum class Message_ImportanceLevel { Tip, Notice, Warning, Other };
enum class Message_LocationType { None, Happen, Obj, SelectObj };
// Remove stands apart at 1000, so names added after Chain don't move it.
enum class Message_RemoveType { Auto, Condition, Lookover, Chain, Remove = 1000 };
enum class Message_SameType { SameR_DiffA, Add, Refresh };
enum class Message_WorldSpeed { None, Pause, Lv1, Lv2, Lv3 };
// LifeStory::draw counts from End to MajorEvnt, so whatever stands between them is treated as a
// turning point that comes at most once. Start has to stay outside that range, and -1 must stay
// free, as the loader uses it for an unknown name. Traits and back stories never set a kind and so
// carry 0, the number of Start.
enum class NpcBiographyKind { Start, End, KeyEvet1, KeyEvet2, KeyEvet3, KeyEvet4, MajorEvnt };
enum class emMutationState { Stop, CheckConditionOnly, Normal };
enum class g_emCompareOp { None, Greater, Less, GreaterEqual, LessEqual, Equal, NotEqual };
// Count is 19 and not the size of the list: Lua follows at 20, and DEBUG at 10000. A name added
// before Lua would move it.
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
enum class g_emKillKind { None, Skip, Kill, KillDie };
// Agrees with g_emMutationType only up to Unstable: 3 is Yin here and YinYang there, so the
// numbers can't be exchanged.
enum class g_emMutationCardTag { None, Constant, Unstable, Yin, Yang, Misc };
enum class g_emMutationConditionScaleMode { None, Skip, Lerp, Divide };
// The run ends at 63 with ThunderComingIncreasePercent. New names fit behind it without moving Lua
// at 1000, or Misc, which follows at 1001.
enum class g_emMutationEffectKind {
  None,
  AnimalToMonster,
  ElixirGas,
  Sacrific,
  LinQiSurge,
  HealthRecoverAtOnce,
  HealthRecoverDuration,
  RandomCreatureInjured,
  RandomEnemyDies,
  GoodsExpensiveButSuppliesCheaper,
  FiveElementsRelationChange,
  DrugResistance,
  CantInviteNpc,
  MapFogRemoval,
  UnlockZhenNode,
  SexTransformation,
  AllSkillsLevelUp,
  DiscipleCompleteCommandRandom,
  CantConfineTongling,
  SoulPetCanNotControl,
  FengShuiChange,
  FaBaoSpecialAbility,
  Persuasion,
  OuterDiscipleRoomDemand,
  FoodsDropCoin,
  RandomFiveElementsRootMaxed,
  OuterDiscipleFlyAbility,
  OuterDiscipleEfficiencyBoost,
  EventTrigger,
  SpellActivation,
  PuppetDropHPStop,
  CantDrawFuAndRandomFu,
  RefineMustSuccess,
  RefineCostChange,
  PlantIgnoreTemp,
  PlantGrowth,
  OuterWorkHoursLimit,
  AncientStoneChest,
  ModifierChange,
  PlayerLifeLost,
  RandomDrugToleranceCleared,
  NpcAvoidDangerAutomatically,
  DiscipleGoOutRealTime,
  DisableBuildingFunction,
  BanFightmapItem,
  BanNpcJob,
  VainWork,
  MapSecretTriggerTimeChange,
  NpcFavourChange,
  GetGoodBadScoreRandom,
  ZhuJiBaseValueChange,
  StageValueChange,
  SchoolFengShuiChange,
  BeginWeather,
  TriggerMapSecretAtOnce,
  GetSchoolRelation,
  GetSchoolScore,
  GetItemThing,
  GetZhuJiValue,
  GetStageValue,
  UnlockGong,
  DelayToHumanThunder,
  EasyHeartlock,
  ThunderComingIncreasePercent,
  Lua = 1000,
  Misc
};
enum class g_emMutationExtent { None, Shallow, Middle, Deep };
enum class g_emMutationNpcStatsClearMode { None, Skip, Key, Npc, Total };
enum class g_emMutationNpcStatsGetMode {
  None,
  One_Value,
  One_KeyOnly,
  One_Total,
  All_NpcOnly,
  All_KeyForNpcOnly,
  All_KeyOnly,
  All_Total
};
enum class g_emMutationNpcStatsMode { None, Max, Add };
enum class g_emMutationNpcStatsValueModifier { None, Keep, GreaterOne, ScaleV, ScaleV_Floor, Check };
// Begins with a real panel, so zero means Trigger and not that there is none.
enum class g_emMutationPanel { Trigger, Start, Choose, Result };
enum class g_emMutationTriggerType { None, TaiShi, TaiZhong, TaiXu, TaiZhen, TaiXuan, Haldorn, TaiJi };
enum class g_emMutationType { None, Constant, Unstable, YinYang };

}  // namespace Tolvaran
