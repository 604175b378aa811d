#pragma once
#include "core/containers/singleton.h"
#include "online/cosmetics.h"
#include "online/dwy_data_mgr_center.h"

namespace Tolvaran {

class LsPropertyExtraDef;
class RaceDef;
class ThingDef;

class PlayerCosmeticsMgr : public DwyDataMgrBase, public Singleton<PlayerCosmeticsMgr> {
  GAME_CLASS(PlayerCosmeticsMgr)
 public:
  Cosmetics* get_PlayerCosmetics() const;
  void OnLocalSettingsReady() override { LoadDef(); }
  void LoadDef();
  void CheckConfig();  // tells the log what is wrong with the looks' definitions

  CosmeticsData* GetConsmeticsData(const Str& name) const;
  int GetUnLockConsmeticsCount() const;
  CosmeticsDef* GetOriginCosmeticsDef(g_emCosmeticsType type, const Str& name) const;
  CosmeticsData* GetInUsingCosmetics(const Str& name) const;  // what an origin looks like now; null: as always
  List<Str> GetUnLockCosmetics(bool checkDlc) const;
  List<Ref<CosmeticsDef>> GetAllOriginDefByType(g_emCosmeticsType type) const;
  void ForeachCos(const Action<Str, CosmeticsData*>& act) const;

  void UnLockCosmetics(const Str& name);
  void ApplyCosmetics(const Str& name);
  bool ResetByTypes(const List<g_emCosmeticsType>& types);
  void AlignInUsingCosmetic();  // lets go of skins that aren't unlocked
  void SetAutoApply(bool on) { AutoApplyCosmetics = on; }
  void BeginCosmeticsBatch() { get_PlayerCosmetics()->BeginBatch(); }
  void EndCosmeticsBatch() { get_PlayerCosmetics()->EndBatch(); }

  void CheckOriginBuildingAutoUnLock(int level);
  bool IsOriginBuildingUnLockByCostume(const Str& origin) const;

  // While definitions are read
  void LoadInUsingCosmetics(g_emCosmeticsType type, OrNull<ThingDef> def);
  void LoadInUsingCosmetics(g_emCosmeticsType type, OrNull<RaceDef> def);
  void LoadInUsingCosmetics(g_emCosmeticsType type, OrNull<LsPropertyExtraDef> def);

  bool AutoApplyCosmetics = true;

  static PlayerCosmeticsMgr* get_Instance() { return Instance(); }

 private:
  Dict<Str, Ref<CosmeticsData>> skins_;
  Dict<g_emCosmeticsType, Dict<Str, Ref<CosmeticsDef>>> origins_;
  Dict<Str, Str> parentOf_;    // by origin
  Dict<Str, Str> followerOf_;  // by the parent's skin
};

}  // namespace Tolvaran
