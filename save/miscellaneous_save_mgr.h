#pragma once
#include "defs/data_factory.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

namespace SaveLoad {
class SL_DataFactorDra;
}  // namespace SaveLoad

// Loose values of one game that belong to no other manager.
class MiscellaneousSaveMgr : public IManagerModule {
  GAME_CLASS(MiscellaneousSaveMgr)
 public:
  static Ref<MiscellaneousSaveMgr> Instance;

  void InitConfig() override {}
  void Init() override;
  void Destroy() override { Instance = nullptr; }
  void Save(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;
  void SaveFactoryDatas(SL_DataFactorDra* dra);
  void LoadFactoryDatas(SL_DataFactorDra* dra);
  int GetInt(const Str& key, int def = 0) const { return DataFactory->GetInt(key, def); }

  Ref<Tolvaran::DataFactory> DataFactory = new Tolvaran::DataFactory;
};

}  // namespace Tolvaran
