#pragma once
// Casting spells, step by step.
#include "fight/fight_body.h"
#include "fight/skill_helper.h"
#include "npc/npc.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

class AtkAniData;
enum class SkillActionState;
enum class emSkillState;

// Performs the cast that the worker's fight body has waiting: gathers strength, casts, comes to rest.
class ToilSkillCast : public ToilBase {
  GAME_CLASS(ToilSkillCast)
 public:
  SAVED emSkillState CastState = {};
  SAVED int normalAtkIndex = -1;  // the weapon's movement; -1: a spell
  SAVED Ref<ThingDef> WeaponDef;
  SAVED Ref<SkillCastData> Casting;
  Ref<FightSkillDef> skilldef;

  ToilSkillCast() = default;
  explicit ToilSkillCast(const Str&) {}
  bool OnCheckCondition() override { return npc->FightBody && npc->FightBody->Casting; }
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnAfterLoad(SL_Toil* data) override;
  Str GetDesc() override;

  // For others who fire a skill without these phases.
  static void CastStart(Npc* npc, int fid, SkillCastData* Casting);
  static void Cast(Npc* npc, int fid, Vec3 beginpos = {});
  static void CastFail(Npc* npc, int fid, SkillCastData* Casting);

 private:
  AtkAniData* movement() const;
  float hitMoment() const;
  void beginCast();
  void release();
  void showShields();
};

class ToilSkillSing : public ToilBase {
  GAME_CLASS(ToilSkillSing)
 public:
  SAVED Str skillname;
  Ref<FightSkillDef> skilldef;

  ToilSkillSing() = default;
  explicit ToilSkillSing(const Str& skill);
  Str get_ToilAnimation() const override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnAfterLoad(SL_Toil* data) override;
  Str GetDesc() override;
};

// Lasts until its job ends it.
class ToilFight : public ToilBase {
  GAME_CLASS(ToilFight)
 public:
  void OnStepToil(float, KStateQUnit*) override {}
  Str GetDesc() override;
};

// An action that a script performs; see SkillActionHelper.
class ToilSkillAction : public ToilBase {
  GAME_CLASS(ToilSkillAction)
 public:
  SAVED Str skillname;
  SAVED SkillActionState state_ = {};
  SAVED Str sP1;
  SAVED Str sP2;
  SAVED float fP1 = 0;
  SAVED float fP2 = 0;
  SAVED int F = 0;
  SAVED int Fkey = 0;
  float casttime = -1;  // not asked for yet
  Ref<SkillActionHelper> Skill;
  Ref<NpcFightDriver> Driver;

  ToilSkillAction() = default;
  ToilSkillAction(const Str& name, float fp1 = 0, float fp2 = 0, const Str& sp1 = {}, const Str& sp2 = {}, int from = 0,
                  int fkey = 0);
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnGetSaveData(SL_Toil* data) override;
  void OnAfterLoad(SL_Toil* data) override;
  Str GetDesc() override;

 private:
  void makeScript();
};

}  // namespace Tolvaran
