#pragma once

namespace Tolvaran {

class TradeItem;
class TradePriceDef;

// A lot: one piece that is for sale at an auction, or was bought there and is on its way home.
class AuctionItem : public Object {
  GAME_CLASS(AuctionItem)
 public:
  SAVED Str ItemName;  // if it is not a good of a pool
  SAVED Str specFlag;  // its type, which bidders may have a taste for
  SAVED Str goolpool;  // with idx: where its good is found again
  SAVED int idx = 0;
  SAVED HIDDEN Str good;     // its key, as a mod may change the pool
  SAVED int allin = 0;       // 1: bidders spend their last stone on it
  SAVED List<Str> hideDesc;  // hints in place of its name
  Ref<TradeItem> tradeItem;
  bool showHide = false;    // the player has seen through it
  bool NeedRemove = false;  // it comes from a mod that is off

  bool IsHide() const { return bool(hideDesc); }
  Str itemName() const;  // empty for a treasure, a book or an animal
  int priceIn(OrNull<TradePriceDef> prices) const;
  void AfterLoad();
  Str ToString() const;
};

}  // namespace Tolvaran
