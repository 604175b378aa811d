/*
 * Moves the bidding on one lot from seat to seat until it is won or nobody wants it, and charges a
 * winning rival.
 */
#include "world/auctions/bidding.h"

namespace Tolvaran {

Bidding::Bidding(AuctionData* house, int lot)
    : house_(house),
      lot_(house->AuctionItems[lot]),
      seats_(house->Customers),
      last_(lot == house->AuctionItems.Count() - 1) {
  // From Nobody, this moves to the first seat whose holder is present.
  nextTurn();
}

void Bidding::answer(int raise) {
  if (raise < 1) {
    passed_.insert(turn_);
  } else {
    price_ += raise;
    highest_ = turn_;
    bids_.Add(asked());
    if (asked()) ++asked()->bidtime;
  }
  nextTurn();
  if (auto winner = over_ && highest_ != Nobody ? seats_[highest_].get() : nullptr) {
    ++winner->buytime;
    winner->gold -= price_;
  }
}

void Bidding::nextTurn() {
  do {
    bool roundEnds = ++turn_ >= seats_.Count();
    if (roundEnds) turn_ = 0;
    // Checked before the skipping below. If seat 1 leads, the lot is over once the turn returns to
    // 1; without bids, it ends when the round wraps.
    over_ = turn_ == highest_ || (roundEnds && highest_ == Nobody);
  } while (!over_ && (passed_.contains(turn_) || (asked() && asked()->isAbsent())));
}

}  // namespace Tolvaran
