/*
 * Names, prices and describes a lot, which is either a good from a pool or a plain item, and finds
 * that good again after loading.
 */
#include "world/auctions/auction_item.h"

#include "core/text/format.h"
#include "things/item_defs.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

Str AuctionItem::itemName() const { return tradeItem ? tradeItem->ItemName : ItemName; }

int AuctionItem::priceIn(TradePriceDef* prices) const {
  if (!prices) return 0;
  // A pool good is priced through TradeMgr, a plain item by name; without a price the result is 0.
  auto price = tradeItem ? TradeMgr::Instance->GetPrice(prices, tradeItem) : prices->GetItemPrice(ItemName);
  return price ? price->get_BuyValue() : 0;
}

void AuctionItem::AfterLoad() {
  if (!goolpool.empty()) {
    TradeGoodPoolDef* pool = TradeMgr::Instance->GetGoodPool(goolpool);
    tradeItem = nullptr;
    // The key is tried before the index, as an index points to another good once the pool's order
    // changes.
    if (pool && !good.empty())
      tradeItem = pool->Items.Find([&](auto& item) { return item->GetKey() == good || item->shownKey() == good; });
    else if (pool && idx >= 0 && idx < pool->Items.Count())  // in older saves
      tradeItem = pool->Items[idx];
  }
  // A lot is lost only if neither a pool good nor an item def is found.
  NeedRemove = !tradeItem && !itemDefOrNull(ItemName);
}

Str AuctionItem::ToString() const {
  if (!IsHide()) return tradeItem ? tradeItem->GetKey() : Str(formatText("{0}-{1}", ItemName, specFlag));
  std::string hints;
  for (auto& hint : hideDesc) hints += (hints.empty() ? "" : ",") + hint.str();
  return hints;
}

}  // namespace Tolvaran

#include "world/auctions/auction_item.inc"
