#pragma once

namespace Tolvaran {

class ProductData : public Object {
  GAME_CLASS(ProductData)
 public:
  Str Building;
  int Count = UNSET;
};

// How players get an item that a player made.
class ProduceModeData : public Object {
  GAME_CLASS(ProduceModeData)
 public:
  int InitialUnlock = UNSET;
  Str DanFormula;
  int WorldDrop = UNSET;
  int DropCount = UNSET;
  float DropRate = float(INT32_MIN);
  int Learn = UNSET;
  List<Str> Esotericas;
  int Businessman = UNSET;
  List<Ref<ProductData>> ProduceBuildings;
};

}  // namespace Tolvaran
