#pragma once

namespace Tolvaran {
class BuildingProduceData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_BuildingProduce : public Object {
  GAME_CLASS(SL_BuildingProduce, RECORD)
 public:
  int ProduceMID = 0;
  List<Ref<BuildingProduceData>> Produce = List<Ref<BuildingProduceData>>::make();
  float Free = 0;
  List<Ref<BuildingProduceData>> Waiting;  // for things that nobody knows
};

}  // namespace Tolvaran::SaveLoad
