#pragma once
#include "game/i_manager_module.h"
#include "world/trade/school_trade_data.h"

namespace Tolvaran {

// What a travelling trader brings along.
class WalkerExtraItem : public Object {
  GAME_CLASS(WalkerExtraItem)
 public:
  SAVED Str item;
  SAVED int count = 0;
};

class WalkTraderData : public Object {
  GAME_CLASS(WalkTraderData)
 public:
  void WalkTraderBack(Npc*) { LATER("a trader leaves"); }
  void WalkTraderBeenKill(Npc*) { LATER("a trader was killed"); }
};

// Bought at an auction, on its way.
class AuctionItem : public Object {
  GAME_CLASS(AuctionItem)
 public:
  SAVED Str ItemName;
  SAVED Ref<TradeItem> item;
  SAVED bool NeedRemove = false;

  bool get_NeedRemove() const { return NeedRemove; }
  void AfterLoad() {}
};

class TradeMgr : public IManagerModule {
  GAME_CLASS(TradeMgr)
 public:
  static inline Ref<TradeMgr> Instance;

  SAVED Ref<WalkTraderData> WalkTrader = new WalkTraderData;
  SAVED Ref<SchoolTradeData> SchoolTrade = new SchoolTradeData;

  WalkTraderData* get_WalkTrader() const { return WalkTrader; }
  SchoolTradeData* get_SchoolTradeData() const { return SchoolTrade; }
  ItemThing* CreateTradeItem(TradeItem*, int /*count*/) { return LATER("goods of a trade"), nullptr; }
};

}  // namespace Tolvaran
