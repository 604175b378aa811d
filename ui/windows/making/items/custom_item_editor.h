#pragma once
// The page of the editors' window on which the player makes items. Files: custom_item_editor.cpp (the list),
// custom_item_shown.cpp (what the page shows), custom_item_fields.cpp (what its fields change), custom_item_lists.cpp
// (choices), custom_item_saving.cpp, custom_item_sharing.cpp, custom_item_previews.cpp.
#include "core/tasks/task.h"
#include "things/made_items/custom_item_data.h"
#include "ui/bindings/UI_CustomProduct.h"
#include "ui/bindings/UI_EditorComponent.h"
#include "ui/bindings/UI_ItemEditor.h"
#include "ui/windows/making/items/number_input.h"
#include "ui/windows/npc/figure_picture.h"

namespace Tolvaran {

class ElixirData;
class EquipData;
class FoodData;
class ItemCostData;
class ItemData;
class ModData;
class ModifierDef;
class ProduceModeData;
class ProductData;
class ThingBeMadeData;
class TradeItemPrices;
enum class g_emItemLable;
enum class g_emNpcSex;
enum class g_emWeaponKind;

class CustomItemEditor : public Object {
  GAME_CLASS(CustomItemEditor)
 public:
  static CustomItemEditor* get_Instance();  // shows the editors' window, if that has never been done
  static void Quit() { instance = nullptr; }
  HIDDEN static void keepUnsaved();
  HIDDEN static void addLinked(List<Str>& items);  // no use apart: manuals, what they teach, what things are made of
  HIDDEN static bool giveAlong(const CustomItemData& item, const Str& mod);  // to those who get this folder

  void Open();
  void Uplist();
  void OpenItemData(const Str& key);
  void SetSP(List<Str> names, int kind);  // Wnd_SelectSP::Kind
  void SetModifier(OrNull<ModifierDef> def);
  void DeleModifier();
  void Modify();
  void SelectModify();

 private:
  using Input = UI::InGame::UI_CNameInput;
  struct Choice {
    Str text, value;
  };

  void Init();
  CustomItemData* asEdited(const Str& key) const;

  // The list
  void ResSort();
  void AddData();
  static Ref<CustomItemData> newItem(CustItemType kind);
  static Ref<ElixirData> newElixir();
  static Ref<EquipData> newEquipment();
  void Dele();
  void SelectDele();
  void remove(const List<Str>& keys);
  void Close();
  static void tell(const List<Str>& errors);  // if there are any

  // The page
  void showItem();
  void showThing(ThingDef& def);
  void showArt(EsotericaDef& def);
  void showWays(ProduceModeData* ways);
  void showFormula();
  void showMaking(ThingBeMadeData* making);
  void showTakenIn(ItemData& item);
  void showClothes(ItemData& item);
  void showWeapon(EquipData& equip);
  UI::InGame::UI_CustomProduct* addCount(UI::ListView& list, const Str& name, int count);
  void addName(UI::ListView& list, const Str& name, const Str& tip, const Action<>& remove);

  // Fields. The parts of the item that they change are made when they are first needed; null if it can't have them.
  void bindTexts();
  void bindNumbers();
  void bindChoices();
  void bindTicks();
  void bindButtons();
  ThingDef* thing() const { return curdata ? curdata->TDef.get() : nullptr; }
  EsotericaDef* art() const { return curdata ? curdata->EDef.get() : nullptr; }
  ItemData* item() const;
  ElixirData* elixir() const;
  FoodData* food() const;
  EquipData* equipment() const;
  ThingBeMadeData* making() const;
  ProduceModeData* ways() const;
  DanFormulaDef* formula() const;
  TradeItemPrices* prices() const;
  template <class Part, class Number>
  void number(Input* input, UI::EventType when, NumberRange range, Part* (CustomItemEditor::*part)() const,
              Number Part::*member);
  template <class Change>
  void choice(UI::ComboBox* box, const std::vector<Choice>& choices, Change change);
  template <class Part>
  void tickBox(UI::Button* box, Part* (CustomItemEditor::*part)() const, int Part::*member);
  void changed();

  // Lists of an item
  void choose(int kind);
  List<Str> chosen(int kind) const;
  template <class Entry>
  void askCount(const Ref<Entry>& entry, int Entry::*member);

  // Saving. These answer with null, or with what the player has to be told.
  Str whyNotSaved(const CustomItemData& data) const;
  Str save(const Str& key);
  Str SetDan2Eso(const CustomItemData& data, const CustomItemData* earlier) const;
  Str dropFromOthers(const Str& gone) const;
  Str dropCopy(const Str& modifier) const;

  void UploadData();
  static Task<> DoUploadData(Ref<CustomItemEditor> self, Str name, Str description, Ref<ModData> record,
                             List<Str> pictures);

  // Previews
  void UpNpcView(int model, g_emNpcSex wearer);

  static inline Ref<CustomItemEditor> instance;
  Ref<UI::InGame::UI_ItemEditor> _uiinfo;
  List<Str> selectlist = List<Str>::make();      // the ticked ones
  Dict<Str, Ref<CustomItemData>> modifydatadic;  // changes that aren't saved, also of new items
  List<Str> alldatakeys = List<Str>::make();     // in the order of the list
  Str curdatakey;                                // the one that is shown
  Ref<CustomItemData> curdata;                   // a copy of it, which the fields change
  FigurePicture man_, woman_;
};

}  // namespace Tolvaran
