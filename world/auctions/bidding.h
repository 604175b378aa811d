#pragma once
#include <set>

#include "world/auctions/auction_data.h"

namespace Tolvaran {

// The bidding on one lot. The turn goes round the seats; who passes is out, and when the turn comes back to the highest
// bidder the lot is his. A rival pays at once, the player when the sale is over (see AuctionBill).
class Bidding {
 public:
  static constexpr int OpeningPrice = 100, Nobody = -1;

  Bidding(AuctionData* house, int lot);

  bool isLastLot() const { return last_; }
  bool isOver() const { return over_; }
  int price() const { return price_; }
  int turn() const { return turn_; }                              // a seat
  int highest() const { return highest_; }                        // a seat, or Nobody
  AuctionData::Customer* asked() const { return seats_[turn_]; }  // null: the player
  int rivalsRaise() const { return house_->CheckAdd(asked(), lot_, price_, bids_, last_); }

  void answer(int raise);  // of the seat whose turn it is; 0 passes

 private:
  void nextTurn();

  Ref<AuctionData> house_;
  Ref<AuctionItem> lot_;
  List<Ref<AuctionData::Customer>> seats_, bids_;
  std::set<int> passed_;
  int price_ = OpeningPrice, turn_ = Nobody, highest_ = Nobody;
  bool last_, over_ = false;
};

}  // namespace Tolvaran
