/*
 * Finds a kind of bidder by exact name; the last match wins, and none gives null.
 */
#include "world/auctions/trade_auction.h"

namespace Tolvaran {

AuctionNpc* TradeAuction::GetAuctionNpcByName(const Str& name) const {
  AuctionNpc* last = nullptr;
  for (auto& kind : Npc)
    if (kind->Name == name) last = kind;
  return last;
}

}  // namespace Tolvaran

#include "world/auctions/trade_auction.inc"
