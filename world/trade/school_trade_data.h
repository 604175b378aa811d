#pragma once
// How the player's sect stands with each of the others in trade.
#include "things/steps/day_check.h"
#include "world/trade/trade_data.h"

namespace Tolvaran {

class Npc;
class Thing;

class SchoolTradeData : public Object {
  GAME_CLASS(SchoolTradeData)
 public:
  class SchoolLeader : public Object {
    GAME_CLASS(SchoolLeader, RECORD)
   public:
    int lseed = 0;
    Str name;
    List<Str> like;
    Set<int> hsFinishLike = Set<int>::make();  // places in `like` that were given
  };

  // One sect
  class Data : public Object, public ITradeItemData {
    GAME_CLASS(Data)
   public:
    SAVED int SchId = 0;
    SAVED int SaveV = 0;  // decides what it offers
    SAVED int lastday = 0;
    SAVED double lastsec = 0;
    SAVED Dict<Str, float> itemcount;  // by the goods' keys
    SAVED int FriendPoint = 0;         // favours it owes
    SAVED List<Str> gongs;
    SAVED int nextsetgday = 0;
    SAVED int OpenBorder = 0;
    SAVED int RentMan = 0;
    SAVED int RentFB = 0;
    SAVED int RetSuc = 0;
    SAVED List<Ref<TradeItem>> allrandomitems;
    SAVED Ref<SchoolLeader> Leader;
    List<Ref<TradeItem>> tradeitems;

    Set<int> get_hsFinishLike() const { return Leader ? Leader->hsFinishLike : nullptr; }
    bool HasLiveLeader() const;
    SchoolLeader* FindLeader();  // a successor if he has died
    void FinishLike(int idx);
    void UpdateItemList(SchoolTradeDef* def);
    void refill(TradeItem* item, int day, double sec);
    int get_CanUseFriendPoint() const;
    void AddFriendPoint(int add);
    void SetOpenBorder(bool isopen);
    float GetCount(const Str& key) const { return itemcount.get(key); }
    void SetCount(const Str& key, float v) { itemcount[key] = v; }
    float GetCount(TradeItem* item) override { return GetCount(item->GetKey()); }
    void AddCount(TradeItem* item, float add) override { itemcount[item->GetKey()] += add; }
    List<Ref<TradeItem>> GetTradeItems() override;
    // Prices don't hang on what was traded before.
    int ScaleSalePrice(int price, const Str&) override { return price; }
    int ScaleBuyPrice(int price, const Str&) override { return price; }
    void AddHaveBuyCount(const Str&, int) override {}
    void AddHaveSaleCount(const Str&, int) override {}
    int GetSalePrice(const Str&, int scaledprice, int count) override { return scaledprice * count; }
    int GetBuyPrice(const Str&, int scaledprice, int count) override { return scaledprice * count; }
    void AddARItem(const Str& itemName, int count);
    void RemoveAllRandom();
  };

  // How often sects ask for goods, whether they do then, and what it must be worth at least
  static inline int SchoolRandomBuyWaitDay = 30;
  static inline float SchoolRandomBuyRate = 0.4f, SchoolRandomBuyNeedValue = 500;

  SAVED Dict<int, Ref<Data>> schooldata = Dict<int, Ref<Data>>::make();
  SAVED float BuyPriceReducep = 0;
  SAVED int FreeGlobalFriendPoint = 0;
  SAVED Ref<ThingStep::DayCheck> AskTrade;  // when a sect asks for goods next

  void Step();
  void Trade2Player();
  Data* Get(int school, bool createIfNull = true);
  void UpdateData(SchoolTradeDef* def);
  void AddFriendPoint(int school, int fp) { Get(school)->AddFriendPoint(fp); }
  int GetSchoolLikeIdx(const Str& item, int school);  // -1: not wished for, or not any more
  void FinishSchoolLike(int school, int likeidx);
  Npc* RentNpc(int school, TradeSchoolRent* rent);
  void CheckRentNpcAchievement() const;
  void RentNpcLostAct(Npc* npc);
  void RentNpcReturn(Npc* npc);
  static void RentFabao(Data* schooldata, ItemThing* fabao, TradeFabao* fbData);
  static void RentFabaoReturn(ItemThing* thing);  // in time
  void RentFabaoOnDestroy(ItemThing* thing);

 private:
  void lose(Thing* thing, bool npc);
};

}  // namespace Tolvaran
