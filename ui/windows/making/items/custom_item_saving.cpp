// Saving, and what elixirs and the manuals that teach them know of each other.
#include "assets/tf_mgr.h"
#include "core/text/string_util.h"
#include "defs/thing_def.h"
#include "practice/esoterica_def.h"
#include "practice/formula_defs.h"
#include "practice/practice_mgr.h"
#include "things/made_items/custom_item_mgr.h"
#include "ui/windows/making/items/custom_item_editor.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

namespace {

CustomItemMgr& store() { return *CustomItemMgr::get_Instance(); }

// The names of `now` that `before` lacks.
List<Str> newIn(const List<Str>& now, const List<Str>& before) {
  List<Str> names;
  for (auto& name : now)
    if (!before.Contains(name)) names.Add(name);
  return names;
}

// Manuals count as teachers only while Learn is 1. Otherwise the answer is null, even if
// Esotericas still holds names, and callers loop over it as over an empty list.
List<Str> teachersOf(const CustomItemData* item) {
  ProduceModeData* ways = item && item->TDef ? item->TDef->ProduceMode.get() : nullptr;
  return ways && ways->Learn == 1 ? ways->Esotericas : nullptr;
}

List<Str> formulasOf(const CustomItemData* item) { return item && item->EDef ? item->EDef->Dans : nullptr; }

// Changes a copy of a stored item and lets it take its place. `change` answers whether there was anything to change.
template <class Change>
Str changeStored(const Str& key, CustItemType type, Change change) {
  // A name that isn't stored, or is stored as another kind, is no error: the link is skipped, and
  // the null answer reads as success to the callers.
  CustomItemData* stored = store().stored(key);
  if (!stored || stored->Type != type) return nullptr;
  auto other = stored->GetCopy();
  return change(*other) ? store().store(*other) : Str();
}

// Answers whether the list changed. If the name is already there, or already absent, as asked, the
// answer is false, and changeStored then doesn't write the item again.
bool put(List<Str>& names, const Str& name, bool there) {
  if (names.Contains(name) == there) return false;
  there ? names.Add(name) : void(names.Remove(name));
  return true;
}

Str teach(const Str& manual, const Str& formula, bool taught) {
  return changeStored(manual, CustItemType::Esoterica,
                      [&](CustomItemData& other) { return put(other.EDef->Dans, formula, taught); });
}

// Manuals name formulas, not items, so the elixir is found through the ItemName of the recipe.
// Taking a manual away leaves Learn at 1, even when it was the last one.
Str learnFrom(const Str& formula, const Str& manual, bool taught) {
  auto recipe = PracticeMgr::Instance->GetDanFormulaDef(formula);
  if (!recipe) return nullptr;
  return changeStored(recipe->ItemName, CustItemType::Dan, [&](CustomItemData& other) {
    auto& ways = other.TDef->ProduceMode;
    if (!ways) {
      // An item without ways has no manual to lose, so no record is made just to take something
      // out of it.
      if (!taught) return false;
      ways = new ProduceModeData;
    }
    // Noted before Learn is set below. An elixir that already lists the manual but had another
    // Learn value has changed too, though put answers false for it, and must be stored.
    bool learnable = ways->Learn == 1;
    if (taught) {
      ways->Learn = 1;
      ways->DanFormula = formula;  // files leave it out while nobody can learn it
    }
    return put(ways->Esotericas, manual, taught) || (taught && !learnable);
  });
}

}  // namespace

void CustomItemEditor::tell(const List<Str>& errors) {
  if (!errors.empty()) Prompt::tell(joinText("\n", errors));
}

// A null answer means that it can be saved. Elixirs and manuals need a way for players to get
// them; all other kinds need a building that makes them, and equipment a main material as well.
// TDef is read unchecked when EDef is null, so a record needs one of the two.
Str CustomItemEditor::whyNotSaved(const CustomItemData& data) const {
  Str name = data.GetItemDisplayName();
  if (name.empty()) return TFMgr::Get("物品缺少名称无法保存");
  ProduceModeData* ways = data.EDef ? data.EDef->ProduceMode.get() : data.TDef->ProduceMode.get();
  bool gained = ways && (ways->InitialUnlock > 0 || ways->WorldDrop > 0);
  // Traders and teaching count for elixirs only. Learn at 1 with an empty list of manuals isn't
  // enough by itself.
  if (data.Type == CustItemType::Dan)
    gained |= ways && (ways->Businessman > 0 || (ways->Learn > 0 && !ways->Esotericas.empty()));
  if (data.Type == CustItemType::Dan || data.Type == CustItemType::Esoterica)
    return gained ? Str() : TFMgr::Get("{0} 缺少产出方式无法保存", {name});
  ThingBeMadeData* making = data.making();
  if (data.isEquipment() && (!making || making->StuffCategories.empty())) return TFMgr::Get("装备缺少主材料无法保存");
  return ways && !ways->ProduceBuildings.empty() ? Str() : TFMgr::Get("{0} 缺少产出建筑无法保存", {name});
}

