/*
 * Sorts custom items into types, gives access to their texts and modifier, and copies them in
 * depth. An item rests either on an art definition (EDef) or on a thing definition (TDef), and
 * Type decides which of the two is read. The copy helpers build on each other from the smallest
 * data up to the whole thing or art, and GetCopy joins them. They take over named fields only and
 * make new objects for nested data, so that editing a copy leaves its source alone. A missing part
 * stays missing: null goes in and null comes out.
 */
#include "things/made_items/custom_item_data.h"

#include "defs/enums/element_kind.h"
#include "defs/enums/item_kind.h"
#include "defs/thing_def.h"
#include "practice/esoterica_def.h"
#include "practice/formula_defs.h"
#include "things/enums/item_lable.h"
#include "things/made_items/copies.h"
#include "things/made_items/custom_item_mgr.h"
#include "world/trade/trade_prices.h"

namespace Tolvaran {

// The kind of item decides first and the label only refines it.
CustItemType CustomItemData::typeOf(const ThingDef& def) {
  using Lable = g_emItemLable;
  // A definition without item data has neither kind nor label and falls through to the default,
  // Dan.
  Lable lable = def.Item ? def.Item->Lable : Lable::None;
  switch (def.Item ? def.Item->Kind : g_emItemKind::None) {
    case g_emItemKind::Equipment:
      return lable == Lable::Clothes || lable == Lable::Trousers ? CustItemType::Armor
             : lable == Lable::Weapon                            ? CustItemType::Weapon
                                                                 : CustItemType::OtherEquip;
    case g_emItemKind::Consumable: return lable == Lable::Dan ? CustItemType::Dan : CustItemType::Cost;
    default: return CustItemType::Dan;
  }
}

// Finds where the modifier's name is stored, so that reading and writing use the same place: the
// art, the elixir for things that are taken in, or the equipment for the rest. Null means that the
// item has no such place.
static Str* placeOfModifier(const CustomItemData& made) {
  if (made.Type == CustItemType::Esoterica) return made.EDef ? &made.EDef->Modifier : nullptr;
  ItemData* item = made.TDef ? made.TDef->Item.get() : nullptr;
  if (!item) return nullptr;
  if (made.isTakenIn()) return item->Elixir ? &item->Elixir->Modifier : nullptr;
  return item->Equip ? &item->Equip->Modifier : nullptr;
}

Str CustomItemData::get_Modifier() const {
  Str* place = placeOfModifier(*this);
  return place ? *place : Str();
}

void CustomItemData::setModifier(const Str& name) {
  // Without a place the name is dropped silently; the missing elixir or equipment data is not
  // created.
  if (Str* place = placeOfModifier(*this)) *place = name;
}

// The pointer still belongs to the definition and is valid only as long as that is.
ThingBeMadeData* CustomItemData::making() const { return TDef && TDef->Item ? TDef->Item->BeMade.get() : nullptr; }

Str CustomItemData::GetItemDesc() const {
  if (Type == CustItemType::Esoterica) return EDef ? EDef->EffectDesc : Str();
  return TDef ? TDef->get_Desc() : Str();
}

Str CustomItemData::GetItemDisplayName() const {
  if (Type == CustItemType::Esoterica) return EDef ? EDef->DisplayName : Str();
  // Reads the stored field directly, while GetItemDesc goes through a getter.
  return TDef ? TDef->_ThingName : Str();
}

// --- Copies ---

namespace {

Ref<ProduceModeData> copyOfWays(const Ref<ProduceModeData>& from) {
  using D = ProduceModeData;
  // A field that is not named here comes out with its default value, so a new one that custom
  // items use has to be added to this list.
  auto copy = copyOf(from, &D::WorldDrop, &D::Businessman, &D::Learn, &D::InitialUnlock, &D::DanFormula, &D::DropCount,
                     &D::DropRate);
  if (!copy) return nullptr;
  // Lists are copied one by one, because assigning them as members would leave both definitions
  // with the same list.
  copy->Esotericas = copyOfList(from->Esotericas);
  copy->ProduceBuildings = copiesOf(from->ProduceBuildings, &ProductData::Building, &ProductData::Count);
  return copy;
}

Ref<TradeItemPrices> copyOfPrices(const Ref<TradeItemPrices>& from) {
  auto copy = copyOf(from, &TradeItemPrices::TalkType, &TradeItemPrices::BaseCount, &TradeItemPrices::Fixed);
  if (!copy) return nullptr;
  copy->Prices = copiesOf(from->Prices, &TradeItemPrice_Item::PriceTag);
  // The copied list has the order of the source, so the index pairs each entry with its original.
  // Buying and selling price are then copied in turn, and one that is absent stays null.
  for (int i = 0; i < copy->Prices.Count(); ++i)
    for (auto price : {&TradePrice_Base::BuyPrice, &TradePrice_Base::SalePrice})
      copy->Prices[i].get()->*price =
          copyOf(from->Prices[i].get()->*price, &TradePrice::Value, &TradePrice::FriendPoint);
  return copy;
}

Ref<ThingBeMadeData> copyOfMaking(const Ref<ThingBeMadeData>& from) {
  auto copy = copyOf(from, &ThingBeMadeData::CostStuffCount);
  if (!copy) return nullptr;
  copy->CostItems = copiesOf(from->CostItems, &ItemCostData::name, &ItemCostData::count);
  copy->StuffCategories = copiesOf(from->StuffCategories, &StuffData::name);
  return copy;
}

Ref<ItemData> copyOfItem(const Ref<ItemData>& from) {
  using Elixir = ElixirData;
  using Equip = EquipData;
  // Only these two are plain values; prices, making, food, elixir and equipment are objects of
  // their own and get a separate copy each.
  auto copy = copyOf(from, &ItemData::Kind, &ItemData::Lable);
  if (!copy) return nullptr;
  copy->Prices = copyOfPrices(from->Prices);
  copy->BeMade = copyOfMaking(from->BeMade);
  copy->Food =
      copyOf(from->Food, &FoodData::Nutrition, &FoodData::Water, &FoodData::PracticeNutrition, &FoodData::Modifier);
  copy->Elixir = copyOf(from->Elixir, &Elixir::DiscipleOnly, &Elixir::ZhuJi, &Elixir::Fesistance, &Elixir::Ling,
                        &Elixir::Modifier);
  copy->Equip = copyOf(from->Equip, &Equip::ModelID, &Equip::TemperatureMaxAdd, &Equip::TemperatureMinAdd,
                       &Equip::Damage, &Equip::WeaponKind, &Equip::ModPath, &Equip::AttackSpeed, &Equip::AttackRange,
                       &Equip::NeedSex, &Equip::Modifier);
  return copy;
}

Ref<ThingDef> copyOfThing(const Ref<ThingDef>& from) {
  using D = ThingDef;
  auto copy = copyOf(from, &D::Type, &D::Name, &D::_ThingName, &D::Rate, &D::ElementKind, &D::OtherWorld, &D::ColorTxt,
                     &D::TexPath, &D::Parent);
  if (!copy) return nullptr;
  // The text comes through the getter, so the copy holds what the source shows as its description.
  copy->_Desc = from->get_Desc();
  copy->Item = copyOfItem(from->Item);
  copy->Light = copyOf(from->Light, &LightData::Color);
  copy->Element = copyOf(from->Element, &ElementData::Kind);
  copy->ProduceMode = copyOfWays(from->ProduceMode);
  return copy;
}

Ref<EsotericaDef> copyOfArt(const Ref<EsotericaDef>& from) {
  using D = EsotericaDef;
  auto copy = copyOf(from, &D::DisplayName, &D::Name, &D::Parent, &D::GLevel, &D::Difficulty, &D::Element,
                     &D::EffectDesc, &D::Type, &D::StarLevel, &D::Modifier, &D::OtherWorld);
  if (!copy) return nullptr;
  // Dans and ProduceMode are nested data and are therefore left out of the list above, to be
  // copied here.
  copy->Dans = copyOfList(from->Dans);
  copy->ProduceMode = copyOfWays(from->ProduceMode);
  return copy;
}

}  // namespace

Ref<CustomItemData> CustomItemData::GetCopy() const {
  // Only type and name are taken directly, since naming the definitions here would share them with
  // the source.
  auto copy = copyOf(this, &CustomItemData::Type, &CustomItemData::Name);
  copy->TDef = copyOfThing(TDef);
  copy->EDef = copyOfArt(EDef);
  copy->FDef = CustomItemMgr::GetDanFormulaCopy(FDef);
  return copy;
}

}  // namespace Tolvaran

#include "things/made_items/custom_item_data.inc"
