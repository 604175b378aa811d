/*
 * Prices both sides of a barter and judges whether the partner would accept it. The constructors
 * set either a sect or a trader, and partner() lets the sums treat both alike. Costs and values
 * are worked out anew from the chosen counts at each call, so they follow what the player picks.
 * verdict() weighs the two sides, and balance() evens them out by changing how many spirit stones
 * are chosen.
 */
#include "world/trade/deal.h"

#include "game/define/game_define.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

constexpr float GenerousShare = 1.2f;

// Puts as many of the missing stones in as there are, or takes them out; answers how many are left.
int moveStones(Wares& wares, int missing, int direction) {
  for (auto& ware : wares) {
    if (ware.kind != WareKind::LingStone) continue;
    int before = ware.chosen;
    // What really moved is read back from chosen, since a ware may not yield the whole number: if
    // 50 are missing and 30 can be added, 20 go on to the next ware or back to the caller.
    ware.choose(before + direction * missing);
    missing -= std::abs(ware.chosen - before);
  }
  return missing;
}

}  // namespace

Deal::Deal(SchoolTradeData::Data* school) : taken(waresOfSchool(*school)), given(waresOfPlayer()), school_(school) {
  prices_ = TradeMgr::Instance->GetPriceDef(TradeMgr::Instance->GetSchoolTradeDef(school->SchId)->Price);
}

Deal::Deal(Trader* trader) : taken(waresOfTrader(*trader)), given(waresOfPlayer()), trader_(trader) {
  prices_ = TradeMgr::Instance->GetPriceDef(TradeMgr::Instance->GetWalkTradeDef()->Price);
}

ITradeItemData& Deal::partner() const {
  if (school_) return *school_;
  return *trader_;
}

bool Deal::asksFavours() const { return school_ && !SchoolGlobleMgr::Instance->IsSubmissionToPlayer(school_->SchId); }

// For wares without a good. Apart from rent, these are bought from a sect, so school_ must be set.
TradePrice* Deal::priceOfService(const Ware& ware) const {
  if (ware.rent) return ware.rent->BuyPrice;
  SchoolTradeDef* def = TradeMgr::Instance->GetSchoolTradeDef(school_->SchId);
  if (ware.kind == WareKind::BuyGong) return def->Gong->BuyPrice;
  auto& passage = *def->StayPermission;
  // Indexed by the relation rank, so the order must match that enum. A rank without a price of its
  // own falls back to the general one.
  TradePrice* byRank[] = {nullptr,
                          passage.BuyPriceHatred,
                          passage.BuyPriceHostility,
                          passage.BuyPriceCold,
                          passage.BuyPriceNeutral,
                          passage.BuyPriceFriendly,
                          passage.BuyPriceRespect};
  TradePrice* price = byRank[int(SchoolMgr::Instance->GetSchoolRelationRank(school_->SchId))];
  return price ? price : passage.BuyPrice.get();
}

Deal::Cost Deal::cost() const { return costOf(taken); }

Deal::Cost Deal::costOf(std::span<const Ware> wares) const {
  auto& trade = *TradeMgr::Instance;
  // Kept apart because reduction and global scale apply to scaled alone.
  Cost fixed, scaled;
  for (auto& ware : wares) {
    if (ware.chosen < 1) continue;
    auto prices = ware.good ? trade.GetPrice(prices_, ware.good) : nullptr;
    TradePrice* price = !ware.good ? priceOfService(ware) : prices ? prices->BuyPrice.get() : nullptr;
    if (!price) continue;
    // Money is never on discount: it could be bought for less of itself.
    if ((prices && prices->Fix > 0) || ware.kind == WareKind::LingStone) {
      fixed.value += price->Value * ware.chosen;
      fixed.favours += price->FriendPoint * ware.chosen;
    } else {
      scaled.value += partner().GetBuyPrice(ware.name, partner().ScaleBuyPrice(price->Value, ware.name), ware.chosen);
      scaled.favours += price->FriendPoint * ware.chosen;
    }
  }
  float value = (1 - trade.GetBuyPriceReduce()) * trade.get_Price_Global_Scale() * float(scaled.value);
  float favours = trade.get_FriendPoint_Global_Scale() * float(scaled.favours);
  // Rounded up once, on the sum: 95 scaled at a reduction of 0.1 and a scale of 1 is 85.5, so 86,
  // and 20 fixed make it 106.
  return {int(std::ceil(value)) + fixed.value, asksFavours() ? int(std::ceil(favours)) + fixed.favours : 0};
}

int Deal::salePrice(const Ware& ware) const {
  auto prices = prices_->GetItemPrice(ware.name, ware.rate);
  return prices->Fix > 0 ? prices->get_SaleValue() : partner().ScaleSalePrice(prices->get_SaleValue(), ware.name);
}

int Deal::value() const { return valueOf(given); }

int Deal::valueOf(std::span<const Ware> wares) const {
  int sum = 0;
  for (auto& ware : wares) {
    if (ware.chosen < 1) continue;
    bool fixed = prices_->GetItemPrice(ware.name, ware.rate)->Fix > 0;
    sum += fixed ? salePrice(ware) * ware.chosen : partner().GetSalePrice(ware.name, salePrice(ware), ware.chosen);
  }
  return sum;
}

float Deal::regard() const {
  if (!asksFavours()) return 1;
  return GameDefine::SchoolRelationSaleSale.get(SchoolMgr::Instance->GetSchoolRelationRank(school_->SchId));
}

float Deal::offer() const { return regard() * float(value()); }

Deal::Verdict Deal::verdict() const {
  auto [price, favours] = cost();
  // cost() asks for favours only from a sect, so school_ is set whenever its right-hand side is
  // read.
  if (favours >= 1 && favours > school_->get_CanUseFriendPoint()) return Verdict::TooFewFavours;
  if (offer() < float(price)) return Verdict::TooLittle;
  // At a price of 100, an offer of 110 is Fair and one of 125 Generous.
  return offer() >= float(price) * GenerousShare ? Verdict::Generous : Verdict::Fair;
}

// For what one side lacks, the stones that it was to get stay with the other.
Deal::Short Deal::balance() {
  // Reckoned with value(), not offer(), one stone for each point. If the player owes 40 and can
  // add 25 stones, the other 15 are struck from the stones he was to take; he is short only if
  // those don't suffice either.
  int owed = cost().value - value();
  if (owed > 0) {
    owed = moveStones(given, owed, 1);
    return moveStones(taken, owed, -1) > 0 ? Short::Player : Short::Nobody;
  }
  int missing = moveStones(taken, -owed, 1);
  if (missing == 0) return Short::Nobody;
  moveStones(given, missing, -1);
  return Short::Partner;
}

}  // namespace Tolvaran
