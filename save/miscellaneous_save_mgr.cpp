/*
 * Carries loose values between the live factory and the save of a game. Save puts a fresh record
 * into the game's data and fills it; AfterLoad gives the values back, and leaves the factory alone
 * if the save has no such record.
 */
#include "save/miscellaneous_save_mgr.h"

#include "save/records/sl_data_factor_dra.h"
#include "save/records/sl_game.h"

namespace Tolvaran {

Ref<MiscellaneousSaveMgr> MiscellaneousSaveMgr::Instance;

void MiscellaneousSaveMgr::Init() {
  Instance = this;
  DataFactory = new Tolvaran::DataFactory;
}

void MiscellaneousSaveMgr::Save(SL_GAME* data) {
  data->MiscellaneousDra = new SL_DataFactorDra;
  SaveFactoryDatas(data->MiscellaneousDra);
}

void MiscellaneousSaveMgr::AfterLoad(SL_GAME* data) {
  if (data->MiscellaneousDra) LoadFactoryDatas(data->MiscellaneousDra);
}

void MiscellaneousSaveMgr::SaveFactoryDatas(SL_DataFactorDra* dra) { dra->take(*DataFactory); }

void MiscellaneousSaveMgr::LoadFactoryDatas(SL_DataFactorDra* dra) { dra->giveTo(*DataFactory); }

}  // namespace Tolvaran

#include "save/miscellaneous_save_mgr.inc"
