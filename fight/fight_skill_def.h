#pragma once
#include "defs/def_base.h"
#include "defs/enums/thing_type.h"
#include "fight/enums/fight_skill_target_team.h"
#include "fight/enums/skill_shape.h"

namespace Tolvaran {

class NpcDamagePackUnit;
enum class g_emElementKind;
enum class g_emFightSkillKind;

class FightSkillEffects : public Object {
  GAME_CLASS(FightSkillEffects, RECORD)
 public:
  List<Ref<NpcDamagePackUnit>> AtkDamage;
  Str Modifier;
};

// How a missile flies: the handles of its curve, its speed, what it does on its way.
class MissileData : public Object {
  GAME_CLASS(MissileData, RECORD)
 public:
  float p1 = 0;
  float p2 = 0;
  float p3 = 0;
  float p4 = 0;
  float Speed = 0;
  float HitTime = 0;  // seconds; goes before the speed
  float Shake = 0;
  float BombRadius = 0;
  int FlyCheck = 0;
  int CheckRadius = 0;
};

class FightSkillDef : public InheritDefBase {
  GAME_CLASS(FightSkillDef, RECORD)
 public:
  // Skills made up during a game are saved with their names, and travel with the NPCs who know them.
  SAVED_P Str get_Name() const { return Name; }
  SAVED_P void set_Name(const Str& v) { Name = v; }
  SAVED_P Str get_Parent() const { return Parent; }
  SAVED_P void set_Parent(const Str& v) { Parent = v; }

  XML("") UNSAVED bool skipSave = false;
  int FixedDamage = 0;
  Str DisplayName;
  Str HeadMsg;
  Str Tip;
  Str Desc;
  DEFAULT(1) int ShowInUI = UNSET;
  g_emElementKind Element = {};
  DEFAULT(g_emThingType::Npc) g_emThingType TargetType = {};
  DEFAULT(0) int NormalAtk = UNSET;     // 1: with the weapon
  DEFAULT(0) int CanInterrupt = UNSET;  // 1: gives way to one that can't be interrupted
  DEFAULT(0) float LingCost = UNSET;
  DEFAULT(0) int IsTemplate = UNSET;
  DEFAULT(1) float CD = UNSET;
  DEFAULT(0) float SingTime = UNSET;
  DEFAULT(0) float CastTime = UNSET;
  DEFAULT(0) float CastEndTime = UNSET;
  Str SingAni;
  Str CastAni;
  int CanBreakCast = 0;
  DEFAULT("Target") Str SelectType;  // see FightDefine::SelectHelpers
  DEFAULT(0) int SelectCount = UNSET;
  DEFAULT(0) float SelectRadius = UNSET;
  DEFAULT(0) float AttackRange = UNSET;
  g_emFightSkillKind Kind = {};
  DEFAULT(g_emFightSkillTargetTeam::Enemy) g_emFightSkillTargetTeam TargetCamp = {};
  DEFAULT(g_emSkillShape::Single) g_emSkillShape Shape = {};
  DEFAULT(0) int MissileEffect = UNSET;
  DEFAULT(0) int HitEffect = UNSET;
  DEFAULT(0) int BombEffect = UNSET;
  DEFAULT(0) float Value = UNSET;
  DEFAULT(0) float Value2 = UNSET;  // seconds, of what strengthens
  Str SValue;
  Str SValue2;
  DEFAULT(0) float Radius = UNSET;
  Ref<FightSkillEffects> Effect;
  DEFAULT(0) int SelectFight = UNSET;  // 1: only who is fighting
  Str ClassName;                       // of its script
  Str Icon;
  Ref<MissileData> Missile;

  Str GetIcon() const;
};

class FightSkillTemplateDefs : public Object {
  GAME_CLASS(FightSkillTemplateDefs)
 public:
  static constexpr const char* XmlRoot = "FightSkills";
  XML("List") XML_ITEM("Skill") List<Ref<FightSkillDef>> Defs;
};

}  // namespace Tolvaran
