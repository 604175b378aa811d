#pragma once
// What goods cost: in money and in favours owed.
#include "core/containers/min_max.h"
#include "defs/def_base.h"

namespace Tolvaran {

class TradeAnimal;
class TradeEso;
class TradeFabao;
enum class g_emEsotericaType;
enum class g_emGongStageLevel;

class TradePrice : public Object {
  GAME_CLASS(TradePrice)
 public:
  XML("@Value") int Value = 0;
  XML("@FriendPoint") int FriendPoint = 0;
};

class TradePrice_Base : public Object {
  GAME_CLASS(TradePrice_Base)
 public:
  Ref<TradePrice> BuyPrice;   // for the player who buys
  Ref<TradePrice> SalePrice;  // and who sells
  int Fix = 0;                // above 0: nothing changes it

  int get_BuyValue() const { return BuyPrice ? BuyPrice->Value : 0; }
  int get_SaleValue() const { return SalePrice ? SalePrice->Value : 0; }
};

// In the list of an item.
class TradeItemPrice_Item : public TradePrice_Base {
  GAME_CLASS(TradeItemPrice_Item)
 public:
  XML("@PriceTag") Str PriceTag;
};
// By rank, and for one item of a rank. Trade asks the item's own list.
class TradeItemPrice_Common : public TradePrice_Base {
  GAME_CLASS(TradeItemPrice_Common)
 public:
  XML("@Rate") int Rate = 0;
};
class TradeItemPrice_Special : public TradePrice_Base {
  GAME_CLASS(TradeItemPrice_Special)
 public:
  XML("@ItemName") Str ItemName;
  XML("@Rate") int Rate = 0;
};
class TradeEsoPrice_Common : public TradePrice_Base {
  GAME_CLASS(TradeEsoPrice_Common)
 public:
  XML("@GLevel") g_emGongStageLevel GLevel = {};
};
class TradeEsoPrice_Special : public TradePrice_Base {
  GAME_CLASS(TradeEsoPrice_Special)
 public:
  Str SysEso;  // this one, or else all of a kind
  g_emEsotericaType EsotericaType = {};
  Ref<MinMaxValue<g_emGongStageLevel>> GLevel;
  Ref<MinMaxValue<float>> ValueCoe;

  bool Match(TradeEso* eso) const;
};
class TradeFabaoPrice_Common : public TradeItemPrice_Common {
  GAME_CLASS(TradeFabaoPrice_Common)
};
class TradeFabaoPrice_Special : public TradePrice_Base {
  GAME_CLASS(TradeFabaoPrice_Special)
 public:
  Ref<MinMaxValue<float>> Q;
  Ref<MinMaxValue<int>> Rate;
  Str oitemname;  // not for treasures made of these
  Str ostuffname;

  bool Match(TradeFabao* fabao) const;
};
class TradeAnimalPrice : public TradePrice_Base {
  GAME_CLASS(TradeAnimalPrice)
 public:
  XML("@AnimalFlag") Str AnimalFlag;
};

class TradePriceDef : public InheritDefBase {
  GAME_CLASS(TradePriceDef)
 public:
  Str Tag;
  Str Tag2;  // asked first
  XML("ItemCommon") List<Ref<TradeItemPrice_Common>> CommonItemPrice;
  XML("ItemSpecial") List<Ref<TradeItemPrice_Special>> SpecItemPrice;
  XML("EsotericaCommon") List<Ref<TradeEsoPrice_Common>> CommonEsoPrice;
  XML("EsotericaSpecial") List<Ref<TradeEsoPrice_Special>> SpecEsoPrice;
  XML("FabaoCommon") List<Ref<TradeFabaoPrice_Common>> CommonFabaoPrice;
  XML("FabaoSpecial") List<Ref<TradeFabaoPrice_Special>> SpecFabaoPrice;
  List<Ref<TradeAnimalPrice>> AnimalPrice;

  static TradePrice_Base* get_EmptyPrice();
  // Rate: of the piece, which may be better than usual. Never null.
  Ref<TradePrice_Base> GetItemPrice(const Str& itemName, int rate = -1) const;
  Ref<TradePrice_Base> GetEsoPrice(TradeEso* eso) const;
  Ref<TradePrice_Base> GetFabaoPrice(TradeFabao* fabao) const;
  Ref<TradePrice_Base> GetAnimalPrice(TradeAnimal* animal) const;
};
class TradePriceDefs : public Object {
  GAME_CLASS(TradePriceDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<TradePriceDef>> Defs;
};

}  // namespace Tolvaran
