#pragma once
#include "world/auctions/auction_item.h"
#include "world/auctions/auction_npc.h"

namespace Tolvaran {

class Npc;
class TradeAuction;
enum class g_emNpcSex;

// An auction house, and the sale that runs there. A script starts the sale; it stops when its window closes.
class AuctionData : public Object {
  GAME_CLASS(AuctionData)
 public:
  using Item = AuctionItem;

  class Customer : public Object {
    GAME_CLASS(Customer)
   public:
    SAVED Str name;
    SAVED g_emNpcSex sex = {};
    SAVED int maxgold = 0;
    SAVED int gold = 0;
    SAVED AuctionNpc::SpecT spec = {};
    SAVED int bidtime = 0;
    SAVED int buytime = 0;
    SAVED float tofrp = 0;  // share of the money that is to be kept
    SAVED Str type;
    SAVED Str schoolname;
    SAVED Dict<Str, float> SpecFlagLike;
    SAVED int lseed = 0;  // if he is somebody of the outer world
    SAVED List<Str> jhNpcLike;
    SAVED int PaintSeed = 0;
    Set<Str> knowHide = Set<Str>::make();
    Ref<AuctionNpc> npcDef;

    float GetToleranceOfRemainPercent() const { return tofrp; }
    bool isAbsent() const;  // he has died since
    void Know(AuctionItem* item);
    bool IsKnow(AuctionItem* item) const;
    Str ToString() const;
  };

  // Owed for a disciple who bid more than the sect had.
  class Ransom : public Object {
    GAME_CLASS(Ransom, RECORD)
   public:
    List<Ref<AuctionItem>> BuyItems;
    int Money = 0;
    int NpcId = 0;
  };

  static constexpr const char* TaskItemFlag = "__schtask";
  static constexpr int MostSeats = 8, MostLots = 10;

  SAVED bool CanUseAuction = false;
  SAVED List<Ref<Customer>> Customers;  // in the order of bidding, null is the player
  SAVED List<Ref<AuctionItem>> AuctionItems;
  SAVED Ref<Ransom> ransom;
  SAVED int FinishCount = 0;
  SAVED Str ruleName;  // null while no sale runs
  SAVED Str aucType;
  SAVED Str aucName;
  Ref<TradePriceDef> priceDef;
  Ref<TradeAuction> tradeAuction;

  bool IsStart() const { return !ruleName.isNull(); }
  void MakeAuctionCanUse() { CanUseAuction = true; }
  bool TryStart(const Str& atrade);
  void Start(TradeAuction* ta);  // sale_setup.cpp
  void Stop();
  void AuctionLeave();
  void AfterLoad();
  void AddRansom(const List<Ref<AuctionItem>>& buyitems, int money, Npc* npc);
  void RemoveRansom(Npc* npc, bool pay);

  // --- What a rival bids (rivals.cpp) ---
  // `paimais`: who has bid on the lot so far. 0: he passes.
  int CheckAdd(Customer* cer, AuctionItem* item, int price, const List<Ref<Customer>>& paimais, bool last) const;
  // The first who raises, from seat `starti` on. For scripts that hold a sale of their own.
  Customer* FindNextCustomer(AuctionItem* item, int price, const List<Ref<Customer>>& customers,
                             const List<Ref<Customer>>& paimais, bool last, int starti, Out<int> add) const;
  float GetRate(AuctionItem* item, int price, int add, Customer* cer, bool last) const;
  float GetItemValue(AuctionItem* item, Customer* cer) const;
  static float GetLike(Customer* cer, AuctionItem* item, bool last);
  static bool IsLike(Customer* cer, AuctionItem* item);
  List<Str> TestAuction();  // a whole sale without the player, bid by bid
};

}  // namespace Tolvaran
