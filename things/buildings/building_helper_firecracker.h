#pragma once
#include "things/buildings/building_helper_base.h"

namespace Tolvaran {

// Burns for a while and lights its neighbours.
class BuildingHelperFirecracker : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperFirecracker)
 public:
  bool Runing = false;
  float ft = 0;     // until it lights its neighbours
  float keept = 0;  // until it goes out

  void TurnOn(bool init = false);
  void TurnOff(bool init = false);
  void OnInit() override;
  void OnPutDown() override;
  void OnPickUp() override { TurnOff(false); }
  void OnStep(float dt) override;
  void OnGetSaveData(SL_Building* data) override;
  void OnLoadSaveData(SL_Building* data) override;
  void OnAfterLoad(SL_Building* data) override;

 private:
  void lightNeighbours();
};

}  // namespace Tolvaran
