#pragma once
#include "game/i_manager_module.h"
#include "save/records/sl_game.h"
#include "save/records/sl_repair.h"

namespace Tolvaran {

// Published scripts that mend running games; a save remembers which it has had.
class RepairMgr : public IManagerModule {
  GAME_CLASS(RepairMgr)
 public:
  List<int> repairMgrID = List<int>::make();

  void InitConfig() override {}
  void Init() override {}
  void Destroy() override {}
  void Save(SL_GAME* data) override {
    data->Repair = make<SaveLoad::SL_Repair>();
    for (int id : repairMgrID) data->Repair->_UnNeedRepairID.Add(id);
  }
  void AfterLoad2(SL_GAME* data) override {
    repairMgrID = data->Repair && data->Repair->_UnNeedRepairID ? data->Repair->_UnNeedRepairID : List<int>::make();
  }
  void CheckGameVaild() { LATER("fetching repair scripts and checking their signature"); }
};

}  // namespace Tolvaran
