#pragma once

namespace Tolvaran::SaveLoad {

class SL_BuildingProduce;

class SL_Building : public Object {
  GAME_CLASS(SL_Building, RECORD)
 public:
  int nP1 = 0;
  int nP2 = 0;
  float fP1 = 0;
  bool Refused = false;  // a plan where others stood before
  List<int> Owners;
  Ref<SL_BuildingProduce> Produce;
};

}  // namespace Tolvaran::SaveLoad
