// What the fields of the page change.
#include "assets/tf_mgr.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/weapon_kind.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "npc/enums/npc_sex.h"
#include "practice/enums/esoterica_type.h"
#include "practice/esoterica_def.h"
#include "practice/formula_defs.h"
#include "story/modifiers/modifier_def.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/enums/item_lable.h"
#include "things/made_items/custom_item_mgr.h"
#include "ui/bindings/UI_CNameInput.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_ColorButton.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_ModCreatCheckbox.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/bindings/UI_itemget.h"
#include "ui/windows/making/items/custom_item_editor.h"
#include "ui/windows/making/items/weapon_models.h"
#include "ui/windows/making/items/wnd_select_icon.h"
#include "ui/windows/making/items/wnd_select_modle.h"
#include "ui/windows/making/items/wnd_setting_modify.h"
#include "ui/windows/making/wnd_select_sp.h"
#include "ui/windows/pickers/small_dialogs.h"
#include "world/trade/trade_prices.h"

namespace Tolvaran {

using UI::EventType;
using Editor = CustomItemEditor;
using Choices = Wnd_SelectSP;

// Makes the working copy count as the unsaved version of its item. From here on asEdited() finds
// it and the list marks it with an asterisk. As Uplist() also fills the page again, a field's
// handler must have stored its value before it calls this. There has to be a curdata.
void Editor::changed() {
  modifydatadic[curdata->Name] = curdata;
  Uplist();
}

// --- The parts of an item ---

template <class Part>
static Part* orNew(Ref<Part>& part) {
  // The part is taken by reference, so a new one is put into the item itself and not just handed
  // to the caller.
  if (!part) part = new Part;
  return part;
}

Ref<ElixirData> Editor::newElixir() {
  auto elixir = make<ElixirData>();
  elixir->DiscipleOnly = 0;
  elixir->Ling = elixir->ZhuJi = 0;
  // The reverse of the tolerance on the page: 1 here is a tolerance of 0.
  elixir->Fesistance = 1;
  return elixir;
}

Ref<EquipData> Editor::newEquipment() {
  auto equip = make<EquipData>();
  equip->TemperatureMaxAdd = equip->TemperatureMinAdd = 0;
  // These three are the lowest values that the fields in bindNumbers() accept: 1, 0.3 and 1.5.
  // Change them together.
  equip->Damage = 1;
  equip->AttackSpeed = 0.3f;
  equip->AttackRange = 1.5f;
  return equip;
}

// The base of most getters below: null without an item and for manuals, which have no thing.
// Although const, these getters can add parts to curdata, so a mere question changes the working
// copy, though without marking it as changed.
ItemData* Editor::item() const { return thing() ? orNew(thing()->Item) : nullptr; }

ElixirData* Editor::elixir() const {
  if (item() && !item()->Elixir) item()->Elixir = newElixir();
  return item() ? item()->Elixir.get() : nullptr;
}

FoodData* Editor::food() const { return item() ? orNew(item()->Food) : nullptr; }

// The kind of item isn't checked: asking this about a pill would give it equipment data. Call it
// only where equipment is meant.
EquipData* Editor::equipment() const {
  if (item() && !item()->Equip) item()->Equip = newEquipment();
  return item() ? item()->Equip.get() : nullptr;
}

ThingBeMadeData* Editor::making() const {
  if (!item()) return nullptr;
  // The count is set only when the part is made, so a value that the player has entered survives
  // later calls.
  if (!item()->BeMade) orNew(item()->BeMade)->CostStuffCount = 1;
  return item()->BeMade;
}

// The one part that things and manuals share, each in its own definition. Null only without an
// item.
ProduceModeData* Editor::ways() const {
  return thing() ? orNew(thing()->ProduceMode) : art() ? orNew(art()->ProduceMode) : nullptr;
}

DanFormulaDef* Editor::formula() const {
  if (!thing()) return nullptr;
  if (!curdata->FDef) {
    auto made = curdata->FDef = new DanFormulaDef;
    made->Level = 1;
    made->SuccessRate = 0;
    made->Count = 0.1f;
    // Taken from the tick box because the formula may come into being through another field, such
    // as its level. It then agrees with what the page shows.
    made->Normal = _uiinfo->m_productwin->m_InitialUnlock->get_selected();
    CustomItemMgr::nameFormula(*curdata);
  }
  return curdata->FDef;
}

TradeItemPrices* Editor::prices() const {
  if (!item()) return nullptr;
  if (!item()->Prices) {
    constexpr int NeverThere = 9999999;  // favours that nobody is owed
    auto made = item()->Prices = new TradeItemPrices;
    made->TalkType = 6;
    made->BaseCount = 1;
    // The order of these entries matters: the price field in bindNumbers() finds the traders'
    // price by its position, 1. Only that entry can be bought for a value without favours.
    for (auto [tag, value, favours] :
         {std::tuple{"School", 0, NeverThere}, {"Trade", 1, 0}, {"Auction", 0, NeverThere}}) {
      auto entry = make<TradeItemPrice_Item>();
      entry->PriceTag = tag;
      entry->BuyPrice = new TradePrice;
      entry->BuyPrice->Value = value;
      entry->BuyPrice->FriendPoint = favours;
      entry->SalePrice = new TradePrice;
      made->Prices.Add(entry);
    }
  }
  return item()->Prices;
}

// --- Texts and numbers ---

void Editor::bindTexts() {
  // Serves both kinds of item with one handler: the first member is used for things, the second
  // for manuals. Which applies is asked when the text changes, since the same field stays bound
  // while different items are shown.
  auto bind = [this](auto& field, Str ThingDef::*ofThing, Str EsotericaDef::*ofArt) {
    field->m_title->onChanged().set([this, &field = *field, ofThing, ofArt] {
      // Without an item art() and thing() are both null, and the next line would follow a null
      // pointer.
      if (!curdata) return;
      (art() ? art()->*ofArt : thing()->*ofThing) = GameUlt::GetNewWord(field.get_title());
      changed();
    });
  };
  bind(_uiinfo->m_thingname, &ThingDef::_ThingName, &EsotericaDef::DisplayName);
  bind(_uiinfo->m_thingdes, &ThingDef::_Desc, &EsotericaDef::EffectDesc);
}

// Ties a field to one number in a part of the item. The part is looked up through its getter each
// time the event comes, not when binding, so the handler works on the item shown at that moment
// and makes the part if it is missing. A null part means that the item can't have this number, and
// nothing happens.
template <class Part, class Number>
void Editor::number(Input* input, EventType when, NumberRange range, Part* (Editor::*part)() const,
                    Number Part::*member) {
  input->m_title->on(when).set([=, this] {
    Part* changes = (this->*part)();
    if (!changes) return;
    // Converted to the member's own type before it is compared. A float that holds 0.3 differs
    // from the double 0.3, so without this such a field would seem changed each time it is left.
    auto typed = Number(range.read(input->get_title()));
    showText(*input, range.text(typed));
    // Stores and compares in one step. Entering a field and leaving it with the same number must
    // not mark the item as unsaved.
    if (std::exchange(changes->*member, typed) != typed) changed();
  });
}

void Editor::bindNumbers() {
  constexpr auto Typed = EventType::Changed, Left = EventType::FocusOut;
  constexpr int Decimals = -1;
  auto& page = *_uiinfo;
  auto& panel = *page.m_productwin;
  number(page.foundation(), Typed, {0, 30000}, &Editor::elixir, &ElixirData::ZhuJi);
  number(page.lingInput(), Typed, {0, 9999999}, &Editor::elixir, &ElixirData::Ling);
  number(page.nutritionInput(), Typed, {0, 100}, &Editor::food, &FoodData::Nutrition);
  number(page.waterInput(), Typed, {0, 100}, &Editor::food, &FoodData::Water);
  number(page.practiceInput(), Typed, {0, 9999}, &Editor::food, &FoodData::PracticeNutrition);
  // Numbers that can be negative are also read on leaving. The field is written anew at each
  // reading, and a minus sign alone is no number yet.
  number(page.warmth(), Left, {-999, 999}, &Editor::equipment, &EquipData::TemperatureMaxAdd);
  number(page.coolness(), Left, {-999, 999}, &Editor::equipment, &EquipData::TemperatureMinAdd);
  // Numbers with decimals are read when the player leaves the field: while he types, the decimal point would vanish.
  number(page.damageInput(), Left, {1, 999, Decimals}, &Editor::equipment, &EquipData::Damage);
  number(page.attackSpeedInput(), Left, {0.3, 3, Decimals}, &Editor::equipment, &EquipData::AttackSpeed);
  number(page.rangeInput(), Left, {1.5, 20, Decimals}, &Editor::equipment, &EquipData::AttackRange);
  number(panel.m_mcc, Typed, {1, 999}, &Editor::making, &ThingBeMadeData::CostStuffCount);
  number(panel.formulaLevel(), Typed, {1, 20}, &Editor::formula, &DanFormulaDef::Level);
  number(panel.formulaCount(), Left, {0.1, 999, Decimals}, &Editor::formula, &DanFormulaDef::Count);
  number(panel.findCount(), Typed, {1, 999}, &Editor::ways, &ProduceModeData::DropCount);
  number(panel.tradeCount(), Typed, {1, 999}, &Editor::prices, &TradeItemPrices::BaseCount);
  // Bound by hand, because the number sits in an entry of a list and not directly in a part.
  panel.price()->m_title->onChanged().set([this, input = panel.price().get()] {
    constexpr NumberRange Range{1, 999999};
    constexpr int OfTraders = 1;
    // Items can come with a price list of their own that is shorter than the one prices() makes,
    // so the position is checked before it is used.
    if (!prices() || prices()->Prices.Count() <= OfTraders) return;
    auto& price = *orNew(prices()->Prices[OfTraders]->BuyPrice);
    int typed = int(Range.read(input->get_title()));
    showText(*input, Range.text(typed));
    if (std::exchange(price.Value, typed) != typed) changed();
  });
  page.resistance()->m_title->onFocusOut().set([this, input = page.resistance().get()] {  // the item has the reverse
    constexpr NumberRange Range{0, 1, 2};
    if (!elixir()) return;
    double tolerance = Range.read(input->get_title());
    showText(*input, Range.text(tolerance));
    // A typed tolerance of 0.25 is stored as a resistance of 0.75. The cast comes before the
    // comparison so that float is compared with float.
    auto resistance = float(1 - tolerance);
    if (std::exchange(elixir()->Fesistance, resistance) != resistance) changed();
  });
  page.m_Daohang->m_title->onChanged().set([this, input = page.m_Daohang.get()] {
    constexpr NumberRange Range{0, 999};
    constexpr int OneStar = 4, TwoStars = 7;
    if (!art()) return;
    int typed = int(Range.read(input->get_title()));
    showText(*input, Range.text(typed));
    // The stars follow from the difficulty: 3 gives none, 4 to 6 give one, 7 and more give two. As
    // they depend on nothing else, comparing the difficulty below is enough to notice a change.
    art()->StarLevel = typed >= TwoStars ? 2 : typed >= OneStar ? 1 : 0;
    if (std::exchange(art()->Difficulty, typed) != typed) changed();
  });
}

// --- Choices ---

// `change` answers whether anything is different.
template <class Change>
void Editor::choice(UI::ComboBox* box, const std::vector<Choice>& choices, Change change) {
  // The two lists run side by side: the box shows the translated text and answers with the value
  // at the same position. Values are strings that `change` turns into its own type, so they must
  // be names or numbers which that type can read.
  List<Str> texts, values;
  for (auto& [text, value] : choices) {
    texts.Add(TFMgr::Get(text));
    values.Add(value);
  }
  box->set_items(texts);
  box->set_values(values);
  box->onChanged().set([this, box, change] {
    // The test for curdata comes first because some of the functions given here use thing()
    // without checking it, once art() is null.
    if (curdata && change(box->get_value())) changed();
  });
}

template <class E>
static bool become(E& member, E value) {
  // Stores the value in any case and answers whether it differs from the old one, which is just
  // what choice() wants to know.
  return std::exchange(member, value) != value;
}

void Editor::bindChoices() {
  auto& page = *_uiinfo;
  auto& panel = *page.m_productwin;
  // The number serves as text and as value: numbersTo(3) offers 1, 2 and 3.
  auto numbersTo = [](int most) {
    std::vector<Choice> numbers;
    for (int n = 1; n <= most; ++n) numbers.push_back({std::to_string(n), std::to_string(n)});
    return numbers;
  };
  choice(page.m_RateSelect, numbersTo(12),
         [this](const Str& v) { return thing() && become(thing()->Rate, toValue<int>(v)); });
  choice(page.m_ElementSelect,
         {{"无", "None"}, {"金", "Jin"}, {"木", "Mu"}, {"水", "Shui"}, {"火", "Huo"}, {"土", "Tu"}},
         [this](const Str& v) {
           auto element = toValue<g_emElementKind>(v);
           if (art()) return become(art()->Element, element);
           // A thing holds its element in two places, which have to agree. Both are written, and
           // the second one decides whether anything changed.
           orNew(thing()->Element)->Kind = element;
           return become(thing()->ElementKind, element);
         });
  choice(page.m_AType, {{"衣服", "Clothes"}, {"裤子", "Trousers"}},
         [this](const Str& v) { return item() && become(item()->Lable, toValue<g_emItemLable>(v)); });
  choice(page.m_ModleType, numbersTo(10),
         [this](const Str& v) { return equipment() && become(equipment()->ModelID, toValue<int>(v)); });
  choice(page.m_SexSelect, {{"皆可", "None"}, {"男", "Male"}, {"女", "Female"}},
         [this](const Str& v) { return equipment() && become(equipment()->NeedSex, toValue<g_emNpcSex>(v)); });
  choice(page.m_WeaponType,
         {{"单手武器", "Sword"}, {"长柄武器", "Spear"}, {"拳套", "Glove"}, {"弓", "Bow"}, {"双锤", "Double"}},
         [this](const Str& v) {
           auto kind = toValue<g_emWeaponKind>(v);
           // The model is replaced only if the kind really changes. Choosing the same kind again
           // keeps the model that the player picked, while another kind starts with its own first
           // model.
           if (!equipment() || !become(equipment()->WeaponKind, kind)) return false;
           equipment()->ModPath = WeaponModels::first(kind);
           return true;
         });
  choice(page.m_Level, {{"练气", "Qi"}, {"结丹", "Dan1"}, {"金丹", "Dan2"}, {"元神", "God"}, {"真仙", "God2"}},
         [this](const Str& v) { return art() && become(art()->GLevel, toValue<g_emGongStageLevel>(v)); });
  choice(page.m_etype,
         {{"无", "None"},
          {"御器", "Fabao"},
          {"术法", "Skill"},
          {"护体", "Barrier"},
          {"丹药", "Dan"},
          {"炼宝", "Refining"},
          {"基础", "Gong"},
          {"其他", "Art"}},
         [this](const Str& v) { return art() && become(art()->Type, toValue<g_emEsotericaType>(v)); });
  choice(panel.m_Dan, {{"极难", "-1"}, {"难", "-0.5"}, {"中等", "0"}, {"易", "0.5"}, {"极易", "1"}},
         [this](const Str& v) { return formula() && become(formula()->SuccessRate, toValue<float>(v)); });
  // Two boxes write the same DropRate on different scales: the middle choice is 0.1 in the first
  // and 1 in the second. A value from one box is not among the choices of the other.
  auto dropRate = [this](const Str& v) { return ways() && become(ways()->DropRate, toValue<float>(v)); };
  choice(panel.m_Dropr, {{"低", "0.05"}, {"中", "0.1"}, {"高", "0.2"}}, dropRate);
  choice(panel.m_drop, {{"低", "0.5"}, {"中", "1"}, {"高", "2"}}, dropRate);
}

// Like number(), but without comparing, since the event itself tells that the tick has changed.
// The tick is stored as 1 or 0.
template <class Part>
void Editor::tickBox(UI::Button* box, Part* (Editor::*part)() const, int Part::*member) {
  box->onChanged().set([=, this] {
    Part* changes = (this->*part)();
    if (!changes) return;
    changes->*member = box->get_selected();
    changed();
  });
}

void Editor::bindTicks() {
  auto& panel = *_uiinfo->m_productwin;
  tickBox(_uiinfo->m_DiscipleOnly->m_sub, &Editor::elixir, &ElixirData::DiscipleOnly);
  tickBox(panel.m_WorldDrop, &Editor::ways, &ProduceModeData::WorldDrop);
  // A second box for the same value as the one above, so either of them overwrites what the other
  // has set.
  tickBox(panel.m_EsoWorldDrop, &Editor::ways, &ProduceModeData::WorldDrop);
  tickBox(panel.m_StartUnlock, &Editor::ways, &ProduceModeData::InitialUnlock);
  panel.m_ELearn->onChanged().set([this, box = panel.m_ELearn.get()] {
    // Makes the formula if there is none yet, and stops for manuals, which can't have one. Since
    // only things get past this, ways() can't be null below.
    if (!formula()) return;
    ways()->Learn = box->get_selected();
    // The books are those chosen under Choices::Books. When the tick goes, they go with it, and
    // ticking the box again starts with an empty list.
    if (!ways()->Learn) ways()->Esotericas = List<Str>::make();
    changed();
  });
  panel.m_Businessman->onChanged().set([this, box = panel.m_Businessman.get()] {
    // The first tick also makes the price list, so that the price field has an entry to change.
    if (!prices()) return;
    ways()->Businessman = prices()->Fixed = box->get_selected();
    changed();
  });
  panel.m_InitialUnlock->onChanged().set([this, box = panel.m_InitialUnlock.get()] {
    if (!formula()) return;
    // The way and the formula each have a flag for this, and both are written so that they agree.
    // If formula() has just made the formula, it has read the same box already.
    ways()->InitialUnlock = formula()->Normal = box->get_selected();
    changed();
  });
}

// --- What is chosen in a window of its own ---

void Editor::bindButtons() {
  // The windows opened here answer later. Each answer holds a Ref to the editor, so the editor
  // still exists then, even if Quit() has let go of it in the meantime.
  auto& page = *_uiinfo;
  auto& panel = *page.m_productwin;
  page.colourButton()->onClick().set([this] {
    if (!thing()) return;
    Wnd_ColorSelect::DoShow([self = Ref(this)](Str digits) {
      // The same colour goes to the thing and to its light, which is made when the first colour is
      // chosen.
      self->thing()->ColorTxt = orNew(self->thing()->Light)->Color = digits;
      self->changed();
    });
  });
  page.iconsButton()->onClick().set([this] {
    if (!thing()) return;
    Wnd_SelectIcon::DoShow(thing()->TexPath, [self = Ref(this)](Str path) {
      self->thing()->TexPath = path;
      self->changed();
    });
  });
  page.m_ModSelect->onClick().set([this] {
    if (!equipment()) return;
    Wnd_SelectModle::DoShow(equipment()->ModPath, equipment()->WeaponKind, [self = Ref(this)](Str path) {
      self->equipment()->ModPath = path;
      self->changed();
    });
  });
  page.effectButton()->onClick().set([this] {
    if (!curdata) return;
    // Of a copy that was made for this item the original is changed.
    ModifierDef* effect = CustomItemMgr::get_Instance()->storedEffect(curdata->get_Modifier());
    // If the item has a copy that was made from effect A, the window opens with A. An effect that
    // is no copy opens under its own name, and without an effect the name is null.
    Str name = !effect ? Str() : effect->FromModifier.empty() ? effect->Name : effect->FromModifier;
    Wnd_SettingModify::DoShow(name, curdata->Type, [self = Ref(this)](ModifierDef* def) { self->SetModifier(def); });
  });
  // The formulas are for manuals, the other lists for things. choose() checks this, so a button
  // that doesn't fit the item does nothing.
  page.noEffectButton()->onClick().set(this, &Editor::DeleModifier);
  page.pickFormulasButton()->onClick().set(this, &Editor::choose, int(Choices::Formulas));
  panel.pickMaterialsButton()->onClick().set(this, &Editor::choose, int(Choices::Materials));
  panel.pickBuildingsButton()->onClick().set(this, &Editor::choose, int(Choices::Buildings));
  panel.pickMainMaterialsButton()->onClick().set(this, &Editor::choose, int(Choices::MainMaterials));
  panel.pickBooksButton()->onClick().set(this, &Editor::choose, int(Choices::Books));
}

// --- Its effect ---

// Null: the player changed his mind.
void Editor::SetModifier(OrNull<ModifierDef> def) {
  if (!curdata) return;
  // The player may have deleted some modifiers in the meantime. Saved items have lost them already.
  for (auto& [key, edited] : modifydatadic)
    if (!ModifierMgr::m_mapModifierDefs.ContainsKey(edited->get_Modifier())) edited->setModifier(nullptr);
  // Read after the loop above, which may have cleared the effect of this very item if it has
  // unsaved changes.
  Str before = curdata->get_Modifier(), now = def ? def->Name : before;
  // The list is drawn even if nothing new was chosen, because effects may have been cleared above.
  if (now == before) return Uplist();
  if (curdata->isTakenIn()) elixir();  // it may have none yet
  curdata->setModifier(now);
  changed();
  // Comes last, when the item no longer names the old effect and is among the edited ones. If the
  // stored version still names that copy, dropCopy() leaves it alone, so leaving without saving
  // loses nothing.
  if (Str error = dropCopy(before); !error.isNull()) tell({error});
}

// Takes the effect away in the same order as SetModifier(): first from the item, then the copy
// itself, if nothing else names it.
void Editor::DeleModifier() {
  if (!curdata || curdata->get_Modifier().empty()) return;
  Str before = curdata->get_Modifier();
  curdata->setModifier(nullptr);
  changed();
  if (Str error = dropCopy(before); !error.isNull()) tell({error});
}

// A copy of an effect was made for one item, but a file from elsewhere can name it, too. It goes when no item has it,
// stored or edited.
Str Editor::dropCopy(const Str& modifier) const {
  auto& store = *CustomItemMgr::get_Instance();
  ModifierDef* effect = store.storedEffect(modifier);
  const auto isIn = [&](auto& items) {
    return std::ranges::any_of(items.Values(), [&](auto& item) { return item->get_Modifier() == modifier; });
  };
  // An effect without FromModifier is no copy but stands for itself, so it stays even if no item
  // uses it. Null here means that there was nothing to do, not that something failed. Whoever
  // wants a copy gone must first take it out of the item in both dictionaries.
  if (!effect || effect->FromModifier.empty() || isIn(CustomItemMgr::s_customItemDatas) || isIn(modifydatadic))
    return nullptr;
  return store.RemoveCustModifier(modifier);
}

}  // namespace Tolvaran
