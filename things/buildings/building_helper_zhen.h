#pragma once
#include "things/buildings/building_helper_base.h"
#include "things/enums/zhen_state.h"

namespace Tolvaran {

class ItemThing;

// A formation: while it is open, the treasures in the building's bag fight.
class BuildingHelperZhen : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperZhen)
 public:
  ZhenState State = ZhenState::Close;
  float FireDt = 0;
  float BackDt = 0;
  int CMDID = 0;

  void OpenCMD();
  void CloseCMD();
  void Open();
  void Close();
  void OnStep(float dt) override;
  void OnDraw(bool first) override;
  void OnGetSaveData(SL_Building* data) override;
  void OnLoadSaveData(SL_Building* data) override;
  bool FightingCheck() const;
  ItemThing* CheckFabao() const;

 private:
  void dropCommand();
};

}  // namespace Tolvaran
