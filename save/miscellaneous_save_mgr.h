#pragma once
#include "defs/data_factory.h"
#include "game/i_manager_module.h"
#include "save/records/sl_data_factor_dra.h"
#include "save/records/sl_game.h"

namespace Tolvaran {

// Values that belong to one game and to no other manager.
class MiscellaneousSaveMgr : public IManagerModule {
  GAME_CLASS(MiscellaneousSaveMgr)
 public:
  static inline Ref<MiscellaneousSaveMgr> Instance;

  Ref<Tolvaran::DataFactory> DataFactory = new Tolvaran::DataFactory;

  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  void Save(SL_GAME* data) override {
    data->MiscellaneousDra = new SL_DataFactorDra;
    SaveFactoryDatas(data->MiscellaneousDra);
  }
  void AfterLoad(SL_GAME* data) override {
    if (data->MiscellaneousDra) LoadFactoryDatas(data->MiscellaneousDra);
  }

  void SaveFactoryDatas(SL_DataFactorDra* dra) {
    dra->IntDatas = DataFactory->IntDatas;
    dra->StringDatas = DataFactory->StringDatas;
    dra->FloatDatas = DataFactory->FloatDatas;
  }
  void LoadFactoryDatas(SL_DataFactorDra* dra) {
    DataFactory->IntDatas = dra->IntDatas;
    DataFactory->StringDatas = dra->StringDatas;
    DataFactory->FloatDatas = dra->FloatDatas;
  }
  int GetInt(const Str& key, int def = 0) const { return DataFactory->GetInt(key, def); }
};

}  // namespace Tolvaran