// If writing fails, the stored item stays as it was, and the changes stay in the editor.
Str CustomItemEditor::save(const Str& key) {
  // Both are held by reference because they are needed after the dictionary has dropped the one
  // and the store has replaced the other: SetDan2Eso compares them at the end.
  Ref<CustomItemData> edited = modifydatadic.get(key), earlier = store().stored(key);
  if (!edited) return nullptr;
  if (Str reason = whyNotSaved(*edited); !reason.isNull()) return reason;
  if (Str error = store().store(*edited); !error.isNull()) return error;
  // From here on the item counts as saved, and callers recognise that by the missing key.
  // SetDan2Eso can still return an error, so an error doesn't prove that the changes are still
  // unsaved.
  modifydatadic.Remove(key);
  if (earlier) dropCopy(earlier->get_Modifier());
  return SetDan2Eso(*edited, earlier);
}

// Elixirs and manuals of which this one now says something else say it too.
Str CustomItemEditor::SetDan2Eso(const CustomItemData& data, const CustomItemData* earlier) const {
  // The first error stops all further linking, but links written before it stay.
  Str error;
  auto link = [&](const List<Str>& names, auto change) {
    for (auto& name : names)
      if (error.isNull()) error = change(name);
  };
  if (data.Type == CustItemType::Dan && data.TDef->ProduceMode) {
    Str formula = data.TDef->ProduceMode->DanFormula;
    // Under a new formula name no manual has been told anything yet, so the earlier list counts as
    // empty and each present teacher is told.
    const bool isKnown = earlier && earlier->TDef->ProduceMode && earlier->TDef->ProduceMode->DanFormula == formula;
    auto now = teachersOf(&data), before = teachersOf(isKnown ? earlier : nullptr);
    // With A and B before, and B and C now, C gets the formula, A loses it and B isn't written.
    link(newIn(now, before), [&](const Str& manual) { return teach(manual, formula, true); });
    link(newIn(before, now), [&](const Str& manual) { return teach(manual, formula, false); });
  }
  if (data.Type == CustItemType::Esoterica) {
    auto now = formulasOf(&data), before = formulasOf(earlier);
    link(newIn(now, before), [&](const Str& formula) { return learnFrom(formula, data.Name, true); });
    link(newIn(before, now), [&](const Str& formula) { return learnFrom(formula, data.Name, false); });
  }
  return error;
}

// Whatever was made of it does without it: the page wouldn't show what is missing.
Str CustomItemEditor::dropFromOthers(const Str& gone) const {
  const auto drop = [&](CustomItemData& other) {
    if (other.EDef) return put(other.EDef->Dans, CustomItemMgr::formulaOf(gone), false);
    auto taught = other.TDef->ProduceMode;
    auto making = other.making();
    // Removed in a statement of its own: inside the condition below, a removed manual would end
    // the evaluation early and leave the costs in place.
    const int costs = making ? making->CostItems.RemoveAll([&](auto& cost) { return cost->name == gone; }) : 0;
    return (taught && put(taught->Esotericas, gone, false)) || costs > 0;
  };
  // Unsaved records are changed in place, so that saving them later doesn't bring the name back.
  for (auto& [key, edited] : modifydatadic) drop(*edited);
  Str error;
  // Walks a copy, since changeStored puts new records in the place of stored ones during the loop.
  for (auto& [key, stored] : CustomItemMgr::s_customItemDatas.copy())
    if (error.isNull()) error = changeStored(key, stored->Type, drop);
  return error;
}

void CustomItemEditor::addLinked(List<Str>& items) {
  const auto add = [&](const Str& name) {
    if (store().CheakExist(name) && !items.Contains(name)) items.Add(name);
  };
  // The list grows while it is walked, so Count is read anew each time and the links of added
  // items are followed too. An elixir and a manual that name each other don't go round forever,
  // because add passes over names already listed.
  for (int i = 0; i < items.Count(); ++i) {
    const CustomItemData* item = store().stored(items[i]);
    for (auto& manual : teachersOf(item)) add(manual);
    for (auto& formula : formulasOf(item))
      if (auto recipe = PracticeMgr::Instance->GetDanFormulaDef(formula)) add(recipe->ItemName);
    if (auto making = item ? item->making() : nullptr)
      for (auto& cost : making->CostItems) add(cost->name);
  }
}

void CustomItemEditor::Modify() {
  if (curdatakey.empty()) return;
  List<Str> errors;
  if (modifydatadic.ContainsKey(curdatakey)) {
    if (Str error = save(curdatakey); !error.isNull()) errors.Add(error);
    // Asks for the key and not for the error: an item whose links failed has been stored all the
    // same, and CreatEnd has to follow.
    if (!modifydatadic.ContainsKey(curdatakey))
      if (Str error = store().CreatEnd(); !error.isNull()) errors.Add(error);
  }
  if (!modifydatadic.ContainsKey(curdatakey)) selectlist.Remove(curdatakey);
  tell(errors);
  Uplist();
}

// Replaces the ticks with all items that have unsaved changes, then saves them as if the player
// had ticked them.
void CustomItemEditor::keepUnsaved() {
  if (!instance) return;
  instance->selectlist = instance->modifydatadic.Keys();
  instance->SelectModify();
}

void CustomItemEditor::SelectModify() {
  if (selectlist.empty()) return;
  List<Str> errors;
  // Walks a copy because saved keys leave selectlist inside the loop. Refused items stay ticked.
  for (auto& key : selectlist.copy()) {
    if (Str error = save(key); !error.isNull()) errors.Add(error);
    if (!modifydatadic.ContainsKey(key)) selectlist.Remove(key);
  }
  // Once for the whole selection, after the last item, where Modify calls it for its single one.
  if (Str error = store().CreatEnd(); !error.isNull()) errors.Add(error);
  tell(errors);
  Uplist();
}

}  // namespace Tolvaran
