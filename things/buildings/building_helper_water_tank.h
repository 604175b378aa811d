/*
 * Orders water whenever the building's bag has room for a batch and picks the picture by level;
 * listens from putting down to picking up.
 */
#pragma once
#include "things/buildings/building_helper_base.h"

namespace Tolvaran {

class Thing;

class BuildingHelperWaterTank : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperWaterTank)
 public:
  void OnPutDown() override;
  void OnPickUp() override;
  void OnDraw(bool first) override;
  void OnAfterLoad(SL_Building* data) override;
  void OnBagUpdate(Thing* t, const List<Value>& args);

 private:
  int water() const;
  void showLevel();
};

}  // namespace Tolvaran
