#pragma once
// Travelling traders: when they come, what they carry, and what they ask for it.
#include "things/steps/day_check.h"
#include "world/trade/trade_data.h"

namespace Tolvaran {

class Npc;

// What a travelling trader brings along.
class WalkerExtraItem : public Object {
  GAME_CLASS(WalkerExtraItem)
 public:
  SAVED Str item;
  SAVED int count = 0;
};

class Trader : public Object, public ITradeItemData {
  GAME_CLASS(Trader)
 public:
  class Data : public Object {
    GAME_CLASS(Data, RECORD)
   public:
    Ref<TradeItem> tradeitem;
    Str item;  // an ordinary one
    float count = 0;

    Str get_ItemName() const { return item.empty() && tradeitem ? tradeitem->ItemName : item; }
    bool IsLostItem() const;
  };

  SAVED Str pricename;
  SAVED Str defName;
  SAVED int seed = 0;
  SAVED int freeCount = 0;  // given away
  SAVED List<Ref<Data>> t4sale = List<Ref<Data>>::make();
  SAVED Dict<int, float> ItemSaleScale;      // by label of the handbook
  SAVED Dict<Str, float> ItemName2Scale;     // what it longs for
  SAVED Dict<Str, int> HaveBuyItemCountDic;  // by the player
  SAVED Dict<Str, int> HaveSellItemCountDic;
  List<Ref<TradeItem>> lstFakeTradeItem;  // the goods in the same order

  void CreateWalkTaderItem(TradeWalkDef* def, OrNull<Npc> npc);
  void RestoreWalkTraderItem();
  Data* goodOf(TradeItem* item) const;

  float GetCount(TradeItem* item) override;
  void AddCount(TradeItem* item, float count) override;
  List<Ref<TradeItem>> GetTradeItems() override { return lstFakeTradeItem; }
  int ScaleSalePrice(int price, const Str& thingname) override;
  int ScaleBuyPrice(int price, const Str& thingname) override;
  void AddHaveBuyCount(const Str& thingname, int count) override;
  void AddHaveSaleCount(const Str& thingname, int count) override;
  int GetSalePrice(const Str& thingname, int scaledprice, int count) override;
  int GetBuyPrice(const Str& thingname, int scaledprice, int count) override;
  // Every piece costs more, or less, than the one before it.
  static int Calc(int price, int count, int before, float rate, bool floor, int most);

 private:
  void drawGoods(TradeWalkDef* def, const List<Ref<WalkerExtraItem>>& extras);
  void drawPrices(TradeWalkDef* def);
  void index();
  Data* find(const Str& item) const;
  void carry(const Str& item, float count);
};

class WalkTraderData : public Object {
  GAME_CLASS(WalkTraderData)
 public:
  static constexpr int MSG_WALK_TRADER = 30007;
  static inline int FirstComeDay = 20;
  static inline int NextComeDay_Min = 10, NextComeDay_Max = 40;  // days after the last one has left
  static inline float WalkRandomBuyRate = 0.4f;                  // how often he asks for goods
  static inline int WalkRandomBuyNeedValue = 500;                // worth at least so much
  static inline float WalkTradeStaySec = 600;

  SAVED Dict<Str, Ref<Trader>> name2Trader = Dict<Str, Ref<Trader>>::make();
  SAVED Ref<ThingStep::DayCheck> NextComeDay;
  SAVED int ComeInterval = 0;
  SAVED int KillTrader = 0;  // after the first death none comes any more

  void Step(float dt);
  void AfterLoad();
  Npc* AddTraderNpc(const Str& name, const List<Ref<WalkerExtraItem>>& items = {});
  Npc* AddTraderNpcOnly(const Str& name, const List<Ref<WalkerExtraItem>>& items = {});
  void AddSpecialTrader(int key);  // one who has lost his way
  void AddPayTrader(int key);      // one who was paid to come
  void WalkTraderBack(Npc* npc);
  void WalkTraderBeenKill(Npc* npc);
  bool WalkTraderBaipiao(OrNull<Npc> npc);  // gives one thing away, once
  void ResetComeInterval();
  Trader* GetTrader(const Str& name) const { return name2Trader.get(name); }
  Trader* CreateUnExistWalkTaderItem(OrNull<TradeWalkDef> walkDef, const Str& name, OrNull<Npc> npc);

 private:
  Npc* bring(const Str& name, int type, const char* title, int key);
  void drop(int key, Trader::Data* good, int count);
};

}  // namespace Tolvaran
