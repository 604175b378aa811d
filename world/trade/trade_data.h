#pragma once
#include "world/trade/trade_school_defs.h"

namespace Tolvaran {

// With whom one trades: stocks, and prices that change with what was traded already.
class ITradeItemData {
 public:
  virtual ~ITradeItemData() = default;
  virtual float GetCount(TradeItem* item) = 0;
  virtual void AddCount(TradeItem* item, float count) = 0;
  virtual List<Ref<TradeItem>> GetTradeItems() = 0;
  virtual int ScaleSalePrice(int price, const Str& /*thingname*/) { return price; }
  virtual int ScaleBuyPrice(int price, const Str& /*thingname*/) { return price; }
  virtual void AddHaveBuyCount(const Str& /*thingname*/, int /*count*/) {}
  virtual void AddHaveSaleCount(const Str& /*thingname*/, int /*count*/) {}
  virtual int GetSalePrice(const Str& /*thingname*/, int scaledprice, int count) { return scaledprice * count; }
  virtual int GetBuyPrice(const Str& /*thingname*/, int scaledprice, int count) { return scaledprice * count; }
};

}  // namespace Tolvaran
