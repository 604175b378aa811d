#pragma once
// A formation that stands: several people fight as one, led by the one at its core.
#include "practice/formations/zhen_shape.h"

namespace Tolvaran {

// Members of a suit that stand in a formation.
class SuitInfo : public Object {
  GAME_CLASS(SuitInfo, RECORD)
 public:
  Set<int> vInfo;
  int nCommonCount = 0;  // of those that fill any place

  void Add(int v);
  bool Contains(int v) const { return vInfo && vInfo.Contains(v); }
  UNSAVED int get_Count() const { return (vInfo ? vInfo.Count() : 0) + nCommonCount; }
  void Clear();
};

// The values of a formation, and room for what is worked out from them.
class ZhenEffectV : public Object {
  GAME_CLASS(ZhenEffectV)
 public:
  static constexpr int MaxAryN = 12;

  Dict<Str, float> pValue;
  List<float> aryIntV;  // below 0: not known yet

  float get(const Str& name) const { return pValue ? pValue.get(name) : 0; }
  void Set(const Str& name, float v);
  void Set(int k, float v);
  bool TryGet(int k, Out<float> v) const;
  float TempGet(int k, const Str& sk);
  void Reset();
  void ResetAryIntV();
  int get_TotalZRPoint() const { return int(get("NpcZhenPoint")); }
  float get_fStability() const { return get("Stability"); }
  float get_fFabaoAtkPowerValue() const { return get("FabaoAtkPower"); }
  float get_fMagicPowerValue() const { return get("MagicPower"); }
  float get_fZhenSheildValue() const { return get("Sheild"); }
  float get_fZhenSkillCooldownValue() const { return get("SkillCooldown"); }
  float get_fReduceCostValue() const { return get("ReduceCost"); }
};

class Zhen : public Object {
  GAME_CLASS(Zhen)
 public:
  SAVED int Enemy = 0;
  SAVED int ID = 0;
  SAVED Dict<Str, Ref<SuitInfo>> dicSuitInfo;
  SAVED int nHuaJieCount = 0;  // members that count for every suit
  SAVED int nMiss = 0;         // nodes without anybody
  SAVED Str szZhenName;
  SAVED List<int> aryZhenNpcId;  // by node; the first core first
  SAVED int nCoreNpcId = 0;
  SAVED Set<int> revealNpcIds;  // members that enemies can see and hit
  SAVED Set<int> brokenNpcIds;  // who have left for good
  SAVED int nRPoint = 0;        // pay for the formation's skills
  SAVED float fLastRPointTime = 0;
  SAVED float fLastChangeZhenTime = 0;
  SAVED float fStabilityCoreNpcAddv = 0;
  SAVED float fRunnerReduceCostAdd = 0;
  SAVED float fLastSkillTime = 0;
  SAVED float fAverageLingStopTime = 0;
  SAVED float fCoreCostLing = 0;  // the core's loss that has not yet cost stability
  SAVED float fStability = 0;
  SAVED float fBasePressureValue = 0;
  SAVED Dict<Str, float> EffectSlotProperty;
  SAVED float fBaseStability = 0;
  SAVED float fZhenSheild = 0;
  SAVED float StabilityAddp = 0;
  SAVED HIDDEN List<Ref<ZhenSuitEffect>> given;  // what the core had of its suits when the game was saved
  Vec3 CenterDifFromZero;
  float fZhenR = 0;
  Dict<Str, float> SuitEffectV;
  Dict<Str, float> SlotSuitEffectV;
  Ref<ZhenEffectV> TotalEffectV;
  SAVED Ref<ZhenShape> shape;
  Ref<Npc> coreNpc;
  List<Ref<Npc>> npcInZhen;
  int nCoreNpcIdx = -1;
  double RevealTime = 0;

  bool get_NeedBroken() const;
  float get_fTotalStability() const;
  float get_fFabaoAtkPowerValue() const { return effect("FabaoAtkPower"); }
  float get_fMagicPowerValue() const { return effect("MagicPower"); }
  float get_fZhenSheildValue() const { return effect("Sheild"); }
  float get_fZhenSkillCooldownValue() const { return effect("SkillCooldown"); }
  float get_fReduceCostValue() const { return effect("ReduceCost") + fRunnerReduceCostAdd; }
  float get_MagicPowerK_Normal() const;
  float get_MagicPowerK_Joint() const;
  float get_FabaoPowerK_Normal() const;
  float get_FabaoPowerK_Joint() const;
  float get_EffectDamageP() const;
  float get_EffectCostP() const;
  float get_EffectZrPointCDP() const;
  int get_MaxZRPoint() const;
  float get_CostLingPerSec() const;
  float get_fPressureValue() const;
  float get_fZhenNodeCount() const;

  void LoadJsonIgnoreData();
  bool IsNodeNpcBroken(int id) const { return brokenNpcIds && brokenNpcIds.Contains(id); }
  Vec3 GetCenterPos() const;
  Npc* RandomNpc(bool exceptCore = false) const;
  int GetNpcIndex(Npc* npc) const { return npcInZhen.IndexOf(npc); }
  // Where a member belongs: the core stands on the main node, the others follow in their order.
  HIDDEN Node* nodeOf(int memberIndex) const;

 private:
  float effect(const char* name) const { return TotalEffectV ? TotalEffectV->get(name) : 0; }
  template <class F>
  float kept(int slot, F compute) const;
};

Zhen* formationOf(Npc* npc);  // that he stands in, if any

}  // namespace Tolvaran
