/*
 * Describes a boss's fight as a tree read from XML: a driver holds its stages in order, and each
 * stage its skills. The manager keeps the drivers by name in one static dictionary, which
 * InitConfig fills and GetDef searches, while Init and Destroy only set and clear Instance.
 */
#pragma once
// How bosses fight: stages with skills that come at random, on conditions, or in answer to what happens.
#include "defs/def_base.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

enum class SkillType;

class FightDriverStageSkill : public Object {
  GAME_CLASS(FightDriverStageSkill)
 public:
  XML("@Name") Str Name;
  XML("@CDName") Str CDName;
  XML("@Type") SkillType Type = {};
  XML("@Rate") float Rate = 0;
  XML("@CoolDown") float CoolDown = 0;  // below 0: once
  XML("@ProtectTime") float ProtectTime = 0;
  XML("@sParam1") Str sParam1;
  XML("@sParam2") Str sParam2;
  XML("@fParam1") float fParam1 = 0;
  XML("@fParam2") float fParam2 = 0;
  XML("@Wait") float Wait = 0;
  XML("@FightPart") Str FightPart;
  // Both come from the skill's position in the lists: InitConfig overwrites them after loading.
  XML("") int stage = 0;
  XML("") int index = 0;

  // Skills with the same CDName yield the same key; one without a CDName goes by its own Name.
  Str GetCDName() const { return CDName.empty() ? Name : CDName; }
};
class FightDriverStage : public Object {
  GAME_CLASS(FightDriverStage)
 public:
  XML("@Name") Str Name;
  List<Ref<FightDriverStageSkill>> Skills;
};
class FightDriverDef : public InheritDefBase {
  GAME_CLASS(FightDriverDef)
 public:
  DEFAULT("normal_die") Str DieSkill;
  Str EnterSkill;
  List<Ref<FightDriverStage>> Stages;
};
class FightDriverDefs : public Object {
  GAME_CLASS(FightDriverDefs)
 public:
  XML("List") XML_ITEM("Driver") List<Ref<FightDriverDef>> Defs;
};

class FightDriverMgr : public IManagerModule {
  GAME_CLASS(FightDriverMgr)
 public:
  static inline Ref<FightDriverMgr> Instance;
  // Static, so the loaded drivers outlast the manager and serve the next one too.
  static inline Dict<Str, Ref<FightDriverDef>> drivers;

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  FightDriverDef* GetDef(const Str& name);
};

}  // namespace Tolvaran
