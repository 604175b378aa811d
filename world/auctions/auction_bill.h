#pragma once
#include "world/auctions/auction_data.h"
#include "world/trade/player_trade_item_info.h"

namespace Tolvaran {

// What a disciple owes an auction house, and the ways to settle it. Only spirit stones that the sect could trade with
// count as money.
class AuctionBill {
 public:
  AuctionBill(AuctionData* house, Npc* bidder);  // for a sale; nothing is owed yet
  explicit AuctionBill(AuctionData* house);      // for its ransom

  Npc* debtor() const;  // null if he is no more
  const List<Ref<AuctionItem>>& BuyItems() const { return lots_; }
  int NeedPayMoney() const { return sum_; }
  int ExistMoney() const { return money_ ? money_->Count : 0; }
  int LeftMoney() const { return ExistMoney() - sum_; }
  float NeedPunishDay() const;
  bool canPay() const;
  bool canEscape() const;

  void add(AuctionItem* lot, int price);
  void waive() { sum_ = 0; }
  void pay();    // he takes the lots along, and is free if he was held
  void serve();  // he is held, and the lots with him

 private:
  void CheckPayAndLeaveAchievement() const;

  Ref<AuctionData> house_;
  int npcId_ = 0;
  bool isRansom_ = false;
  Ref<PlayerTradeItemInfo::SaleInfo> money_;
  List<Ref<AuctionItem>> lots_ = List<Ref<AuctionItem>>::make();
  int sum_ = 0;
  std::vector<float> markups_;  // prices paid, as multiples of what a travelling trader asks
};

}  // namespace Tolvaran
