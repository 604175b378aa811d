// The lists of an item, which are filled by choosing from all that there is.
#include "assets/tf_mgr.h"
#include "defs/thing_def.h"
#include "game/game_ult.h"
#include "practice/esoterica_def.h"
#include "things/enums/item_lable.h"
#include "ui/windows/making/change_row.h"
#include "ui/windows/making/items/custom_item_editor.h"
#include "ui/windows/making/name_lists.h"
#include "ui/windows/making/wnd_select_sp.h"

namespace Tolvaran {

namespace {

using Editor = CustomItemEditor;
using Choices = Wnd_SelectSP;

// Each of these tells by which name an entry is known, so that chosen() and SetSP() compare
// entries in the same way.
constexpr auto costName = [](auto& entry) { return entry->name; };
constexpr auto buildingName = [](auto& entry) { return entry->Building; };
// Labels are stored as enum values but chosen by name. SetSP() turns the name back with
// String2Enum.
constexpr auto labelName = [](auto& entry) { return Str(enumOf<g_emItemLable>()->nameOf(int(entry->name))); };
constexpr auto itself = [](auto& name) { return name; };

}  // namespace

// Expects a kind that fits the item: art() is null for things and making() for manuals. choose()
// checks that first.
List<Str> Editor::chosen(int kind) const {
  switch (kind) {
    case Choices::Materials: return namesOf(making()->CostItems, costName);
    case Choices::Buildings: return namesOf(ways()->ProduceBuildings, buildingName);
    case Choices::MainMaterials: return namesOf(making()->StuffCategories, labelName);
    case Choices::Formulas: return art()->Dans;
    case Choices::Books: return ways()->Esotericas;
    default: return nullptr;
  }
}

void Editor::choose(int kind) {
  // Formulas belong to manuals and all other kinds to things. For a manual with Materials this
  // compares true with false and stops.
  if (!curdata || bool(art()) != (kind == Choices::Formulas)) return;
  List<Str> excluded{curdata->Name};  // an item does not need itself
  Choices::DoShow(
      chosen(kind), kind, [self = Ref(this)](List<Str> names, int of) { self->SetSP(names, of); }, excluded);
}

void Editor::SetSP(List<Str> names, int kind) {
  // Null names leave the item as it is, whereas an empty list is a choice like any other. The fit
  // is checked again, as this can be called without choose().
  if (!names || !curdata || bool(art()) != (kind == Choices::Formulas)) return;
  switch (kind) {
    case Choices::Materials:
      match(making()->CostItems, names, costName, [](const Str& name) {
        auto cost = make<ItemCostData>();
        cost->name = name;
        return cost;
      });
      break;
    case Choices::Buildings:
      match(ways()->ProduceBuildings, names, buildingName, [](const Str& name) {
        auto product = make<ProductData>();
        product->Building = name;
        // One is also the least that askCount() accepts.
        product->Count = 1;
        return product;
      });
      break;
    case Choices::MainMaterials:
      match(making()->StuffCategories, names, labelName, [](const Str& name) {
        auto stuff = make<StuffData>();
        stuff->name = GameUlt::String2Enum<g_emItemLable>(name);
        return stuff;
      });
      break;
    // These lists hold plain names, so a name is its own key and its own new entry.
    case Choices::Formulas: match(art()->Dans, names, itself, itself); break;
    case Choices::Books: match(ways()->Esotericas, names, itself, itself); break;
    default: return;
  }
  changed();
}

template <class Entry>
void Editor::askCount(const Ref<Entry>& entry, int Entry::*member) {
  // The entry is held by the answer, so it outlives a list that is drawn anew while the question
  // is open. The member pointer lets materials and buildings share this.
  ChangeRow::askNumber(float(entry.get()->*member), "[0-9]", [self = Ref(this), entry, member](float typed) {
    entry.get()->*member = int(NumberRange{1, 999}.limited(typed));
    self->changed();
  });
}
// The template's body is known only here, so other sources can use it just for the types named in
// these lines. A further kind of entry needs a line of its own, or linking fails.
template void Editor::askCount(const Ref<ItemCostData>& entry, int ItemCostData::*member);
template void Editor::askCount(const Ref<ProductData>& entry, int ProductData::*member);

}  // namespace Tolvaran
