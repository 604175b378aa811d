/*
 * Describes what can be traded and where offers come from. TradeItem is the common wrapper: a
 * plain good has just its ItemName, while EsoData, FabaoData or Animal describe the other sorts,
 * and a TradeCondition can restrict who gets the offer. Pools group such items, and a TradeWalkDef
 * lists goods that refer to pools by name. TradeMgr loads the definitions, parses the pools and
 * fixes the keys of secret arts, which has to happen before any text is translated.
 */
#pragma once
// Goods: an item, a book of a secret art, a treasure or an animal; and the pools they are drawn from.
#include "defs/item_data.h"
#include "world/trade/trade_prices.h"

namespace Tolvaran {

// Declaring these without their values is enough to hold them as members, because an enum class
// has int beneath it unless told otherwise. The full definitions must keep that base.
enum class IllHandLabel;
enum class g_emSchoolRelationRank;

class TradeEso : public Object {
  GAME_CLASS(TradeEso, RECORD)
 public:
  Str SysEso;  // null: one described by the rest
  Str DisplayName;
  Str NamePrefix;
  g_emElementKind Kind = {};
  g_emEsotericaType EsotericaType = {};
  float ValueCoe = 0;
  float Difficulty = 0;
  g_emGongStageLevel GLevel = {};
  Str ValueDesc;

  // Price rows are matched against this level, not against GLevel directly.
  g_emGongStageLevel get_EsoLevel() const;
};

class TradeFabao : public Object {
  GAME_CLASS(TradeFabao, RECORD)
 public:
  Str DisplayName;
  float Q = 0;
  // A special price row tests this and Q against ranges, while a common row must have exactly this
  // Rate.
  int Rate = 0;
  Str oitemname;
  Str ostuffname;
  XML_ITEM("Ability") List<Ref<FabaoSpecialAbility>> SpecialAbility;
  int LostFriendPoint = 0;
  int LostRelation = 0;
  int RentDay = 0;
};

class TradeAnimal : public Object {
  GAME_CLASS(TradeAnimal, RECORD)
 public:
  // Prices for animals are found by this flag alone.
  Str AnimalFlag;
  Str Box;
  Str Race;
  Str DisplayName;
  Str Tip;
  int MemoryStay = 0;
  List<Ref<ThinkFragInfo>> Frags;
  List<Ref<ThinkFragInfo>> Memories;
  List<Ref<ThinkFNodeInfo>> Finals;
  Str fivebase;

  Str get_BOX_ITEM() const { return Box.empty() ? Str("Item_AnimalBox") : Box; }
  Str get_key() const;
};

class TradeItemExtraInfo : public Object {
  GAME_CLASS(TradeItemExtraInfo, RECORD)
 public:
  List<Str> Stuffs;
  int StuffCount = 0;
  int YouPower = 0;
  Str Desc;
};

class TradeCondition : public Object {
  GAME_CLASS(TradeCondition, RECORD)
 public:
  // The lowest rank that will do. A sect that has submitted to the player passes whatever its
  // rank.
  g_emSchoolRelationRank NeedRank = {};

  Str GetDesc() const;
};

// How much of a good there is.
class TradeCountOverride : public Object {
  GAME_CLASS(TradeCountOverride, RECORD)
 public:
  Ref<MinMaxValue<float>> Count;
  int CountLimit = 0;
  int ExchangeLimit = 0;
};

class TradeItem : public Object {
  GAME_CLASS(TradeItem, RECORD)
 public:
  // The order fixes the numbers that GetTradeType() returns, from None as 0 and Item as 1 to
  // Animal as 5, so a kind put in the middle shifts those after it.
  enum class Kind { None, Item, SysEsoterica, Esoterica, Fabao, Animal };

  XML("@Weight") int Weight = 0;
  XML("@CountName") Str CountName;
  Ref<TradeCountOverride> InitTradeCount;
  // When several descriptions are set, TradeMgr::GetPrice() goes by this one first, then EsoData,
  // then Animal, and by ItemName last.
  Ref<TradeFabao> FabaoData;
  Ref<TradeEso> EsoData;
  Str ItemName;
  Ref<TradeItemExtraInfo> ItemExtraInfo;
  Str AucType;
  Ref<TradeAnimal> Animal;
  Ref<TradeCondition> Condition;

