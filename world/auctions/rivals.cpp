// A rival raises readily while the price is well below what the lot is worth to him, and while his purse is full.
#include "core/text/format.h"
#include "game/world.h"
#include "world/auctions/bidding.h"
#include "world/auctions/trade_auction.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

using Customer = AuctionData::Customer;

// Steps are tried from the largest raise down. A raise of 1000 needs a rate of at least 1, 500
// needs 0.8, and 100 has no floor of its own.
struct BidStep {
  int raise;
  float leastRate;
};
constexpr BidStep BidSteps[] = {{1000, 1}, {500, 0.8f}, {100, 0}};
constexpr int ValueOfTheUnknown = 500;

// The teaser joins in where others are keen, whatever money he has, until he is stuck with a lot.
int teasingRaise(const TradeAuction& sale, Customer* teaser, int price, const List<Ref<Customer>>& bids, bool last) {
  if (teaser->buytime >= 1 || price > sale.NaughtMax) return 0;
  if (last && teaser->bidtime == 0) return sale.NaughtLastAdd;
  int count = bids.Count();
  // Apart from the opening bid on a last lot, he waits for three bids, and neither of the last two
  // may be his, so he cannot drive the price up alone.
  if (count < 3 || bids[count - 1].get() == teaser || bids[count - 2].get() == teaser) return 0;
  return last ? sale.NaughtLastAdd : sale.NaughtAdd;
}

}  // namespace

int AuctionData::CheckAdd(Customer* cer, AuctionItem* item, int price, const List<Ref<Customer>>& paimais,
                          bool last) const {
  if (cer->spec == AuctionNpc::SpecT::Naught)
    return tradeAuction ? teasingRaise(*tradeAuction, cer, price, paimais, last) : 0;
  for (auto [raise, leastRate] : BidSteps) {
    if (price + raise > cer->gold) continue;
    float rate = GetRate(item, price, raise, cer, last);
    // At a rate of 0.8 the raise of 1000 is refused and 500 passes about eight times in ten; if it
    // fails, 100 gets a fresh draw at its own rate. A rate of 0 loses the draw even where
    // leastRate is 0.
    if (rate >= leastRate && World::RandomRange(0.f, 1.f) < rate) return raise;
  }
  return 0;
}

AuctionData::Customer* AuctionData::FindNextCustomer(AuctionItem* item, int price, const List<Ref<Customer>>& customers,
                                                     const List<Ref<Customer>>& paimais, bool last, int starti,
                                                     Out<int> add) const {
  const int seats = customers.Count();
  Customer* highest = paimais.empty() ? nullptr : paimais[paimais.Count() - 1].get();
  for (int i = 0; i < seats; ++i) {
    // Walks once round the seats from starti, which may be negative or too large: with 5 seats, -2
    // gives seat 3 and 7 gives seat 2. The empty seat and the highest bidder count as a raise of
    // 0.
    Customer* rival = customers[(starti % seats + seats + i) % seats];
    int raise = rival && rival != highest ? CheckAdd(rival, item, price, paimais, last) : 0;
    add = raise;
    if (raise > 0) return rival;
  }
  return nullptr;
}

// Like times value over the new price: 1.5 * 2000 / (900 + 100) = 3. A purse of 4000 and a tofrp
// of 0.5 then make it 3 * 0.75 / 0.5 = 4.5. CheckAdd has already dropped raises above the purse,
// so the remainder is not negative there.
float AuctionData::GetRate(AuctionItem* item, int price, int add, Customer* cer, bool last) const {
  float rate = GetLike(cer, item, last) * GetItemValue(item, cer) / float(price + add);
  if (item->allin >= 1 || cer->tofrp <= 0) return rate;
  return rate * float(cer->gold - price - add) / float(cer->gold) / cer->tofrp;
}

float AuctionData::GetItemValue(AuctionItem* item, Customer* cer) const {
  int value = item->IsHide() && !cer->IsKnow(item) ? ValueOfTheUnknown : item->priceIn(priceDef);
  return float(value) * TradeMgr::Instance->get_Price_Global_Scale();
}

// The first match decides: a like for the flag, 0 without tastes, then Self for an item liked by
// name. Otherwise Last or Base holds unless TypeLike has the flag, and there the last matching
// entry wins.
float AuctionData::GetLike(Customer* cer, AuctionItem* item, bool last) {
  bool typed = !item->specFlag.empty();
  if (typed && cer->SpecFlagLike.ContainsKey(item->specFlag)) return cer->SpecFlagLike.get(item->specFlag);
  AuctionNpcLike* tastes = cer->npcDef ? cer->npcDef->Like.get() : nullptr;
  if (!tastes) return 0;
  if (IsLike(cer, item)) return float(tastes->Self);
  int like = last ? tastes->Last : tastes->Base;
  for (auto& taste : tastes->TypeLike)
    if (typed && taste->T == item->specFlag) like = taste->V;
  return float(like);
}

bool AuctionData::IsLike(Customer* cer, AuctionItem* item) {
  return !item->itemName().empty() && cer->jhNpcLike.Contains(item->itemName());
}

// Plays a whole sale and answers 0 where no rival is asked. Start replaces the customers and lots
// held here, so a sale in progress is lost.
List<Str> AuctionData::TestAuction() {
  auto trace = List<Str>::make();
  TradeAuction* usual = TradeMgr::GetAuctionDef({});
  if (!usual) return trace;
  Start(usual);
  for (int lot = 0; lot < AuctionItems.Count(); ++lot) {
    Bidding bidding(this, lot);
    while (!bidding.isOver()) {
      Customer* rival = bidding.asked();
      int raise = rival ? bidding.rivalsRaise() : 0;
      bidding.answer(raise);
      if (raise < 1) continue;
      trace.Add(formatText("{0} :=> {1}, price:{2}, like:{3}", rival->ToString(), raise, bidding.price(),
                           GetLike(rival, AuctionItems[lot], bidding.isLastLot())));
    }
  }
  return trace;
}

}  // namespace Tolvaran
