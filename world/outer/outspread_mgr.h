#pragma once
// The sect spreads over the regions of the outer world: buildings, policies, believers, products.
#include "game/loop_manager.h"
#include "world/outer/outspread_defs.h"
#include "world/outer/outspread_region.h"

namespace Tolvaran {

class Npc;
namespace SaveLoad {
class SL_Outspread;
}  // namespace SaveLoad

class OutspreadMgr : public LoopManager<OutspreadMgr> {
  GAME_CLASS(OutspreadMgr)
 public:
  static constexpr int MinStability = -100;
  static constexpr int MaxStability = 100;
  static inline Ref<OutspreadMgr> Instance;
  static inline Dict<Str, Ref<OutspreadRegionDef>> m_RegionDef;
  static inline Dict<Str, Ref<OutspreadPolicyDef>> m_PolicyDef;
  static inline Dict<Str, Ref<OutspreadPointDef>> m_PointDef;
  static inline Dict<Str, Ref<OutspreadDisasterDef>> m_DisasterDef;
  static inline Dict<Str, Ref<OutspreadProductDef>> m_ProductDef;
  static inline Dict<Str, Ref<OutspreadLandformDef>> m_LandformDef;
  static inline Dict<Str, Ref<OutspreadBuildTypeDef>> m_BuildTypeDef;
  static inline Dict<Str, Ref<OutspreadBuildDef>> m_BuildDef;
  static inline Dict<Str, Ref<OutspreadBuildSkillDef>> m_BuildSkillDef;
  static inline Dict<Str, Ref<OutspreadDisasterTriggerDef>> m_DisasterTriggerDef;
  static inline Dict<Str, Ref<OutspreadPolicyStoryDef>> m_PolicyStoryDef;
  static inline Dict<Str, Ref<OutspreadGoDef>> m_GoDef;
  static inline Dict<Str, int> m_PlaceSchool;
  static inline Dict<Str, Str> place2region;

  Ref<SL_Outspread> slData;

  OutspreadMgr();
  float get_LoopInterval() const override { return 1; }
  bool get_NoFightMap() const override { return true; }
  bool get_NoRPG() const override { return true; }
  bool get_PreInit() const override { return true; }
  void LoadSetting() override;
  void OnStep(float) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;

  static OutspreadRegionDef* GetRegionDef(const Str& name);
  static OutspreadPolicyDef* GetPolicyDef(const Str& name);
  static OutspreadBuildDef* GetBuildDef(const Str& name);
  static OutspreadDisasterDef* GetDisasterDef(const Str& name);
  List<Str> GetAllRegionName() const;

  // --- Places ---
  static Str GetRegionNameByPlace(const Str& place) { return place2region.get(place); }
  static int GetPlaceSchoolInDef(const Str& place);
  static int GetPlaceSchool(const Str& place);  // seated there, or else the one it is assigned to
  Str GetPlaceBuild(const Str& place) const;

  // --- Regions ---
  Dict<Str, Ref<Region>> get_Regions() const;
  Region* GetRegion(const Str& name) const { return get_Regions().get(name); }
  int GetOpenRegionCount() const { return get_Regions().Count(); }
  List<Str> GetOpenRegions() const;  // null if there is none
  int get_Influence() const;
  void AddInfluence(int add);
  int get_KnowLike() const;
  void SchoolSubmission(int schoolId);  // nobody believes in it any more

  void PreOpenRegion(const Str& /*name*/) { LATER("regions of the outer world"); }
  void OpenupRegion(const Str& /*name*/) { LATER("regions of the outer world"); }
  void ResetRegion(const Str& /*name*/) { LATER("regions of the outer world"); }
  void SetNpcToOpenRegion(Npc*, const Str& /*region*/, int /*ResourceLevel*/) { LATER("regions of the outer world"); }
  void SendMember(Npc*, const Str& /*region*/) { LATER("members in regions"); }
  void SendNpcBack(Npc*, const Str& /*from*/, const Str& /*desc*/ = {}) { LATER("agents in regions"); }
  bool SetBuild(Region*, int /*idx*/, OutsBuildType, const Str& /*build*/) {
    return LATER("buildings in regions"), false;
  }
  void SetPolicy(Region*, const Str& /*policy*/, const Str& /*reason*/ = {}) { LATER("policies of regions"); }
  void StartDisaster(Region*, const Str& /*disaster*/, const Str& /*trigger*/) { LATER("disasters of regions"); }
  void SetFaithNpc(Region*, Npc*) { LATER("faith of regions"); }
  void NpcFaithCountChange(Npc*, int /*count*/) { LATER("faith of regions"); }
  float GetNpcFaithAddPerDay(Npc*) { return 0; }
  float GetFaithNpcTianJieAbout(Npc*) { return 0; }
  void CheckRegionAndSubmissAchievement() { LATER("achievements in regions"); }
};

}  // namespace Tolvaran
