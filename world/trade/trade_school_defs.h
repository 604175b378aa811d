/*
 * Holds the data tables of sect trade, filled from XML, and the lines of talk that go with them.
 * SchoolTradeDefs and TradeTalkDefs are the roots, each a list of definitions. A SchoolTradeDef
 * gathers a sect's goods, the helpers it lends, its manuals and its right of passage, where a
 * missing Gong or StayPermission means that the sect offers none.
 */
#pragma once
// What other sects offer and ask for, and how they speak of it.
#include "world/trade/trade_items.h"

namespace Tolvaran {

class TradeItemPool : public Object {
  GAME_CLASS(TradeItemPool)
 public:
  XML("@V") Str V;  // a pool of goods, or else several:
  XML("@Count") int Count = 0;
  XML_FLAT XML_ITEM("li") List<Str> childpools;

  void GetItems(List<Ref<TradeItem>> tradeItems) const;  // adds them
  void GetRealPoolAndIdx(int idx, Out<Str> pool, Out<int> realidx) const;
};
class TradeSchoolGood : public Object {
  GAME_CLASS(TradeSchoolGood)
 public:
  // The element's name decides the list. The other four lists hold the same type, so an entry
  // under another of their tags still fits but lands among other goods.
  XML_FLAT XML_ITEM("Pool") List<Ref<TradeItemPool>> Pool;
  XML_FLAT XML_ITEM("Eso") List<Ref<TradeItem>> Goods_Eso;
  XML_FLAT XML_ITEM("Item") List<Ref<TradeItem>> Goods_Item;
  XML_FLAT XML_ITEM("Fabao") List<Ref<TradeItem>> Goods_Fabao;
  XML_FLAT XML_ITEM("GAnimal") List<Ref<TradeItem>> Goods_GAnimal;

  List<Ref<TradeItem>> get_Goods() const;
};
// One helper a sect lends. GLevel gives both the title and the rate of its row, and waresOfSchool
// lists it only while the sect's RentMan is below 1.
class TradeSchoolRent : public Object {
  GAME_CLASS(TradeSchoolRent)
 public:
  XML("@GLevel") int GLevel = 0;
  XML("@Scale") float Scale = 0;
  Ref<TradeCondition> Condition;
  Ref<TradePrice> BuyPrice;
  float RentDay = 0;
  int LostFriendPoint = 0;
  int LostRelation = 0;
};
// Condition holds for the whole set: waresOfSchool puts the same one on every manual the sect has.
class TradeGong : public Object {
  GAME_CLASS(TradeGong)
 public:
  // UNSET is kept apart from the default 0, so a value that was not given can be told from a
  // written 0.
  DEFAULT(0) int Count = UNSET;
  DEFAULT(0) int ResetDay = UNSET;
  Ref<TradePrice> BuyPrice;
  Ref<TradeCondition> Condition;
};
// The passage is offered only while the sect's OpenBorder is below 1, and Condition decides
// whether it can be had yet.
class TradeSchoolStayPermission : public Object {
  GAME_CLASS(TradeSchoolStayPermission)
 public:
  Ref<TradeCondition> Condition;
  Ref<TradePrice> BuyPrice;  // and by what the sect thinks of the player's
  Ref<TradePrice> BuyPriceHatred;
  Ref<TradePrice> BuyPriceHostility;
  Ref<TradePrice> BuyPriceCold;
  Ref<TradePrice> BuyPriceNeutral;
  Ref<TradePrice> BuyPriceFriendly;
  Ref<TradePrice> BuyPriceRespect;
};
class SchoolTradeDef : public InheritDefBase {  // its name is the sect's number
  GAME_CLASS(SchoolTradeDef)
 public:
  // Names the price table by which RandomBuy values the player's goods for this sect; if it leads
  // to no table, the sect makes no requests.
  XML("@Price") Str Price;
  XML("@Talk") Str Talk;
  DEFAULT(0) int LikeRelation = UNSET;
  DEFAULT(0) int LikeFriendPoint = UNSET;
  List<Ref<TradeItem>> SaleOnly;
  Ref<TradeSchoolGood> Goods;
  XML("Rent") List<Ref<TradeSchoolRent>> Rents;
  DEFAULT(0) int AllRandomCount = UNSET;
  Ref<TradeGong> Gong;
  Ref<TradeSchoolStayPermission> StayPermission;
};
class SchoolTradeDefs : public Object {
  GAME_CLASS(SchoolTradeDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<SchoolTradeDef>> Defs;
};

class TradeTalkList : public Object {
  GAME_CLASS(TradeTalkList)
 public:
  XML_FLAT XML_ITEM("li") List<Str> Talks;
};
class TradeTalkDef : public InheritDefBase {
  GAME_CLASS(TradeTalkDef)
 public:
  Ref<TradeTalkList> Hate;
  Ref<TradeTalkList> Normal;
  Ref<TradeTalkList> Like;
  Ref<TradeTalkList> Submiss;
  Ref<TradeTalkList> ValueableTrade;
  Ref<TradeTalkList> TryOkTrade;
  Ref<TradeTalkList> Task;
  Ref<TradeTalkList> TaskNeed;
  Ref<TradeTalkList> NoTrade;
  Ref<TradeTalkList> OkTrade;
  Ref<TradeTalkList> LowValueGift;
  Ref<TradeTalkList> MidValueGift;
  Ref<TradeTalkList> HighValueGift;
  Ref<TradeTalkList> NoEnoughFriendPoint;
  Ref<TradeTalkList> SaleMan;
  Ref<TradeTalkList> GiftLike;
  Ref<TradeTalkList> Invalid;

  TradeTalkList* GetOpenTalk(g_emSchoolRelationRank r) const;
};
class TradeTalkDefs : public Object {
  GAME_CLASS(TradeTalkDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<TradeTalkDef>> Defs;
};

}  // namespace Tolvaran
