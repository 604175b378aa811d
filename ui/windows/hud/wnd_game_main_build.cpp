// The build menu: kinds of buildings, their labels, the buildings, and what each can be made of. The game stands still
// while it is open.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/building_data.h"
#include "defs/game_define.h"
#include "defs/item_data.h"
#include "defs/making_data.h"
#include "defs/thing_def.h"
#include "game/game_main.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "ui/bindings/UI_Bnt_Stuff.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_GameMainList.h"
#include "ui/bindings/UI_WndBnt_Menu.h"
#include "ui/bindings/UI_bnt_building.h"
#include "ui/bindings/UI_bnt_building_new.h"
#include "ui/bindings/UI_wenhao2.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// Shown for entries without a label. The key in the lists stays the empty string; only the text on
// the tab is replaced.
const char* const OtherLabel = "其他";

ThingDef* buildingOf(UIMainMenuListDef_Data* entry) {
  return ThingMgr::Instance->GetDef(g_emThingType::Building, entry->get_ObjName());
}

// The level of unlocking and the kind of game are tested for every entry. Orders, and everything
// under QuickBuild, then pass; a building must also have a definition and either unlock by itself
// or be on the school's list.
bool canBuild(UIMainMenuListDef_Data* entry) {
  if (!Wnd_GameMain::Unlocked(entry) ||
      !Wnd_GameMain::FitsGame(entry, World::Instance->GameMode == g_emGameMode::Build))
    return false;
  if (entry->CMDType != "Build" || GameMain::Instance->QuickBuild) return true;
  auto def = buildingOf(entry);
  return def && (def->Building->AutoUnLock > 0 || SchoolMgr::Instance->IsBuildingInUnLockList(def->Name));
}

// Filtered afresh on each call, so types, labels and entries agree with one another and a new
// unlock shows at the next refresh.
UILogicMgr::Entries offeredOf(const Str& type) {
  auto offered = UILogicMgr::Entries::make();
  for (auto& entry : UILogicMgr::Instance->MainMenuListDatas.get("Builds").get(type))
    if (canBuild(entry)) offered.Add(entry);
  return offered;
}

List<Ref<ThingDef>> materialsOf(ThingDef* def) {
  // QuickBuild offers every material the building accepts; otherwise the choice is what the
  // warehouse finds for it.
  auto found = GameMain::Instance->QuickBuild ? ThingMgr::Instance->GetBuildingAllStuff(def->Name)
                                              : World::Instance->Warehouse->FindMadeItemDefByThingDef(def);
  // Sorts by element first, then by rate, as long as rates stay below 10: element 1 with rate 9
  // gives 19 and comes before element 2 with rate 3, which gives 23.
  auto order = [](ThingDef* material) { return material->Rate + 10 * int(material->ElementKind); };
  auto sorted = List<Ref<ThingDef>>::make();
  for (auto& material : found) sorted.Add(material);
  sorted.Sort([&](auto& a, auto& b) { return order(a) < order(b); });
  return sorted;
}

// A building that isn't made, or names no categories of material, lacks nothing, even though its
// list of materials may be empty.
bool lacksMaterial(ThingDef* def) {
  auto made = def->Building->BeMade;
  return made && !made->StuffCategories.empty() && materialsOf(def).empty();
}

// The building must have a BeMade. Its plain count is the base, which a material with its own
// BeMaterial may turn into another number.
int amountOf(ThingDef* material, ThingDef* building) {
  int plain = building->Building->BeMade->get_RealCostStuffCount();
  auto use = material->Item ? material->Item->BeMaterial : nullptr;
  return use ? use->GetCostCount(plain) : plain;
}

Str tipOf(ThingDef* def) {
  Str tip = def->get_Desc(), terrain = GameDefine::GetBuildingTerrainTip(def->Building);
  if (!terrain.empty()) tip += "\n" + terrain;
  if (def->Building->BeMade) tip += "\n" + GameDefine::GetBeMadeTip(def->Building->BeMade);
  return tip;
}

}  // namespace

