/*
 * Plain save data for trade: four single objects and two tables, one by integer and one by string.
 * The first table exists from the start, so entries can be added at once.
 */
#pragma once

namespace Tolvaran {
class AuctionData;
class SchoolTaskData;
class SchoolTendency;
class SchoolTradeData;
class WalkTraderData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_Trade : public Object {
  GAME_CLASS(SL_Trade, RECORD)
 public:
  Ref<SchoolTaskData> SchoolTask;
  Ref<AuctionData> Auction;
  Ref<WalkTraderData> WalkTrader;
  Ref<SchoolTradeData> SchoolTrade;
  Dict<int, Ref<SchoolTendency>> Tendency = Dict<int, Ref<SchoolTendency>>::make();
  Dict<Str, Ref<AuctionData>> Auctions;
};

}  // namespace Tolvaran::SaveLoad
