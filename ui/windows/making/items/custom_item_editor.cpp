/*
 * Keeps the list of made items and carries out what its buttons ask: opening, adding, ticking and
 * deleting. An item that was changed or newly made lives in modifydatadic under its name, over the
 * stored one of the same name, and asEdited() answers with whichever counts. Actions change the
 * keys, the ticks or the edited items and then call Uplist(), which sorts the keys, settles which
 * item is shown, draws the list and fills the page. Deleting goes through the store first and
 * touches the editor's own records only for items that the store let go.
 */
#include "ui/windows/making/items/custom_item_editor.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/random/guid.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/item_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/enums/weapon_kind.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "practice/esoterica_def.h"
#include "things/enums/item_lable.h"
#include "things/made_items/custom_item_mgr.h"
#include "ui/bindings/UI_CusList.h"
#include "ui/bindings/UI_CustomEditorFunction.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/making/items/editor_captions.h"
#include "ui/windows/making/items/weapon_models.h"
#include "ui/windows/making/items/wnd_custom_select_type.h"
#include "ui/windows/making/made_list.h"
#include "ui/windows/making/wnd_custom_editor_mgr.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

static void pauseGame() {
  if (MainManager::Instance->get_Runing()) MainManager::Instance->Pause(false);
}

// The instance is kept only once Init() has come through. If Init() throws because there is no
// interface, the next call tries again instead of answering with a half bound page.
CustomItemEditor* CustomItemEditor::get_Instance() {
  if (!instance) {
    auto editor = make<CustomItemEditor>();
    editor->Init();
    instance = editor;
  }
  return instance;
}

void CustomItemEditor::Init() {
  auto hub = Wnd_CustomEditorMgr::get_Instance();
  if (!hub) throw std::runtime_error("there is no interface");
  // The page is a part of the hub's interface, which exists only after the hub was shown once, so
  // this has to come before itemEditor() is asked for.
  if (!hub->UIInfo) hub->Show();
  _uiinfo = hub->UIInfo->itemEditor();
  auto& page = *_uiinfo;
  page.m_typelist->set_informationOnly(true);
  page.m_back->onClick().set(this, &CustomItemEditor::Close);
  page.m_dele->onClick().set(this, &CustomItemEditor::Dele);
  page.m_save->onClick().set(this, &CustomItemEditor::Modify);
  page.m_bluelist->m_dele->onClick().set(this, &CustomItemEditor::SelectDele);
  page.m_bluelist->m_save->onClick().set(this, &CustomItemEditor::SelectModify);
  page.m_bluelist->m_upload->onClick().set(this, &CustomItemEditor::UploadData);
  bindTexts();
  bindNumbers();
  bindChoices();
  bindTicks();
  bindButtons();
}

// Starts from what is stored: unsaved changes and ticks of an earlier visit are dropped before the
// keys are read. The shown key may be out of date by then, which Uplist() puts right.
void CustomItemEditor::Open() {
  showCaptions(*_uiinfo);
  showCaptions(*_uiinfo->m_productwin);
  Wnd_CustomEditorMgr::get_Instance()->showPage(Wnd_CustomEditorMgr::Items);
  modifydatadic.Clear();
  selectlist.Clear();
  if (auto screen = Wnd_GameMain::get_Ready(); screen && screen->get_isShowing()) {
    pauseGame();
    Wnd_GameMain::HideWnd();
    UILogicMgr::Instance->ToDefaultMode();
  }
  alldatakeys = CustomItemMgr::s_customItemDatas.Keys();
  Uplist();
}

void CustomItemEditor::Close() {
  auto leave = [self = Ref(this)] {
    // The edited items are set aside and the dictionary is emptied before dropCopy() runs, because
    // dropCopy() keeps every effect that an item in modifydatadic still names. In the other order
    // the copies made for unsaved items would stay behind.
    const auto dropped = self->modifydatadic.copy();
    self->modifydatadic.Clear();
    for (auto& [key, edited] : dropped) self->dropCopy(edited->get_Modifier());
    self->selectlist.Clear();
    self->curdatakey = nullptr;
    if (GameWatch::Instance()->Mode == g_emGameMode::Create) pauseGame();
    Wnd_CustomEditorMgr::get_Instance()->showPage(Wnd_CustomEditorMgr::Menu);
  };
  // The question is asked only if something would be lost. Ticks alone don't count as a change.
  modifydatadic.empty() ? leave() : Prompt::confirm(ownText("现在退出未保存的数据将丢失"), leave);
}