  // An unset weight counts as 1, so writing 0 does not keep an item from being drawn.
  int get_Weight() const { return Weight == 0 ? 1 : Weight; }
  Kind get_Kind() const;
  int GetTradeType() const { return int(get_Kind()); }
  // Until keepKey() has run, the key is worked out anew at each call and follows the current
  // words.
  Str GetKey() const { return key_.isNull() ? shownKey() : key_; }  // by which stocks know it, in any language
  Str get_Key() const { return GetKey(); }
  int get_ItemRate() const;  // of the item's kind
  Ref<MinMaxValue<float>> GetInitCount() const;
  Str GetDisplayName() const;
  Str GetToolTips() const;
  Str GetIcon() const;
  Color GetColor() const;  // of the icon
  int GetShowRate() const;
  // The order in which offers are shown: below 0 stands before.
  int CompareTo(const TradeItem* other) const;
  static int Compare(const TradeItem* x, const TradeItem* y) { return x->CompareTo(y); }

  // Each call overwrites the key, so a second one after translation would lose the original words.
  HIDDEN void keepKey() { key_ = shownKey(); }  // before its words are translated
  HIDDEN Str shownKey() const;                  // by its words as they are now: older saves know it by these

 private:
  Str key_;
};

class TradeGoodPoolDef : public NameDefBase {
  GAME_CLASS(TradeGoodPoolDef)
 public:
  XML_FLAT XML_ITEM("Eso") List<Ref<TradeItem>> Items_Eso;
  XML_FLAT XML_ITEM("Item") List<Ref<TradeItem>> Items_Item;
  XML_FLAT XML_ITEM("Fabao") List<Ref<TradeItem>> Items_Fabao;
  XML("") List<Ref<TradeItem>> Items;  // all of them

  // TradeMgr::LoadSetting() calls this on each pool as it is loaded, before it keeps the keys of
  // the arts.
  void Parse();
};
class TradeGoodPoolDefs : public Object {
  GAME_CLASS(TradeGoodPoolDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<TradeGoodPoolDef>> Defs;
};

class TradeCount : public Object {
  GAME_CLASS(TradeCount)
 public:
  int NoLimit = 0;
  int CountLimit = 0;
  int ExchangeLimit = 0;
  float AddPerSec = 0;
  float AddPerDay = 0;
};
class SchoolTradeCountDef : public NameDefBase {
  GAME_CLASS(SchoolTradeCountDef)
 public:
  Ref<TradeCount> BuyCount;
  Ref<MinMaxValue<float>> Count;
};
class SchoolTradeCountDefs : public Object {
  GAME_CLASS(SchoolTradeCountDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<SchoolTradeCountDef>> Defs;
};

// --- What a travelling trader carries ---

class TradePriceScale_Item : public Object {
  GAME_CLASS(TradePriceScale_Item)
 public:
  XML("@Kind") IllHandLabel Kind = {};
  XML("@Min") float Min = 0;
  XML("@Max") float Max = 0;
  XML("@W") int W = 0;
};
class TradeKindPriceScale : public Object {
  GAME_CLASS(TradeKindPriceScale)
 public:
  XML("@Rate") float Rate = 0;
  List<Ref<TradePriceScale_Item>> Price;
};
class TradeItemPriceScale : public Object {
  GAME_CLASS(TradeItemPriceScale)
 public:
  float Min = 0;
  float Max = 0;
};
class TradeWalkGood : public Object {
  GAME_CLASS(TradeWalkGood)
 public:
  XML("@Rate") float Rate = 0;
  XML("@MinCount") int MinCount = 0;
  XML("@MaxCount") int MaxCount = 0;
  XML("Pool") List<Str> pools;
  Str Item;
};
// TradeMgr::GetWalkTradeDef() falls back on the first of these in its table when a name is empty
// or unknown.
class TradeWalkDef : public NameDefBase {
  GAME_CLASS(TradeWalkDef)
 public:
  XML("@Price") Str Price;
  List<Ref<TradeKindPriceScale>> PriceScale;
  Ref<TradeItemPriceScale> HighPriceItem;
  XML("Good") List<Ref<TradeWalkGood>> WalkGoods;
  int AllRandomCount = 0;
};
class TradeWalkDefs : public Object {
  GAME_CLASS(TradeWalkDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<TradeWalkDef>> Defs;
};

}  // namespace Tolvaran
