/*
 * Holds the gas settings, the effect definitions and the manager that works with them. Config and
 * the definitions are static, while amounts, shares and the timer belong to the manager, which is
 * reachable through Instance between Init and Destroy. AddGas and ClearGas change the amounts, and
 * UpdateGasView later turns these into shares, a ling bonus and an effect.
 */
#pragma once
// The gas that refined elixirs leave over the whole map, by element. It raises the ling and can bring a weather.
#include "defs/def_base.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class ThingDef;
enum class g_emElementKind;

class ElixirGsaConfig : public Object {
  GAME_CLASS(ElixirGsaConfig, RECORD)
 public:
  float AttenuationSpeed = 0;  // lost each minute
  // The largest single amount must reach this before an effect can come.
  float ElixirGasThreshold = 0;
  float ElixirGasAddition2Ling_Max = 0;
  // The total is divided by this to get the ling bonus; zero or less turns the bonus off.
  float ElixirGasAddition2LingParam = 0;
  float BornAttenuationSpeedAddition = 0;
  // Can apply together with the addition above, so that both raise the speed of one element.
  float ContraryAttenuationSpeedAddition = 0;
  float ElixirGasPerPill = 0;
  // Multiplied by the square of the elixir's rate.
  float ElixirGasPerRate = 0;
};

class ElixirGasEffectCondition : public Object {
  GAME_CLASS(ElixirGasEffectCondition, RECORD)
 public:
  g_emElementKind Element = {};
  // A share from 0 to 1 that must be exceeded, not just reached.
  float Threshold = 0;
};

// A weather that comes when all shares are above their thresholds.
class ElixirGasEffectDef : public NameDefBase {
  GAME_CLASS(ElixirGasEffectDef)
 public:
  Str Display;
  Str Desc;
  List<Ref<ElixirGasEffectCondition>> Conditions;
  Str Weather;
};

class ElixirGasEffectDefs : public Object {
  GAME_CLASS(ElixirGasEffectDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<ElixirGasEffectDef>> Defs;
};

class ElixirGasMgr : public IManagerModule {
  GAME_CLASS(ElixirGasMgr)
 public:
  static inline Ref<ElixirGasMgr> Instance;
  static inline Ref<ElixirGsaConfig> Config;
  static inline Dict<Str, Ref<ElixirGasEffectDef>> m_Defs;

  Dict<g_emElementKind, float> m_ElixirGas = Dict<g_emElementKind, float>::make();
  Dict<g_emElementKind, float> m_ElixirGasRate = Dict<g_emElementKind, float>::make();  // shares of the whole
  float m_LingAddition = 0;
  Str CurEffect;
  float Timer = 0;
  // Stays set while the manager is disabled, so changes pending from before are worked in once it
  // is enabled again.
  bool Dirty = false;
  bool MustUpdate = false;

  bool get_PreInit() const override { return true; }
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  void Step(float dt) override;
  void Save(SL_GAME* game) override;
  void Load(SL_GAME* game) override;
  void AfterLoad2(SL_GAME* game) override;

  bool get_Enable() const;
  Dict<g_emElementKind, float> get_ElixirGas() const { return m_ElixirGas; }
  Dict<g_emElementKind, float> get_ElixirGasRate() const { return m_ElixirGasRate; }
  float get_LingAddition() const { return get_Enable() ? m_LingAddition : 0; }
  ElixirGasEffectDef* GetDef(const Str& name) const { return m_Defs.get(name); }
  void AddGas(g_emElementKind element, float v);
  void ChangeGasByElixir(ThingDef* elixirDef, int count);
  void ClearGas();

 private:
  void decay();
  void UpdateGasView();
  Str chooseEffect() const;
  void changeEffect(const Str& effect, bool restart);
};

}  // namespace Tolvaran
