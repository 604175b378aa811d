#pragma once

namespace Tolvaran::SaveLoad {

// Of older games; read and ignored.
class SL_WarehouseReceiveData : public Object {
  GAME_CLASS(SL_WarehouseReceiveData, RECORD)
 public:
  Dict<int, int> Received = Dict<int, int>::make();
};

}  // namespace Tolvaran::SaveLoad
