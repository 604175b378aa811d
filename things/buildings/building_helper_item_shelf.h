#pragma once
#include "things/buildings/building_helper_base.h"

namespace Tolvaran {

class Thing;

// Shows the first item of the building's bag.
class BuildingHelperItemShelf : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperItemShelf)
 public:
  bool update = false;
  bool doing = false;

  void OnAfterLoad2() override;
  void OnStep(float dt) override;
  void OnPutDown() override;
  void OnPickUp() override;
  void OnBagUpdate(Thing* t, const List<Value>& args);

 private:
  void showFirst(bool updateTime);
};

}  // namespace Tolvaran
