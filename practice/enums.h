/*
 * Gathers enumerations for practice, magic, bodies and god cities, which also stand one by one in
 * the headers under enums/. Both definitions have to agree in names and order, and a source that
 * includes both would define a type twice. Most values are numbered by position, so one inserted
 * in the middle shifts those after it.
 */
#pragma once
// Enumerations of this folder. Their numbers stand in saves and scripts.

namespace Tolvaran {

enum class BrokenNeckType { Normal, Age, DaoHang, Faith, GodPracticeFeisheng, BreakFaith, ToHuman };
enum class MagicType { None, Class };
enum class NodeState { none, processing, success, fail };
enum class g_emBodyPartKind { Virtual, Bone, Organ, Flesh, Meridian, Any };
enum class g_emBodyPractice_ChangeType { None, Type, Any };
// Count follows the last property and is therefore 14, the size of an array with a slot for each
// value, None included.
enum class g_emBodyPractice_Property {
  None,
  AtkPower,
  DefPower,
  AtkRate,
  DefRate,
  ArmorPenetration,
  CatchFabao,
  FightCost,
  RecoverQi,
  ResistanceJin,
  ResistanceMu,
  ResistanceShui,
  ResistanceHuo,
  ResistanceTu,
  Count
};
// EsotericaDef::GetIcon uses these numbers as an index into its table of icons.
enum class g_emEsotericaType { None, Fabao, Skill, Barrier, Dan, Refining, Gong, Art, _COUNT };
enum class g_emEsotericaUnitKind { None, Property, SkillExp, Flag, FiveBase, FightSkill, Dan, Spell, Refining };
enum class g_emGodCityBuildingEffect {
  None,
  Modifier,
  GodFabaoRate,
  GodFabaoLabel,
  GodFabaoAbilityData,
  GodGuardScale,
  MakeGuardCost,
  AddMagic,
  AddStatueCount,
  GuardEffectAddV
};
enum class g_emGodCityBuildingKind { None, Normal, Guard, MakeGuard };
enum class g_emMagicKind { None, Good, Bad, VeryBad };
// Single bits, to be joined into a mask: Item and Npc together are 32 + 64 = 96.
enum class g_emMagicTarget {
  None,
  Point = 2,
  NoBuilding = 4,
  InLight = 8,
  PlayerThing = 16,
  Item = 32,
  Npc = 64,
  Building = 128,
  Plant = 256,
  Walkable = 512,
  PathFind = 1024,
  NoItem = 2048,
  NoPlant = 4096,
  ZaoHuaThing = 8192,
  NoTongLing = 16384,
  WorkPractice = 32768
};
enum class g_emMindStateLevel { Lv0, Lv1, Lv2, Lv3, Lv4, Lv5, Lv6 };
enum class g_emPracticeResourceType { None, Ling, Experience, Understand, Stage, Age };
enum class g_emSuperPartEquptKind { None, Attack, Defense, Effect, Count };
enum class g_emZhenSuitType { AddMagic, AddSkill, AddZhenProperty, AddModifier, Lua };

}  // namespace Tolvaran
