#pragma once
#include "defs/def_base.h"
#include "game/loop_manager.h"

namespace Tolvaran {

class Effect_AnimalToMonster;
enum class g_emEffectAffixType;

class AffixEffectData : public Object {
  GAME_CLASS(AffixEffectData)
 public:
  Str Type;  // name of a g_emEffectAffixType
  float Value = 0;
};

// A rule of the world that is chosen for a new game.
class SeasonEffectAffixDef : public NameDefBase {
  GAME_CLASS(SeasonEffectAffixDef)
 public:
  Str Display;
  Str Desc;
  List<Ref<AffixEffectData>> Effects;
};

class AffixMgr : public LoopManager<AffixMgr> {
  GAME_CLASS(AffixMgr)
 public:
  static inline Ref<AffixMgr> Instance;

  List<Str> CurSaveAffix;
  Dict<Str, Ref<SeasonEffectAffixDef>> Defs;

  bool get_PreInit() const override { return true; }
  float get_LoopInterval() const override { return 10; }
  void InitConfig() override;
  void Init() override;
  void OnStep(float dt) override;

  void SetAffix(const List<Str>& affixs);
  SeasonEffectAffixDef* GetAffixDef(const Str& affix) const { return Defs.get(affix); }
  float GetEffectValue(g_emEffectAffixType type) const;
  // How likely a dying animal rises as a monster, and how strong: both grow with the days.
  void GetAnimalToMonsterRateAndLevel(float baseRate, int interval, float addRate, int startDay,
                                      Out<float> toMonsterRate, Out<int> level) const;

 private:
  bool UpdateMiscellaneousSaveMgrMonsterLevelCheck();
  static bool UpdateAnimalToMonsterEffectCheck(Effect_AnimalToMonster* effect);

  Dict<Str, float> affixEffects;
};

}  // namespace Tolvaran
