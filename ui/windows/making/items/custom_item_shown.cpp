// What the page shows of an item. Numbers are shown within their limits; the item keeps its own.
#include "assets/tf_mgr.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "practice/esoterica_def.h"
#include "practice/esoterica_mgr.h"
#include "practice/formula_defs.h"
#include "practice/practice_mgr.h"
#include "story/modifiers/modifier_def.h"
#include "things/enums/item_lable.h"
#include "things/made_items/custom_item_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_CNameInput.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_ColorButton.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_CustomProduct.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_ModCreatCheckbox.h"
#include "ui/bindings/UI_SelectBnt.h"
#include "ui/bindings/UI_SelectLable.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/bindings/UI_itemget.h"
#include "ui/windows/making/items/custom_item_editor.h"
#include "ui/windows/making/items/weapon_models.h"
#include "world/trade/trade_prices.h"

namespace Tolvaran {

using namespace UI::InGame;

// Combo boxes are set by this text and not by an index, so their values have to be spelled as
// formatText writes the enum.
template <class E>
static Str nameOf(E value) {
  return formatText("{0}", value);
}

// Fills the whole page anew from the chosen item. The common fields come first, then those of a
// manual or of a thing, whichever the record holds.
void CustomItemEditor::showItem() {
  auto& page = *_uiinfo;
  CustomItemData* record = asEdited(curdatakey);
  // Without a record the index is _Count, one past the last real kind, and both controllers are
  // still set, so the page doesn't stay on the kind shown before.
  int kind = int(record ? record->Type : CustItemType::_Count);
  page.m_type->set_selectedIndex(kind);
  page.m_productwin->m_type->set_selectedIndex(kind);
  // Cleared before the early return, so that no copy of the item shown before is left when nothing
  // is chosen.
  curdata = nullptr;
  if (!record) return;
  // The page works on a copy, so filling in the formula doesn't alter the record it came from. The
  // formula has to be there before showThing, as showFormula reads it from curdata.
  curdata = record->GetCopy();
  CustomItemMgr::fillFormula(*curdata);
  page.m_typelist->set_selectedIndex(kind);
  showText(*page.m_thingname, curdata->GetItemDisplayName());
  showText(*page.m_thingdes, curdata->GetItemDesc());
  ModifierDef* effect = CustomItemMgr::get_Instance()->storedEffect(curdata->get_Modifier());
  page.effectButton()->set_title(effect ? effect->DisplayName : TFMgr::Get("无"));
  if (auto def = art()) showArt(*def);
  if (auto def = thing()) showThing(*def);
}

void CustomItemEditor::showArt(EsotericaDef& def) {
  auto& page = *_uiinfo;
  auto& panel = *page.m_productwin;
  page.m_Level->set_value(nameOf(def.GLevel));
  page.m_ElementSelect->set_value(nameOf(def.Element));
  page.m_etype->set_value(nameOf(def.Type));
  showText(*page.m_Daohang, NumberRange{0, 999}.text(def.Difficulty));
  page.picture()->set_url("res/Sprs/object/object_miji01");
  page.picture()->set_color({1, 1, 1, 1});
  // Manuals without this record are valid here: each reading below checks for null and falls back
  // to an unticked box or a default.
  ProduceModeData* ways = def.ProduceMode;
  bool found = ways && ways->WorldDrop == 1;
  panel.m_StartUnlock->set_selected(ways && ways->InitialUnlock == 1);
  panel.m_EsoWorldDrop->set_selected(found);
  panel.m_drop->set_enabled(found);
  // A missing or zero rate is shown as 1 for manuals, while showWays shows 0.1 for things.
  panel.m_drop->set_value(ways && ways->DropRate > 0 ? formatText("{0}", ways->DropRate) : "1");
  page.formulas()->removeChildrenToPool();
  for (auto& name : def.Dans) {
    auto formula = PracticeMgr::Instance->GetDanFormulaDef(name);
    // A formula without a known recipe gets no row, but its name stays in Dans.
    if (!formula) continue;
    ThingDef* pill = ThingMgr::Instance->GetDef(g_emThingType::Item, formula->ItemName);
    // The name is captured by value, since the click comes long after the loop. The list is looked
    // up through art() at that time, not through the def of this call.
    addName(*page.formulas(), pill->get_ThingName(), pill->get_Desc(), [this, name] {
      art()->Dans.Remove(name);
      changed();
    });
  }
}

void CustomItemEditor::showThing(ThingDef& def) {
  auto& page = *_uiinfo;
  page.m_RateSelect->set_value(formatText("{0}", def.Rate));
  page.m_ElementSelect->set_value(nameOf(def.ElementKind));
  page.picture()->set_url(def.TexPath);
  page.picture()->set_color(def.get_Color());
  page.colourButton()->colour()->set_color(def.get_Color());
  showWays(def.ProduceMode);
  // Takes no argument, because the formula lies beside the thing in curdata and not inside it.
  showFormula();
  ItemData* item = def.Item;
  // A missing record is passed on as null and not skipped, so that showMaking still clears the
  // rows of the item shown before.
  showMaking(item ? item->BeMade.get() : nullptr);
  auto& panel = *page.m_productwin;
  TradeItemPrices* prices = item ? item->Prices.get() : nullptr;
  // Index of the price that is shown. The list needs at least two entries for it; with one or none
  // the field shows 1.
  constexpr int OfTraders = 1;
  showText(*panel.tradeCount(), NumberRange{1, 999}.text(prices ? prices->BaseCount : 1));
  showText(*panel.price(), NumberRange{1, 999999}.text(prices && prices->Prices.Count() > OfTraders
                                                           ? prices->Prices[OfTraders]->get_BuyValue()
                                                           : 1));
  // The fields by kind need the item record. Food and clothes fill in defaults for missing parts,
  // but showWeapon takes a reference, so Equip is checked here.
  if (item && curdata->isTakenIn()) showTakenIn(*item);
  if (item && curdata->Type == CustItemType::Armor) showClothes(*item);
  if (item && item->Equip && curdata->Type == CustItemType::Weapon) showWeapon(*item->Equip);
}

// How players get it
void CustomItemEditor::showWays(ProduceModeData* ways) {
  auto& panel = *_uiinfo->m_productwin;
  // A box is ticked only at exactly 1, while whyNotSaved accepts any value above 0.
  bool known = ways && ways->InitialUnlock == 1, taught = ways && ways->Learn == 1;
  bool sold = ways && ways->Businessman == 1, found = ways && ways->WorldDrop == 1;
  panel.m_InitialUnlock->set_selected(known);
  panel.m_ELearn->set_selected(taught);
  panel.m_Businessman->set_selected(sold);
  panel.m_WorldDrop->set_selected(found);
  // Level, count and success rate matter only to those who know the formula. For a thing that is
  // merely sold or found, all three are disabled but still filled in.
  panel.formulaLevel()->set_enabled(known || taught);
  panel.formulaCount()->set_enabled(known || taught);
  panel.m_Dan->set_enabled(known || taught);
  panel.pickBooksButton()->set_enabled(taught);
  panel.price()->set_enabled(sold);
  panel.tradeCount()->set_enabled(sold);
  panel.findCount()->set_enabled(found);
  panel.m_Dropr->set_enabled(found);
  showText(*panel.findCount(), NumberRange{1, 999}.text(ways ? ways->DropCount : 1));
  panel.m_Dropr->set_value(ways && ways->DropRate > 0 ? formatText("{0}", ways->DropRate) : "0.1");

  // Both lists are emptied before the return below; otherwise an item without ways would show the
  // buildings and manuals of the one before.
  panel.buildings()->removeChildrenToPool();
  panel.books()->removeChildrenToPool();
  if (!ways) return;
  for (auto& entry : ways->ProduceBuildings) {
    ThingDef* building = ThingMgr::Instance->GetDef(g_emThingType::Building, entry->Building);
    // An entry whose building is answered with the placeholder definition gets no row, yet stays
    // in the item's list.
    if (building == ThingMgr::LostBuilingdingDef) continue;
    Str label = formatText("{0}:{1}", building->get_ThingName(), TFMgr::Get("生产数量"));
    auto row = addCount(*panel.buildings(), label, entry->Count);
    // The handlers hold the entry itself and not its position, so they still reach the right one
    // after others have been removed.
    row->m_leveltxt->onClick().set([this, entry] { askCount(entry, &ProductData::Count); });
    row->deleteButton()->onClick().set([this, entry] {
      // The parameter hides the method of the same name, hence this->. The method is asked at the
      // time of the click, and the parameter isn't kept.
      this->ways()->ProduceBuildings.Remove(entry);
      changed();
    });
  }
  for (auto& name : ways->Esotericas) {
    EsotericaDef* book = EsotericaMgr::Instance->GetEsotericaDef(name, true);
    addName(*panel.books(), book->DisplayName, book->EffectDesc, [this, name] {
      this->ways()->Esotericas.Remove(name);
      changed();
    });
  }
}

// Without a formula the fields show their lowest values: level 1, count 0.1 and rate 0. A stored
// level of 25 is shown as 20, and FDef isn't changed by that.
void CustomItemEditor::showFormula() {
  auto& panel = *_uiinfo->m_productwin;
  DanFormulaDef* formula = curdata->FDef;
  showText(*panel.formulaLevel(), NumberRange{1, 20}.text(formula ? formula->Level : 1));
  showText(*panel.formulaCount(), NumberRange{0.1, 999, -1}.text(formula ? formula->Count : 0.1f));
  panel.m_Dan->set_value(formula ? formatText("{0}", formula->SuccessRate) : "0");
}

void CustomItemEditor::showMaking(ThingBeMadeData* making) {
  auto& panel = *_uiinfo->m_productwin;
  // Empty and not 0 without a record, so that the player can tell a cost of nothing from no making
  // at all.
  showText(*panel.m_mcc, making ? NumberRange{0, 999}.text(making->CostStuffCount) : "");
  panel.mainMaterials()->removeChildrenToPool();
  panel.materials()->removeChildrenToPool();
  if (!making) return;
  for (auto& entry : making->StuffCategories)
    addName(*panel.mainMaterials(), GameDefine::GetItemLalbeName(entry->name), {}, [this, entry] {
      this->making()->StuffCategories.Remove(entry);
      changed();
    });
  for (auto& entry : making->CostItems) {
    ThingDef* cost = ThingMgr::Instance->GetDef(g_emThingType::Item, entry->name);
    // As with buildings, a material answered with the placeholder is passed over but remains in
    // CostItems.
    if (cost == ThingMgr::LostItemDef) continue;
    auto row = addCount(*panel.materials(), cost->get_ThingName(), entry->count);
    // The member pointer tells askCount which field to change, since the count has another name
    // here than in ProductData.
    row->m_leveltxt->onClick().set([this, entry] { askCount(entry, &ItemCostData::count); });
    row->deleteButton()->onClick().set([this, entry] {
      this->making()->CostItems.Remove(entry);
      changed();
    });
  }
}

// Sets only the texts and hands the row back: the caller attaches the clicks, because only it
// knows the entry behind the row.
UI_CustomProduct* CustomItemEditor::addCount(UI::ListView& list, const Str& name, int count) {
  auto row = as<UI_CustomProduct>(list.addItemFromPool());
  row->m_name->set_text(name);
  row->m_leveltxt->set_text(formatText("{0}", count));
  return row;
}

void CustomItemEditor::addName(UI::ListView& list, const Str& name, const Str& tip, const Action<>& remove) {
  auto row = as<UI_SelectLable>(list.addItemFromPool());
  row->set_title(name);
  row->set_tooltip(tip);
  // The name itself takes no clicks; only the delete button acts.
  row->choiceButton()->set_touchable(false);
  // Rows come from a pool and may have served another name, so the handler is set each time along
  // with the texts.
  row->deleteButton()->onClick().set([remove] { remove(); });
}

// --- By the kind of item ---

void CustomItemEditor::showTakenIn(ItemData& item) {
  auto& page = *_uiinfo;
  auto elixir = item.Elixir ? item.Elixir : newElixir();
  auto food = item.Food ? item.Food : make<FoodData>();
  showText(*page.foundation(), NumberRange{0, 30000}.text(elixir->ZhuJi));
  const float resistance = elixir->Fesistance == UNSET ? 1 : elixir->Fesistance;  // files leave out the usual one
  // The field shows the complement: 0.25 in the item reads 0.75, and an unset value reads 0.
  // Rounding to two places hides the float error, as 1 - 0.7f is about 0.30000001 and becomes 0.3.
  // A value above 1 would give a negative number and is shown as 0.
  showText(*page.resistance(), NumberRange{0, 1, 2}.text(1 - double(resistance)));
  showText(*page.lingInput(), NumberRange{0, 9999999}.text(elixir->Ling));
  page.m_DiscipleOnly->m_sub->set_selected(elixir->DiscipleOnly > 0);
  showText(*page.nutritionInput(), NumberRange{0, 100}.text(food->get_RealNutrition()));
  showText(*page.waterInput(), NumberRange{0, 100}.text(food->Water));
  showText(*page.practiceInput(), NumberRange{0, 9999}.text(food->PracticeNutrition));
}

void CustomItemEditor::showClothes(ItemData& item) {
  auto& page = *_uiinfo;
  // As in showTakenIn, the default equipment is only for display and isn't put into the item.
  auto equip = item.Equip ? item.Equip : newEquipment();
  page.m_AType->set_value(nameOf(item.Lable));
  page.m_ModleType->set_value(formatText("{0}", equip->ModelID));
  showText(*page.warmth(), NumberRange{-999, 999}.text(equip->TemperatureMaxAdd));
  showText(*page.coolness(), NumberRange{-999, 999}.text(equip->TemperatureMinAdd));
  page.m_SexSelect->set_value(nameOf(equip->NeedSex));
  // The figures get the same model and sex as the boxes above, so that picture and choice agree.
  UpNpcView(equip->ModelID, equip->NeedSex);
}

void CustomItemEditor::showWeapon(EquipData& equip) {
  auto& page = *_uiinfo;
  page.m_WeaponType->set_value(nameOf(equip.WeaponKind));
  showText(*page.damageInput(), NumberRange{0, 999, -1}.text(equip.Damage));
  // Below 0 places the number isn't rounded: 1.25 stays 1.25, while 0 is moved up to 0.3.
  showText(*page.attackSpeedInput(), NumberRange{0.3, 3, -1}.text(equip.AttackSpeed));
  showText(*page.rangeInput(), NumberRange{1.5, 20, -1}.text(equip.AttackRange));
  WeaponModels::show(*page.m_ModleShow, equip.ModPath);
}

}  // namespace Tolvaran