// --- The list ---

CustomItemData* CustomItemEditor::asEdited(const Str& key) const {
  // The edited item hides the stored one. Null if the key is in neither, as with an empty key when
  // the list is empty.
  return modifydatadic.get(key, CustomItemMgr::s_customItemDatas.get(key));
}

// The oldest first, then those that were never saved.
void CustomItemEditor::ResSort() {
  auto age = [](const Str& key) { return CustomItemMgr::get_Instance()->writtenAt(key); };
  std::vector<std::pair<int64_t, Str>> keys;
  for (auto& key : alldatakeys) keys.emplace_back(age(key), key);
  // Only the times are compared, and the sort is stable, so items written at the same time keep
  // their places and don't jump about each time the list is drawn.
  std::ranges::stable_sort(keys, {}, [](auto& entry) { return entry.first; });
  alldatakeys = List<Str>::make();
  for (auto& [written, key] : keys)
    if (asEdited(key)) alldatakeys.Add(key);
}

// Every change of the list or of an item ends here. The order matters: sorting also drops keys
// without an item, so that the shown key can be checked against what is left and asEdited() can't
// be null in the loop below.
void CustomItemEditor::Uplist() {
  ResSort();
  if (!alldatakeys.Contains(curdatakey)) curdatakey = alldatakeys.empty() ? Str() : alldatakeys[0];
  std::vector<MadeList::Entry> entries;
  // One entry for each key and in the same order, since the callbacks below get only a position
  // and look it up in alldatakeys. An asterisk marks items with unsaved changes.
  for (auto& key : alldatakeys)
    entries.push_back({Str(modifydatadic.ContainsKey(key) ? "*" : "") + asEdited(key)->GetItemDisplayName(), false,
                       key == curdatakey, selectlist.Contains(key)});
  MadeList list;
  list.open = [this](int i) { OpenItemData(alldatakeys[i]); };
  list.tick = [this](int i) {
    // Remove() answers whether the key was there, so one click ticks and the next one clears the
    // tick.
    if (!selectlist.Remove(alldatakeys[i])) selectlist.Add(alldatakeys[i]);
  };
  list.add = [this] { AddData(); };
  list.show(*_uiinfo->m_bluelist->m_list, entries);
  showItem();
}

void CustomItemEditor::OpenItemData(const Str& key) {
  curdatakey = key;
  Uplist();
}

// --- New ones ---

void CustomItemEditor::AddData() {
  // The new item goes into modifydatadic alone, so leaving without saving discards it. It has to
  // be there before Uplist() runs, or sorting would drop its key as one without an item. A
  // negative kind leaves everything as it was.
  Wnd_CustomSelectType::ShowSelect([self = Ref(this)](int kind) {
    if (kind < 0) return;
    auto made = newItem(CustItemType(kind));
    self->modifydatadic[made->Name] = made;
    self->alldatakeys.Add(made->Name);
    self->curdatakey = made->Name;
    self->Uplist();
  });
}

