#pragma once
// A barter with a sect or a travelling trader: what both sides are worth, and the exchange itself.
#include "world/trade/wares.h"

namespace Tolvaran {

class Deal {
 public:
  struct Cost {
    int value = 0, favours = 0;
  };
  enum class Verdict { TooFewFavours, TooLittle, Fair, Generous };
  enum class Gift { SinglePieces, Goods, HelpsTask, EndsTask, MeetsWish };  // the last of these that holds
  enum class Short { Nobody, Player, Partner };

  explicit Deal(SchoolTradeData::Data* school);
  explicit Deal(Trader* trader);

  Wares taken, given;  // by the player

  SchoolTradeData::Data* school() const { return school_; }  // null with a trader
  bool isEmpty() const { return !anyChosen(taken) && !anyChosen(given); }
  bool asksFavours() const;

  Cost cost() const;     // of what is taken
  int value() const;     // of what is given
  float regard() const;  // what a spirit stone of the player counts to the partner
  float offer() const;   // what is given, in the partner's eyes
  int salePrice(const Ware& ware) const;
  Verdict verdict() const;
  Short balance();  // with spirit stones, as far as they go

  // deal_exchange.cpp; the wares are out of date afterwards.
  static bool HasTradeArea();
  static Str howToGetTradeArea();
  static Str howGoodsGetThere();
  void commit();
  Gift giveAsGift();

 private:
  ITradeItemData& partner() const;
  TradePrice* priceOfService(const Ware& ware) const;
  Cost costOf(std::span<const Ware> wares) const;
  int valueOf(std::span<const Ware> wares) const;
  List<int> handOver();
  void receive(const Ware& ware, List<int>& keys);
  void receiveGoods(const Ware& ware, List<int>& keys);

  Ref<SchoolTradeData::Data> school_;
  Ref<Trader> trader_;
  Ref<TradePriceDef> prices_;
};

}  // namespace Tolvaran
