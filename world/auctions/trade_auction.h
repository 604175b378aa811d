/*
 * Maps the XML of the sales onto objects. TradeAuctions holds the list, and each TradeAuction
 * joins its pools and item types with the bidders. NpcCount refers to the kinds in Npc by name,
 * and GetAuctionNpcByName resolves these names when the customers are made.
 */
#pragma once
// A kind of sale: where its lots come from and who bids (Settings/Trade/Auction).
#include "world/auctions/auction_npc.h"
#include "world/trade/trade_school_defs.h"

namespace Tolvaran {

class AuctionItemType : public Object {
  GAME_CLASS(AuctionItemType)
 public:
  XML("@Name") Str Name;
  XML("@Type") Str Type;
};

class TAuctionNpcCountInfo : public Object {
  GAME_CLASS(TAuctionNpcCountInfo)
 public:
  XML("@T") Str T;
  XML("@C") int C = 0;
};
class TAuctionNpcRandom : public Object {
  GAME_CLASS(TAuctionNpcRandom)
 public:
  // The number of draws from Npcs; one name can be drawn more than once.
  XML("@C") int C = 0;
  XML_FLAT XML_ITEM("li") List<Str> Npcs;
};
class TAuctionNpcInfo : public Object {
  GAME_CLASS(TAuctionNpcInfo)
 public:
  XML_FLAT XML_ITEM("li") List<Ref<TAuctionNpcCountInfo>> NormalNpcs;
  XML_FLAT XML_ITEM("Random") List<Ref<TAuctionNpcRandom>> Random;
};

class TradeAuction : public InheritDefBase {
  GAME_CLASS(TradeAuction)
 public:
  Str DisplayName;
  XML("@Price") Str Price;
  XML_FLAT XML_ITEM("Pool") List<Ref<TradeItemPool>> pools;
  Ref<TradeItemPool> LastPool;
  // The member has the same name as its class, so the type must be written with its namespace.
  XML("ItemDef") XML_ITEM("ItemName") List<Ref<Tolvaran::AuctionItemType>> AuctionItemType;
  DEFAULT(0) int TypeItemNeed = UNSET;
  DEFAULT(1) int MinHide = UNSET;
  DEFAULT(2) int MaxHide = UNSET;
  // Above this price the teaser stops bidding; at exactly this price he still may.
  DEFAULT(50000) int NaughtMax = UNSET;
  DEFAULT(100) int NaughtAdd = UNSET;
  DEFAULT(1000) int NaughtLastAdd = UNSET;
  List<Ref<AuctionNpc>> Npc;
  Ref<TAuctionNpcInfo> NpcCount;

  AuctionNpc* GetAuctionNpcByName(const Str& name) const;
};
class TradeAuctions : public Object {
  GAME_CLASS(TradeAuctions)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<TradeAuction>> Defs;
};

}  // namespace Tolvaran