void Wnd_GameMain::initBuild() {
  auto& menu = *UIInfo->m_MainList;
  menu.m_n18->set_visible(false);  // blueprints are still to come
  // The renderers store the untranslated type or label as the item's name, and the click reads it
  // back from there; the visible text is a translation and would not do as a key.
  menu.m_ListType->onClickItem().add(
      [this](UI::Event* event) { UpdateList(as<Element>(event->data.toObject())->get_name()); });
  menu.m_ListLable->onClickItem().add(
      [this](UI::Event* event) { UpdateMainListLable(as<Element>(event->data.toObject())->get_name()); });
  menu.m_List->itemRenderer = [this](int i, Element* item) { showEntry(showdatas[i], as<UI_bnt_building>(item)); };
}

void Wnd_GameMain::OpenBuild() {
  auto& menu = *UIInfo->m_MainList;
  UILogicMgr::Instance->BasicMode->ClearSelect();
  auto types = List<Str>::make();
  // Types with nothing to offer get no tab. UpdateList relies on this when it takes the first
  // label of a type.
  for (auto& type : UILogicMgr::Instance->m_Types.get("Builds"))
    if (!offeredOf(type).empty()) types.Add(type);
  if (types.empty()) return;
  // Pauses only when the menu wasn't open yet, so opening it twice still matches the single Play
  // in CloseBuild.
  if (!std::exchange(builduistop, true)) MainManager::Instance->Pause(true);
  menu.set_visible(true);
  menu.m_Mode->set_selectedIndex(1);
  menu.m_ListType->itemRenderer = [types](int i, Element* item) {
    item->set_name(types[i]);
    item->set_text(TFMgr::Get(types[i]));
  };
  menu.m_ListType->set_numItems(types.Count());
  // IndexOf gives -1 for a type that is not offered or was cleared, and max turns that into the
  // first tab. The click then fills labels and entries through the handlers of initBuild.
  menu.m_ListType->clickItem(std::max(0, types.IndexOf(listType)));
}

void Wnd_GameMain::CloseBuild() {
  // Closing a closed menu must do nothing, or it would set the game running and drop the current
  // mode.
  if (!std::exchange(builduistop, false)) return;
  auto& menu = *UIInfo->m_MainList;
  menu.m_Mode->set_selectedIndex(0);
  menu.set_visible(false);
  listType = {};
  chosen_ = nullptr;
  MainManager::Instance->Play(0, true);
  UILogicMgr::Instance->ToDefaultMode();
}

void Wnd_GameMain::UpdateList(const Str& type) {
  auto labels = List<Str>::make();
  bool unlabelled = false;
  for (auto& entry : offeredOf(type)) {
    if (entry->Label.empty())
      unlabelled = true;
    else if (!labels.Contains(entry->Label))
      labels.Add(entry->Label);
  }
  // The empty label is added after the loop so that its tab is the last one, wherever its entries
  // stood.
  if (unlabelled) labels.Add({});
  // A new type starts at its first label. The same type keeps the label chosen before, unless no
  // offered entry carries it any more.
  if (std::exchange(listType, type) != type || !labels.Contains(listLabel)) listLabel = labels[0];

  auto& menu = *UIInfo->m_MainList;
  menu.m_Lable->set_selectedIndex(labels.Count() > 1);
  menu.m_ListLable->itemRenderer = [labels](int i, Element* item) {
    item->set_name(labels[i]);
    item->set_text(TFMgr::Get(labels[i].empty() ? Str(OtherLabel) : labels[i]));
  };
  menu.m_ListLable->set_numItems(labels.Count());
  menu.m_ListLable->clickItem(labels.IndexOf(listLabel));
}

void Wnd_GameMain::UpdateMainListLable(const Str& label) {
  listLabel = label;
  // The renderer reads showdatas by index, so it must be filled before set_numItems draws the
  // entries.
  showdatas = UILogicMgr::Entries::make();
  for (auto& entry : offeredOf(listType))
    if (entry->Label == label) showdatas.Add(entry);
  UIInfo->m_MainList->m_Stuff->set_selectedIndex(0);
  UIInfo->m_MainList->m_title->set_text("");
  UIInfo->m_MainList->m_List->set_numItems(showdatas.Count());
}

