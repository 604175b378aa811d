#pragma once

namespace Tolvaran {

// What sects lend each other.
class SchoolTradeData : public Object {
  GAME_CLASS(SchoolTradeData)
 public:
  static void RentFabaoReturn(ItemThing*) { LATER("return a borrowed treasure"); }
  void RentNpcLostAct(Npc*) { LATER("borrowed people"); }
  void RentNpcReturn(Npc*) { LATER("borrowed people"); }
};

}  // namespace Tolvaran
