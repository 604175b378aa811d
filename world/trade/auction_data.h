#pragma once

namespace Tolvaran {

enum class g_emNpcSex;

// An auction house, and the sale that runs there.
class AuctionData : public Object {
  GAME_CLASS(AuctionData, RECORD)
 public:
  class Customer : public Object {
    GAME_CLASS(Customer, RECORD)
   public:
    Str name;
    g_emNpcSex sex = {};
    int maxgold = 0;
    int gold = 0;
    int spec = 0;  // 1 only drives prices up, 2 of the sect that has a task, 3 of its enemy
    int bidtime = 0;
    int buytime = 0;
    float tofrp = 0;  // share of the money that is to be kept
    Str type;
    Str schoolname;
    Dict<Str, float> SpecFlagLike;
    int lseed = 0;
    List<Str> jhNpcLike;
    int PaintSeed = 0;
  };

  class Item : public Object {
    GAME_CLASS(Item, RECORD)
   public:
    Str ItemName;
    Str specFlag;
    Str goolpool;  // with idx: where its good is found again
    int idx = 0;
    int allin = 0;
    List<Str> hideDesc;  // hints instead of its name
  };

  class Ransom : public Object {
    GAME_CLASS(Ransom, RECORD)
   public:
    List<Ref<Item>> BuyItems;
    int Money = 0;
    int NpcId = 0;
  };

  bool CanUseAuction = false;
  List<Ref<Customer>> Customers;  // in the order of bidding, null is the player
  List<Ref<Item>> AuctionItems;
  Ref<Ransom> ransom;
  int FinishCount = 0;
  Str ruleName;  // null while no sale runs
  Str aucType;
  Str aucName;

  void AuctionLeave() { LATER("auctions"); }
};

}  // namespace Tolvaran