// Gives the item either an EDef, for a manual, or a TDef, for everything else. The editor tells
// the two apart by which one is there. The definition gets the same new name as the item, and that
// name is also its key in the list.
Ref<CustomItemData> CustomItemEditor::newItem(CustItemType kind) {
  auto made = make<CustomItemData>();
  made->Type = kind;
  made->Name = newGuid();
  if (kind == CustItemType::Esoterica) {
    auto art = made->EDef = new EsotericaDef;
    art->Name = made->Name;
    art->DisplayName = withoutScripts(TFMgr::Get("新秘籍"));
    art->Difficulty = art->StarLevel = 0;
    art->GLevel = g_emGongStageLevel::Qi;
    art->OtherWorld = 1;
    return made;
  }
  auto thing = made->TDef = new ThingDef;
  thing->Name = made->Name;
  thing->Type = g_emThingType::Item;
  thing->Rate = thing->OtherWorld = 1;
  thing->TexPath = "res/Sprs/object/object_canhai01";
  auto item = thing->Item = new ItemData;
  item->Elixir = newElixir();
  if (made->isEquipment()) item->Equip = newEquipment();
  auto name = [&](const char* text, g_emItemKind itemKind, g_emItemLable lable) {
    thing->_ThingName = withoutScripts(TFMgr::Get(text));
    item->Kind = itemKind;
    item->Lable = lable;
  };
  switch (kind) {
    case CustItemType::Dan: name("新丹药", g_emItemKind::Consumable, g_emItemLable::Dan); break;
    case CustItemType::Cost: name("新消耗品", g_emItemKind::Consumable, g_emItemLable::None); break;
    case CustItemType::Armor:
      name("新衣裤", g_emItemKind::Equipment, g_emItemLable::Clothes);
      item->Equip->ModelID = 1;
      break;
    case CustItemType::Weapon:
      name("新武器", g_emItemKind::Equipment, g_emItemLable::Weapon);
      item->Equip->WeaponKind = g_emWeaponKind::Sword;
      // The model is set together with the weapon kind, as it is when the player chooses another
      // kind, so that the two belong together from the start.
      item->Equip->ModPath = WeaponModels::first(g_emWeaponKind::Sword);
      break;
    default: name("新其他装备", g_emItemKind::Equipment, g_emItemLable::None);
  }
  return made;
}

// --- Deleting ---

void CustomItemEditor::Dele() {
  CustomItemData* shown = asEdited(curdatakey);
  if (!shown) return;
  // The key is captured along with the question, so the item named in it is the one that goes,
  // whatever is shown when the answer comes.
  Prompt::confirm(ownText("确定删除 {0} 吗？", {shown->GetItemDisplayName()}),
                  [self = Ref(this), key = curdatakey] { self->remove({key}); });
}

void CustomItemEditor::SelectDele() {
  // With nothing ticked, the button stands for the shown item.
  if (selectlist.empty()) return Dele();
  Str names = "";
  for (auto& key : selectlist)
    if (auto item = asEdited(key)) names += Str(names.empty() ? "" : ", ") + item->GetItemDisplayName();
  // The copy is needed because remove() takes keys out of selectlist while it walks over the list
  // it was given.
  Prompt::confirm(ownText("确定删除以下物品吗？\n\n{0}", {names}),
                  [self = Ref(this)] { self->remove(self->selectlist.copy()); });
}

void CustomItemEditor::remove(const List<Str>& keys) {
  auto& store = *CustomItemMgr::get_Instance();
  List<Str> errors;
  for (auto& key : keys) {
    // Both are held here because they are about to leave the store and the dictionary, while their
    // effects are still needed below. The stored and the edited item can name different effects.
    const Ref<CustomItemData> stored = store.stored(key), edited = modifydatadic.get(key);
    // If the store refuses, the item keeps its changes, its tick and its place in the list, and
    // the others are still dealt with.
    if (Str error = store.RemoveItemData(key); !error.isNull()) {
      errors.Add(error);
      continue;
    }
    modifydatadic.Remove(key);
    for (auto& item : {stored, edited})
      if (item) dropCopy(item->get_Modifier());
    if (Str error = dropFromOthers(key); !error.isNull()) errors.Add(error);
    alldatakeys.Remove(key);
    selectlist.Remove(key);
  }
  // Called once after the whole batch, not for each item. Errors from all steps are gathered and
  // told together.
  if (Str error = store.CreatEnd(); !error.isNull()) errors.Add(error);
  tell(errors);
  Uplist();
}

}  // namespace Tolvaran

#include "ui/windows/making/items/custom_item_editor.inc"
