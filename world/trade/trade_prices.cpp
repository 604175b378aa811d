/*
 * Finds what a good costs under one price definition. Plain items are looked up by tag in their
 * own item definition; arts and treasures try special rows before common ones, and animals go by
 * their flag. Rows come back shared, not copied, so callers must not change them.
 */
#include "world/trade/trade_prices.h"

#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "practice/enums/esoterica_type.h"
#include "things/thing_mgr.h"
#include "world/trade/trade_items.h"

namespace Tolvaran {

static const Registered stages = MinMaxValue<g_emGongStageLevel>::described();

namespace {

template <class Range, class T>
bool within(const Range& range, T value) {
  // A missing range accepts everything, and both ends belong to it: 1 to 3 takes 1 and 3.
  return !range || (value >= range->Min && value <= range->Max);
}

// Of several rows for the same the last one counts.
template <class Row, class Test>
Row* lastRow(const List<Ref<Row>>& rows, const Test& test) {
  for (int i = rows.Count() - 1; i >= 0; --i)
    if (test(rows[i].get())) return rows[i];
  return nullptr;
}

Ref<TradePrice> amount(double money, int favours) {
  Ref<TradePrice> price = new TradePrice;
  // Cuts off any fraction, so callers round beforehand.
  price->Value = int(money);
  price->FriendPoint = favours;
  return price;
}

}  // namespace

bool TradeEsoPrice_Special::Match(TradeEso* eso) const {
  return within(GLevel, eso->get_EsoLevel()) && within(ValueCoe, eso->ValueCoe);
}

bool TradeFabaoPrice_Special::Match(TradeFabao* fabao) const {
  if (!oitemname.empty() && oitemname == fabao->oitemname) return false;
  if (!ostuffname.empty() && ostuffname == fabao->ostuffname) return false;
  return within(Q, fabao->Q) && within(Rate, fabao->Rate);
}

TradePrice_Base* TradePriceDef::get_EmptyPrice() {
  // Made once and shared by all items without a price: dear to buy, worth nothing when sold.
  static const Ref<TradePrice_Base> empty = [] {
    Ref<TradePrice_Base> price = new TradePrice_Base;
    price->BuyPrice = amount(99999, 0);
    price->SalePrice = amount(0, 0);
    return price;
  }();
  return empty;
}

Ref<TradePrice_Base> TradePriceDef::GetItemPrice(const Str& itemName, int rate) const {
  ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, itemName);
  if (!def || !def->Item || !def->Item->Prices) return get_EmptyPrice();
  TradeItemPrice_Item* found = nullptr;
  // Tag is tried only if Tag2 found nothing. Here the first fitting row counts, unlike in
  // lastRow().
  for (auto& tag : {Tag2, Tag}) {
    if (found || tag.empty()) continue;
    for (auto& row : def->Item->Prices->Prices)
      if (!found && row->PriceTag == tag) found = row;
  }
  if (!found) return get_EmptyPrice();
  if (rate < 1 || rate == def->Rate) return found;
  // Half the price more for each rank above the usual: rank 5 instead of 2 gives 3 * 0.5 + 1 =
  // 2.5. Lower ranks stay at 1. A price of 33 becomes 82.5, rounded up to 83 for buying and down
  // to 82 for selling; favours are not scaled.
  float factor = std::max(1.f, float(rate - def->Rate) * 0.5f + 1);
  Ref<TradePrice_Base> better = new TradePrice_Base;
  better->BuyPrice =
      amount(std::ceil(factor * float(found->get_BuyValue())), found->BuyPrice ? found->BuyPrice->FriendPoint : 0);
  better->SalePrice =
      amount(std::floor(factor * float(found->get_SaleValue())), found->SalePrice ? found->SalePrice->FriendPoint : 0);
  better->Fix = found->Fix;
  return better;
}

Ref<TradePrice_Base> TradePriceDef::GetEsoPrice(TradeEso* eso) const {
  if (!eso->SysEso.empty()) {
    if (auto row = lastRow(SpecEsoPrice, [&](auto r) { return r->SysEso == eso->SysEso; })) return row;
  } else {
    // Rows for the art's own type go before those of type None, which serve any type.
    for (auto type : {eso->EsotericaType, g_emEsotericaType::None})
      for (auto& row : SpecEsoPrice)
        if (row->SysEso.empty() && row->EsotericaType == type && row->Match(eso)) return row;
  }
  return lastRow(CommonEsoPrice, [&](auto r) { return r->GLevel == eso->get_EsoLevel(); });
}

Ref<TradePrice_Base> TradePriceDef::GetFabaoPrice(TradeFabao* fabao) const {
  // The first match wins, so narrow rows must stand before wide ones.
  for (auto& row : SpecFabaoPrice)
    if (row->Match(fabao)) return row;
  return lastRow(CommonFabaoPrice, [&](auto r) { return r->Rate == fabao->Rate; });
}

Ref<TradePrice_Base> TradePriceDef::GetAnimalPrice(TradeAnimal* animal) const {
  return lastRow(AnimalPrice, [&](auto r) { return r->AnimalFlag == animal->AnimalFlag; });
}

}  // namespace Tolvaran

#include "world/trade/trade_prices.inc"
