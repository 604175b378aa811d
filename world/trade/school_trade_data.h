#pragma once

namespace Tolvaran {

class SchoolTradeData : public Object {
  GAME_CLASS(SchoolTradeData)
 public:
  static void RentFabaoReturn(ItemThing* item);
};

}  // namespace Tolvaran