// Draws both the entries of the list and the preview above the materials. Orders have no
// definition, so name, icon and tip use the entry's own text first, then the building's, then a
// plain fallback.
void Wnd_GameMain::showEntry(UIMainMenuListDef_Data* entry, UI_bnt_building* item) {
  auto& face = *item->m_n103;
  auto def = entry->CMDType == "Build" ? buildingOf(entry) : nullptr;
  bool lacks = def && lacksMaterial(def);
  item->set_name(entry->Name);
  face.set_title(!entry->Display.empty() ? TFMgr::Get(entry->Display) : def ? def->get_ThingName() : entry->Name);
  face.set_icon(!entry->Icon.empty() ? entry->Icon : def ? def->GetTexPath() : Str());
  face.m_Need->set_selectedIndex(lacks);
  face.m_Select->set_selectedIndex(entry == chosen_);
  face.m_Element->set_visible(def && def->ElementKind != g_emElementKind::None);
  if (def) face.m_Element->m_Fouls->set_selectedIndex(int(def->ElementKind));
  item->m_n105->set_tooltip(!entry->Desc.empty() ? TFMgr::Get(entry->Desc) : def ? tipOf(def) : Str());
  // Set, not added: the same item is drawn again for other entries, and the old handler has to go.
  // An entry without material passes null, which clears the choice.
  face.onClick().set([this, entry = Ref(entry), lacks] { chooseEntry(lacks ? nullptr : entry.get()); });
}

void Wnd_GameMain::chooseEntry(UIMainMenuListDef_Data* entry) {
  auto& menu = *UIInfo->m_MainList;
  chosen_ = entry;
  menu.m_Stuff->set_selectedIndex(0);
  menu.m_title->set_text("");
  // Drawn again so that the mark of selection moves to chosen_.
  menu.m_List->set_numItems(showdatas.Count());
  if (!entry) return UILogicMgr::Instance->ToDefaultMode();
  if (entry->CMDType == "Build") return UpdateStuffList();
  // CloseBuild clears chosen_ and returns to the default mode. The entry is therefore held by its
  // own reference, and the order starts only afterwards, or its mode would be lost at once.
  Ref<UIMainMenuListDef_Data> order = entry;
  CloseBuild();
  StartOrder(order);
}

// The material chosen last is kept where the building accepts it.
void Wnd_GameMain::UpdateStuffList() {
  auto& menu = *UIInfo->m_MainList;
  auto def = buildingOf(chosen_);
  auto materials = materialsOf(def);
  Ref<ThingDef> material = materials.Find([this](auto& each) { return each->Name == LastStuff; });
  // Falls back to the first in the sorted list. With no materials at all it stays null, and the
  // title is left empty.
  if (!material && !materials.empty()) material = materials[0];

  auto& preview = *menu.m_n30;
  showEntry(chosen_, &preview);
  preview.m_n103->m_Select->set_selectedIndex(0);
  menu.m_Stuff->set_selectedIndex(1);
  menu.m_StuffList->set_defaultItem(UI_Bnt_Stuff::URL);
  menu.m_StuffList->itemRenderer = [=, this, def = Ref(def)](int i, Element* item) {
    constexpr Color Enough{1, 1, 1, 1}, TooFew{1, 0.35f, 0.3f, 1};
    auto& button = *as<UI_Bnt_Stuff>(item);
    auto& each = materials[i];
    int need = amountOf(each, def), have = World::Instance->Warehouse->GetItemCount(each->Name);
    button.set_name(each->Name);
    button.set_title(each->get_ThingName());
    button.set_tooltip(each->get_ThingName());
    button.set_icon(each->GetTexPath());
    // The need comes first: "5/3" means five needed and three in store, and is drawn in red.
    button.m_count->set_text(formatText("{0}/{1}", need, have));
    button.m_count->set_color(have < need ? TooFew : Enough);
    button.m_Fouls->set_visible(each->ElementKind != g_emElementKind::None);
    button.m_Fouls->m_Fouls->set_selectedIndex(int(each->ElementKind));
    button.m_Select->set_selectedIndex(each == material);
    // A click only remembers the name and runs the whole method again, which moves the mark and
    // enters the Build mode with the new material.
    button.onClick().set([this, name = each->Name] {
      LastStuff = name;
      UpdateStuffList();
    });
  };
  menu.m_StuffList->set_numItems(materials.Count());
  menu.m_title->set_text(material ? material->get_ThingName() : Str());
  UILogicMgr::Instance->ChangeMode(g_emUILogicMode::Build, chosen_, false, {chosen_->get_ObjName(), Value(material)});
}

}  // namespace Tolvaran
