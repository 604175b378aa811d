/*
 * Gathers the enumerations for characters: their race, sex, health, needs, gear, relations and
 * ranks. Most values follow from their position, so a new one belongs at the end of its run, where
 * it moves no other.
 */
#pragma once
// Enumerations of this folder. Their numbers stand in saves and scripts.

namespace Tolvaran {

enum class HelianKind { None, SkillLevel, Esoterica, Property, Special };
enum class PropertyType { None, Worker, Body, Dan, God };
enum class emFacourType { None, Normal, Opinion, Trigger, Event };
enum class em_RelationSingleType { None, Only, SexOnly };
enum class g_emBackstoryGrades { Childhood, Adult, Event };
enum class g_emBehaviourKind { None, Need, Magic, Work, Free };
// The six between the marks are 2 to 7. The jump to 1000 leaves room for more of them; Poison is
// 1001 and Dfood 1005.
enum class g_emDamageLable {
  None,
  _MagicDamageBegin,
  Jin,
  Mu,
  Shui,
  Huo,
  Tu,
  Ling,
  _MagicDamageEnd = 1000,
  Poison,
  OldScar,
  Soul,
  Special,
  Dfood
};
enum class g_emEnemyType { None, Attacker, Joiner, PlayerAttacker, Defender };
// Each group of slots has a range of its own between two marks that are no slots: AtkFabao2 is 81,
// Fu1 101, Tool1 1001 and Cell1 2001. A slot's number in its group is its value less the begin
// mark, except for AtkFabao, which starts at 2.
enum class g_emEquipType {
  None,
  Weapon,
  AtkFabao,
  Hat,
  Clothes,
  Trousers,
  Esoterica,
  Cape,
  Horse,
  _ExtraAtkFabaoBegin = 80,
  AtkFabao2,
  AtkFabao3,
  AtkFabao4,
  AtkFabao5,
  AtkFabao6,
  _ExtraAtkFabaoEnd,
  _FuBegin = 100,
  Fu1,
  Fu2,
  Fu3,
  Fu4,
  Fu5,
  Fu6,
  _FuEnd,
  _ToolBegin = 1000,
  Tool1,
  Tool2,
  Tool3,
  Tool4,
  Tool5,
  Tool6,
  _ToolEnd,
  _BagCellBegin = 2000,
  Cell1,
  Cell2,
  Cell3,
  Cell4,
  Cell5,
  Cell6,
  _BagCellEnd
};
enum class g_emFeatureType { Normal, Backstory };
// Count is 7, None included, and has to stay last.
enum class g_emFightSkillKind { None, Damage, Health, Fabao, Skill, Sheild, Script, Count };
enum class g_emGongStageLevel { None, Qi, Dan1, Dan2, God, God2 };
enum class g_emHEEnvirLight { None, Dark, Light, InRoom = 4, OutRoom = 8 };
enum class g_emHealthFunction { None, Pain, Consciousness, Meridian, Movement, Operation, Feeling };
enum class g_emModifierType { Normal, New };
enum class g_emNeedType { None, Food, Water, Rest, Fun, Practice, GodPower, MindState, Demons };
enum class g_emNpcBodyType { None, Normal, Strong, Big };
// Separate bits, so states can be joined: Downed with Dying is 10.
enum class g_emNpcHealthState { Normal, Downed = 2, Coma = 4, Dying = 8, Demon = 16 };
// Without a None, zero already means Animal.
enum class g_emNpcRaceType { Animal, Monster, Wisdom, Puppet, Special, Boss };
enum class g_emNpcSex { None, Male, Female };
enum class g_emNpcTitleType { Normal, Tang, TangMaster, GodName };
enum class g_emPrestigeRank { Rank23 = -4, Rank22, Rank21, Rank01, None, Rank0, Rank11, Rank12, Rank13 };
enum class g_emRPGNpcAIMoveType { None, Free, Stay, Patrol, Route };
enum class g_emRelationLevel { None, School, Practice2, Practice1, Family2, Friend, Fancy, Lover, Enemy, Family1 };
enum class g_emWisdomRaceKind { None, Human, YaoGuai, Any };

}  // namespace Tolvaran
