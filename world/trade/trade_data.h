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
  virtual int ScaleSalePrice(int price, const Str& thingname) = 0;
  virtual int ScaleBuyPrice(int price, const Str& thingname) = 0;
  virtual void AddHaveBuyCount(const Str& thingname, int count) = 0;
  virtual void AddHaveSaleCount(const Str& thingname, int count) = 0;
  virtual int GetSalePrice(const Str& thingname, int scaledprice, int count) = 0;
  virtual int GetBuyPrice(const Str& thingname, int scaledprice, int count) = 0;
};

}  // namespace Tolvaran
