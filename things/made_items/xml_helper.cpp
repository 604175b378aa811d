/*
 * Writes single definitions as XML files: things, secret manuals, modifiers, formulas and
 * thoughts. Each CreateXmlFile hands a lambda to write, which builds the tree in memory, lets the
 * lambda fill in the one entry, saves it, and turns exceptions into a text; null means success.
 * The small put functions decide by value whether an element appears at all, and the larger ones
 * each write one section. Since what is left out comes from the parent, choosing the wrong put
 * function changes what the item is in the game. saveText stands apart: it saves finished XML
 * under a note and throws when that fails.
 */
#include "things/made_items/xml_helper.h"

#include <charconv>

#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "core/xml/xml_element.h"
#include "defs/enums/cust_item_type.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/item_kind.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/thing_type.h"
#include "defs/enums/weapon_kind.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/evolution_defs.h"
#include "practice/beasts/ls_defs.h"
#include "practice/enums/esoterica_type.h"
#include "practice/esoterica_def.h"
#include "practice/formula_defs.h"
#include "story/modifiers/modifier_def.h"
#include "things/enums/item_lable.h"
#include "world/trade/trade_prices.h"

namespace Tolvaran {

namespace {

Str textOf(const Str& text) { return text; }
// Seven significant digits hide the rounding of a float: 0.1f becomes "0.1", where nine digits
// would give 0.100000001. to_chars ignores the system's locale, so the decimal sign is a point
// everywhere. It adds no closing zero, hence the view that ends at ptr.
Str textOf(float number) {
  char text[24];
  return std::string_view(text, std::to_chars(text, text + sizeof text, number, std::chars_format::general, 7).ptr);
}
template <class T>
requires std::is_integral_v<T> || std::is_enum_v<T> Str textOf(T v) { return formatText("{0}", v); }

// What isn't, the item has from its parent.
template <class T>
bool isGiven(const T& value) {
  // Only int and float can be unset. Texts, enums and other types always count as given.
  if constexpr (std::is_same_v<T, int> || std::is_same_v<T, float>) return !(value == UNSET);
  return true;
}

// Writes 0, negative numbers and even an empty text, as long as the value isn't UNSET. Use putAny
// where an empty text should be left to the parent.
template <class T>
void put(XmlElement* to, const char* name, const T& value) {
  if (isGiven(value)) to->AddElement(name, textOf(value));
}
void putAny(XmlElement* to, const char* name, const Str& text) {
  if (!text.empty()) put(to, name, text);
}
// For numbers where 0 says nothing: 0 and below are left out.
template <class T>
void putAbove0(XmlElement* to, const char* name, T number) {
  if (number > 0) put(to, name, number);
}
// For numbers where 0 is a value of its own: a Rate of 0 is written, one of -1 is not.
template <class T>
void putFrom0(XmlElement* to, const char* name, T number) {
  if (number >= 0) put(to, name, number);
}
template <class T>
void attribute(XmlElement* of, const char* name, const T& value) {
  if (isGiven(value)) of->SetAttribute(name, textOf(value));
}

// --- Items ---

void putPrices(XmlElement* to, TradeItemPrices& prices) {
  constexpr int WordsOfTraders = 6;
  auto element = to->AddElement("Prices");
  put(element, "TalkType", WordsOfTraders);
  putAbove0(element, "BaseCount", prices.BaseCount);
  putAbove0(element, "Fixed", prices.Fixed);
  for (auto& entry : prices.Prices) {
    auto li = element->AddElement("li");
    attribute(li, "PriceTag", entry->PriceTag);
    for (auto [name, price] : {std::pair{"BuyPrice", entry->BuyPrice}, {"SalePrice", entry->SalePrice}}) {
      // An entry may have just one of the two prices. The other gets no element, while the entry
      // keeps its tag.
      if (!price) continue;
      auto written = li->AddElement(name);
      attribute(written, "Value", price->Value);
      attribute(written, "FriendPoint", price->FriendPoint);
    }
  }
}

// ofMaterial is false for items of type Dan and Cost. Their StuffCategories are left out even if
// the data has some, but the costs are still written.
void putMaking(XmlElement* to, ThingBeMadeData& making, bool ofMaterial) {
  auto element = to->AddElement("BeMade");
  putFrom0(element, "CostStuffCount", making.CostStuffCount);
  if (making.CostItems) {
    auto costs = element->AddElement("CostItems");
    for (auto& cost : making.CostItems) {
      auto written = costs->AddElement("Item");
      attribute(written, "name", cost->name);
      attribute(written, "count", cost->count);
    }
  }
  if (!ofMaterial || !making.StuffCategories) return;
  auto categories = element->AddElement("StuffCategories");
  for (auto& stuff : making.StuffCategories) attribute(categories->AddElement("Stuff"), "name", stuff->name);
}

void putFood(XmlElement* to, FoodData& food) {
  auto element = to->AddElement("Food");
  // Takes the value from the getter and not from a field, unlike the lines below.
  putFrom0(element, "Nutrition", food.get_RealNutrition());
  putFrom0(element, "Water", food.Water);
  putFrom0(element, "PracticeNutrition", food.PracticeNutrition);
  putAny(element, "Modifier", food.Modifier);
}

void putElixir(XmlElement* to, ElixirData& elixir) {
  auto element = to->AddElement("Elixir");
  putFrom0(element, "ZhuJi", elixir.ZhuJi);
  // Exactly 1 is left out, while 0 or 2 is written. A negative value is dropped by putFrom0.
  if (elixir.Fesistance != 1) putFrom0(element, "Fesistance", elixir.Fesistance);
  putFrom0(element, "Ling", elixir.Ling);
  putAny(element, "Modifier", elixir.Modifier);
  putFrom0(element, "DiscipleOnly", elixir.DiscipleOnly);
}

// The lable decides which fields count: clothes and trousers have model, temperatures and sex,
// weapons have their fighting values, and everything else gets just the modifier. Values that the
// editor left over from another kind are thus not saved.
void putEquipment(XmlElement* to, EquipData& equip, g_emItemLable lable) {
  auto element = to->AddElement("Equip");
  if (lable == g_emItemLable::Clothes || lable == g_emItemLable::Trousers) {
    put(element, "ModelID", equip.ModelID);
    // put and not putFrom0, so that a negative temperature gets through.
    put(element, "TemperatureMaxAdd", equip.TemperatureMaxAdd);
    put(element, "TemperatureMinAdd", equip.TemperatureMinAdd);
    put(element, "NeedSex", equip.NeedSex);
  }
  if (lable == g_emItemLable::Weapon) {
    put(element, "Damage", equip.Damage);
    put(element, "AttackSpeed", equip.AttackSpeed);
    put(element, "AttackRange", equip.AttackRange);
    put(element, "ModPath", equip.ModPath);
    if (equip.WeaponKind != g_emWeaponKind::None) put(element, "WeaponKind", equip.WeaponKind);
  }
  putAny(element, "Modifier", equip.Modifier);
}

// Sections go by the type and not only by the data that is there: an elixir that still has Equip
// data is written without it, and a weapon without its Food.
void putItem(XmlElement* to, ItemData& item, CustItemType type) {
  bool takenIn = type == CustItemType::Dan || type == CustItemType::Cost;
  auto element = to->AddElement("Item");
  if (item.Lable != g_emItemLable::None) attribute(element, "Lable", item.Lable);
  if (item.Kind != g_emItemKind::None) attribute(element, "Kind", item.Kind);
  if (item.BeMade) putMaking(element, *item.BeMade, !takenIn);
  if (item.Prices && type == CustItemType::Dan) putPrices(element, *item.Prices);
  if (item.Food && takenIn) putFood(element, *item.Food);
  if (item.Elixir && takenIn) putElixir(element, *item.Elixir);
  if (item.Equip && !takenIn) putEquipment(element, *item.Equip, item.Lable);
}

// How players get an item.
void putWays(XmlElement* to, ProduceModeData& ways) {
  auto element = to->AddElement("ProduceMode");
  putAbove0(element, "InitialUnlock", ways.InitialUnlock);
  putAbove0(element, "WorldDrop", ways.WorldDrop);
  putAbove0(element, "Businessman", ways.Businessman);
  putAbove0(element, "DropCount", ways.DropCount);
  putAbove0(element, "DropRate", ways.DropRate);
  putAbove0(element, "Learn", ways.Learn);
  // The manuals that teach the item matter only if it has to be learned. With Learn at 0 the list
  // is dropped, even if it has names.
  if (ways.Learn > 0 && !ways.Esotericas.empty()) {
    auto arts = element->AddElement("Esotericas");
    for (auto& name : ways.Esotericas) put(arts, "li", name);
  }
  // The formula is named only for items that are unlocked from the start or can be learned. With
  // both at 0 the file has no DanFormula, and fillFormula finds nothing to look up when the item
  // is read back.
  if (ways.InitialUnlock > 0 || ways.Learn > 0) put(element, "DanFormula", ways.DanFormula);
  // Leaves the function, so anything new that doesn't concern buildings belongs above this line.
  if (ways.ProduceBuildings.empty()) return;
  auto buildings = element->AddElement("ProduceBuildings");
  for (auto& entry : ways.ProduceBuildings) {
    auto li = buildings->AddElement("li");
    put(li, "Building", entry->Building);
    put(li, "Count", entry->Count);
  }
}

// --- What modifiers and thoughts change ---

void putSkills(XmlElement* to, const List<Ref<ModifierSkillData>>& skills) {
  // Without a list there is no element at all, so the file doesn't set Skills.
  if (!skills) return;
  auto element = to->AddElement("Skills");
  for (auto& skill : skills) {
    auto li = element->AddElement("li");
    attribute(li, "Name", skill->Name);
    attribute(li, "Level", skill->Level);
    attribute(li, "LevelOver", skill->LevelOver);
    attribute(li, "Type", skill->Type);
  }
}

// Numbers that are unset get no attribute: a property with only AddP set is written with its name,
// AddP and type. A 0 is written, as it isn't UNSET.
void putProperties(XmlElement* to, const List<Ref<ModifierPropertyData>>& properties) {
  if (!properties) return;
  auto element = to->AddElement("Properties");
  for (auto& property : properties) {
    auto li = element->AddElement("li");
    attribute(li, "Name", property->Name);
    attribute(li, "AddP", property->AddP);
    attribute(li, "AddV", property->AddV);
    attribute(li, "BAddP", property->BAddP);
    attribute(li, "BAddV", property->BAddV);
    attribute(li, "Type", property->Type);
  }
}

// A file with one definition, which `fill` writes.
template <class Fill>
Str write(const Str& filename, const char* root, const char* entry, const Str& name, Fill fill) {
  // The tree is complete before the file is touched. If `fill` throws, nothing is written, and an
  // existing file stays as it was.
  try {
    auto document = make<XmlElement>();
    document->Name = root;
    auto element = document->AddElement("List")->AddElement(entry);
    // Null when the caller sets the name itself, as for things, which put their Type in front of
    // it.
    if (!name.isNull()) attribute(element, "Name", name);
    fill(element);
    writeFile(filename.str(), toXmlFile(document));
  } catch (const std::exception& e) {
    KLog::Err("{0}\n{1}", e.what(), filename);
    // This text travels back through writeInto and Save2Xml to store, which then leaves the items
    // in memory alone.
    return formatText("{0}\n{1}", TFMgr::Get("创建文件失败"), e.what());
  }
  KLog::Dbg("{0}", TFMgr::Get("创建XML文件成功!"));
  return nullptr;
}

}  // namespace

Str XmlHelper::CreateXmlFile(const Str& filename, ThingDef* def, CustItemType type) {
  return write(filename, "ThingDefs", "ThingDef", nullptr, [&](XmlElement* to) {
    // Only weapons have a kind that counts for the parent. Any other type asks with None, even if
    // its Equip data names a kind.
    auto weapon = def->Item && def->Item->Equip && type == CustItemType::Weapon ? def->Item->Equip->WeaponKind
                                                                                : g_emWeaponKind::None;
    attribute(to, "Type", def->Type);
    attribute(to, "Name", def->Name);
    // Worked out from type, lable and weapon kind. The Parent in def isn't looked at, so the
    // caller doesn't need to set it first.
    attribute(to, "Parent",
              GameDefine::GetCustItemParent(type, def->Item ? def->Item->Lable : g_emItemLable::None, weapon));
    if (def->ElementKind != g_emElementKind::None) {
      // The element is written in two places, as ElementKind and as Kind below Element. If def has
      // no Element data, both get the same value.
      put(to, "ElementKind", def->ElementKind);
      put(to->AddElement("Element"), "Kind", def->Element ? def->Element->Kind : def->ElementKind);
    }
    putAny(to, "ThingName", def->_ThingName);
    putFrom0(to, "Rate", def->Rate);
    putAny(to, "Desc", def->get_Desc());
    putAny(to, "TexPath", def->TexPath);
    putAny(to, "Color", def->ColorTxt);
    putAbove0(to, "OtherWorld", def->OtherWorld);
    // Written only when it is set; takeThings passes over an item with 1 or more here.
    putAbove0(to, "DownMod", def->DownMod);
    if (def->Item) putItem(to, *def->Item, type);
    // The Light element is written as soon as there is Light data, even if it has no color.
    if (def->Light) putAny(to->AddElement("Light"), "Color", def->Light->Color);
    if (def->ProduceMode) putWays(to, *def->ProduceMode);
  });
}

// Manuals name no parent. write sets the Name.
Str XmlHelper::CreateXmlFile(const Str& filename, EsotericaDef* def) {
  return write(filename, "Esotericas", "Esoterica", def->Name, [&](XmlElement* to) {
    putAny(to, "DisplayName", def->DisplayName);
    putAny(to, "EffectDesc", def->EffectDesc);
    putFrom0(to, "Difficulty", def->Difficulty);
    putFrom0(to, "StarLevel", def->StarLevel);
    putAbove0(to, "OtherWorld", def->OtherWorld);
    putAbove0(to, "DownMod", def->DownMod);
    // These three go through put, so enum values that count as 0 are written as well.
    put(to, "GLevel", def->GLevel);
    put(to, "Element", def->Element);
    put(to, "Type", def->Type);
    putAny(to, "Modifier", def->Modifier);
    if (!def->Dans.empty()) {
      auto formulas = to->AddElement("Dans");
      for (auto& name : def->Dans) put(formulas, "li", name);
    }
    if (def->ProduceMode) putWays(to, *def->ProduceMode);
  });
}

Str XmlHelper::CreateXmlFile(const Str& filename, OrNull<ModifierDef> def) {
  // Nothing to write counts as success: the answer is null and no file is made.
  if (!def) return nullptr;
  return write(filename, "ModifierDefs", "Modifier", def->Name, [&](XmlElement* to) {
    putAny(to, "DisplayName", def->DisplayName);
    putAny(to, "Desc", def->Desc);
    putFrom0(to, "MaxStack", def->MaxStack);
    // put and not putFrom0, so a negative duration is kept; only UNSET is left out.
    put(to, "Duration", def->Duration);
    putAny(to, "BaseFive", def->BaseFive);
    putAbove0(to, "OtherWorld", def->OtherWorld);
    putAbove0(to, "DownMod", def->DownMod);
    putAbove0(to, "Sync", def->Sync);
    // Display and FromModifier aren't among the fields of GetModifierCopy. An effect keeps them
    // only if it was copied by wholeCopy.
    putAbove0(to, "Display", def->Display);
    putAny(to, "FromModifier", def->FromModifier);
    putSkills(to, def->Skills);
    putProperties(to, def->Properties);
    // Always written, because AddCustModifier sorts the effects by it.
    put(to, "CustItemType", def->CustItemType);
  });
}

Str XmlHelper::CreateXmlFile(const Str& filename, OrNull<DanFormulaDef> def) {
  if (!def) return nullptr;
  return write(filename, "DanFormulas", "Dan", def->Name, [&](XmlElement* to) {
    put(to, "SuccessRate", def->SuccessRate);
    // Ties the formula to its item. When this name is another item's, fillFormula makes a copy
    // under a new name, and ownFormulaOf doesn't count the formula as the item's own.
    putAny(to, "ItemName", def->ItemName);
    putAbove0(to, "Level", def->Level);
    putAbove0(to, "Count", def->Count);
    putFrom0(to, "Normal", def->Normal);  // when it is left out, everybody knows the formula
  });
}

Str XmlHelper::CreateXmlFile(const Str& filename, OrNull<HEFragmentDef> def) {
  if (!def) return nullptr;
  return write(filename, "Defs", "Def", def->Name, [&](XmlElement* to) {
    // Thoughts may name a parent of their own, unlike things, whose parent follows from their
    // type.
    if (!def->Parent.empty()) attribute(to, "Parent", def->Parent);
    putFrom0(to, "NotRandom", def->NotRandom);
    putAny(to, "DisplayName", def->DisplayName);
    putAny(to, "BaseFive", def->BaseFive);
    putAny(to, "Tag", def->Tag);
    putAbove0(to, "OtherWorld", def->OtherWorld);
    putAbove0(to, "DownMod", def->DownMod);
    putAbove0(to, "Level", def->Level);
    // Caught by write: the player gets the message, and no file is made or changed.
    if (def->Type.empty()) throw std::runtime_error("the thought has no type");
    put(to, "Type", def->Type);
    putSkills(to, def->Skills);
    // Leaves the lambda, so new fields must be written above this line.
    if (!def->Properties) return;
    auto properties = to->AddElement("Properties");
    for (auto& property : def->Properties) {
      auto li = properties->AddElement("li");
      // Here the values are elements of their own, whereas putProperties writes those of modifiers
      // as attributes. The two forms can't share a function.
      put(li, "PName", property->PName);
      put(li, "Addv", property->Addv);
      put(li, "Addp", property->Addp);
    }
  });
}

// Throws where CreateXmlFile would return a text, so the caller has to catch. It returns what was
// written, with the note included.
Str XmlHelper::saveText(const Str& filename, const Str& path, const Str& xml, const Str& tips) {
  // XML allows no double hyphen within a comment. A tip such as "fire--water" is therefore saved
  // with a dash in its place.
  const std::string note = replaceAll(tips.str(), "--", "—");  // which would end it
  Str text = formatText("<!-- {1} -->\n{0}", xml, note);
  if (std::string error = FileTools::Write(text, path.str(), filename.str()); !error.empty())
    throw std::runtime_error(error);
  return text;
}

}  // namespace Tolvaran

#include "things/made_items/xml_helper.inc"
