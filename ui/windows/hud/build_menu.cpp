/*
 * Runs the build menu: type tabs, label tabs, the list of what can be built and a preview of the
 * chosen entry. open picks a type and calls showType, which gathers its labels and calls
 * showLabel, which fills showdatas and bluedatas and redraws the list. A click on an entry goes to
 * choose, which changes the mode of the map and then lets showChoice record the entry and redraw.
 * The renderers compare their entry with chosen_ and chosenBlueprint_, so these have to be set
 * before the list is drawn again.
 */
#include "ui/windows/hud/build_menu.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/building_data.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/enums/dlc.h"
#include "game/enums/game_mode.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "online/comments/comment_mgr.h"
#include "online/player_cosmetics_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_WndBnt_Menu.h"
#include "ui/bindings/UI_bnt_building.h"
#include "ui/bindings/UI_bnt_building_new.h"
#include "ui/bindings/UI_wenhao2.h"
#include "ui/blueprints/wnd_blueprint_window.h"
#include "ui/framework/show_window.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_build.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/making/wnd_custom_editor_mgr.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// Entries that are not buildings need only fit the game mode and be unlocked. A building must also
// have a definition that its DLC doesn't hide.
bool offered(BuildMenu::Entry* entry) {
  if (!Wnd_GameMain::FitsGame(entry, World::Instance->GameMode == g_emGameMode::Build)) return false;
  if (entry->CMDType != "Build") return Wnd_GameMain::Unlocked(entry);
  auto def = ThingMgr::Instance->GetDef(g_emThingType::Building, entry->get_ObjName(), false);
  if (!def || def->get_HideByDLC()) return false;
  // A costume can open a building only while LoadTeachKey is empty.
  bool bySkin = GameWatch::Instance()->LoadTeachKey.empty() &&
                PlayerCosmeticsMgr::Instance()->IsOriginBuildingUnLockByCostume(def->Name);
  bool known = def->Building->AutoUnLock > 0 || SchoolMgr::Instance->IsBuildingInUnLockList(def->Name);
  // QuickBuild and the costume each skip both unlock tests. Without them the building must be
  // known, by itself or through the school, and its menu entry unlocked as well.
  return GameMain::Instance->QuickBuild || bySkin || (known && Wnd_GameMain::Unlocked(entry));
}

UILogicMgr::Entries offeredOf(const Str& type) {
  auto found = UILogicMgr::Entries::make();
  for (auto& entry : UILogicMgr::Instance->MainMenuListDatas.get("Builds").get(type))
    if (offered(entry)) found.Add(entry);
  return found;
}

// The tab keeps the untranslated name as its element name, and nameOfTab reads that back on a
// click. The visible text is translated, so it can't serve as a key. The renderer captures the
// names by value because it can run after this function has returned.
void showTabs(UI::ListView& list, const List<Str>& names, const Str& chosen) {
  list.itemRenderer = [names](int i, Element* tab) {
    tab->set_name(names[i]);
    tab->set_text(names[i].empty() ? TFMgr::Get("其他") : TFMgr::Get(names[i]));
  };
  list.set_numItems(names.Count());
  list.set_selectedIndex(names.IndexOf(chosen));
}

Str nameOfTab(UI::Event* event) { return as<Element>(event->data.toObject())->get_name(); }

}  // namespace

BuildMenu::BuildMenu(UI_GameMainList* panel) : panel_(panel) {
  ConstructCommentUI(panel->m_Btn_Comment, {CommentSecondaryUITypes::Architecture});
  panel->blueprintsButton()->onClick().add([] {
    if (GameWatch::Instance()->Mode == g_emGameMode::Create) return Wnd_CustomEditorMgr::returnFromMap();
    showWindow<Wnd_BlueprintWindow>();
  });
  panel->m_ListType->onClickItem().add([this](UI::Event* event) {
    showType(nameOfTab(event));
    panel_->m_List->get_scrollPane()->scrollTop();
  });
  panel->m_ListLable->onClickItem().add([this](UI::Event* event) {
    showLabel(nameOfTab(event));
    panel_->m_List->get_scrollPane()->scrollTop();
  });
  panel->m_List->set_scrollItemToViewOnClick(false);
  panel->m_List->itemRenderer = [this](int i, Element* item) {
    // Menu entries come first and blueprints after them: with 5 entries and 3 blueprints, index 6
    // is bluedatas[1].
    if (i >= showdatas.Count()) return showBlueprint(bluedatas[i - showdatas.Count()], as<UI_bnt_building>(item));
    MainListRenderer(showdatas[i], as<UI_bnt_building>(item));
  };
}

bool BuildMenu::open() {
  auto types = List<Str>::make();
  for (auto& type : UILogicMgr::Instance->m_Types.get("Builds"))
    if (!offeredOf(type).empty()) types.Add(type);
  if (types.empty()) return false;
  // The type shown last is kept if it still offers something. close() empties listType, so a menu
  // that was closed starts with the first type.
  Str type = types.Contains(listType) ? listType : types[0];
  panel_->set_visible(true);
  panel_->m_Mode->set_selectedIndex(1);
  showTabs(*panel_->m_ListType, types, type);
  showType(type);
  return true;
}

void BuildMenu::close() {
  // The choice goes first, while the lists behind it are still filled, since forgetting it redraws
  // them.
  forgetChoice();
  panel_->m_Mode->set_selectedIndex(0);
  panel_->set_visible(false);
  listType = {};
}

// Collects the labels in the order of the entries, each once, and ends by showing one of them.
// Opening, a click on a type tab and RefreshList all come through here.
void BuildMenu::showType(const Str& type) {
  auto labels = List<Str>::make();
  bool unlabelled = false;
  for (auto& entry : offeredOf(type)) {
    if (entry->Label.empty())
      unlabelled = true;
    else if (!labels.Contains(entry->Label))
      labels.Add(entry->Label);
  }
  // The empty label becomes the tab for entries that have none. It is also added when there are no
  // labels at all, so labels[0] below exists.
  if (unlabelled || labels.empty()) labels.Add({});
  // exchange returns the former type, so the old label survives only if the type stays the same.
  // listType must be set before showsBlueprints, which reads it.
  bool same = std::exchange(listType, type) == type;
  if (showsBlueprints()) addPlayersLabels(labels);
  Str label = same && labels.Contains(listLabel) ? listLabel : labels[0];
  panel_->m_Lable->set_selectedIndex(labels.Count() > 1);
  showTabs(*panel_->m_ListLable, labels, label);
  showLabel(label);
}

// Fills both lists for one label and redraws them. Entries are filtered afresh, so anything
// unlocked since the last call appears.
void BuildMenu::showLabel(const Str& label) {
  listLabel = label;
  showdatas = UILogicMgr::Entries::make();
  for (auto& entry : offeredOf(listType))
    if (entry->Label.sv() == label.sv()) showdatas.Add(entry);
  collectBlueprints();
  panel_->m_List->set_numItems(showdatas.Count() + bluedatas.Count());
  // The pane of the choice goes back to its first page although chosen_ stays set. RefreshList
  // therefore calls showChoice afterwards.
  panel_->m_Stuff->set_selectedIndex(0);
  panel_->m_OnlyPreview->set_selectedIndex(0);
}

// Draws a list item, and also the preview when showChoice calls it. Items are reused, so every
// state is set both ways, including those a blueprint may have left behind.
void BuildMenu::MainListRenderer(Entry* entry, UI_bnt_building* item) {
  constexpr Color WithFengshui{0.56f, 0.85f, 0.6f, 1};
  auto& face = *item->face();
  auto def = buildingOf(entry);
  auto material = def ? materialFor(def) : nullptr;
  bool lacks = def && lacksMaterial(def);
  Str tip = !entry->Desc.empty() ? TFMgr::Get(entry->Desc) : def ? tipOf(def) : Str();
  item->set_name(entry->Name);
  item->m_blueprint->set_selectedIndex(0);
  face.m_blueprint->set_selectedIndex(0);
  item->help()->set_tooltip(tip);
  face.set_tooltip(entry == chosen_ ? Str() : tip);
  face.set_title(!entry->Display.empty() ? TFMgr::Get(entry->Display)
                 : def                   ? def->get_ThingName()
                                         : entry->get_ObjName());
  face.m_title->set_color(def && def->Building->NoFengshui < 1 && World::Instance->get_Fengshui() ? WithFengshui
                                                                                                  : PlainTitle);
  // A floor or roof shows wood until it is chosen with a material. Other buildings show the
  // material found for them, or an empty name if there is none. The name only matters where the
  // icon is built from the definition instead of taken from the entry.
  const bool flat = def && (def->Building->IsFloor > 0 || def->Building->IsRoof > 0);
  // What was chosen shows its material, where its picture is that of the building.
  const bool dyed =
      def && material && entry == chosen_ && (entry->Icon == def->TexPath || !def->Building->FloorDefName.empty());
  Str stuff = flat && !dyed ? "Item_Wood" : material ? material->Name : Str("");
  face.set_icon(def && (dyed || entry->Icon.empty())
                    ? Str(formatText("thinglod://{0},{1},{2}", int(def->Type), def->Name, stuff))
                    : entry->Icon);
  // Page 0 means no pack, and a pack's number is moved up by two: number 3 selects page 5. A pack
  // listed by ThingMgr goes before the one in the definition.
  constexpr int FirstPack = 2;
  auto listed = def ? ThingMgr::Instance->GetDLCThing(def->Name) : nullptr;
  auto pack = listed ? DLC(listed->DLC) : def ? def->get_FirstDLC() : DLC::_COUNT;
  face.m_dlc->set_selectedIndex(pack == DLC::_COUNT ? 0 : FirstPack + int(pack));
  face.m_Need->set_selectedIndex(lacks);
  face.m_Select->set_selectedIndex(entry == chosen_);
  face.m_Element->set_visible(def && def->ElementKind != g_emElementKind::None);
  if (def) face.m_Element->m_Fouls->set_selectedIndex(int(def->ElementKind));
  // The handler holds a reference, so the entry outlives a replaced showdatas. A building that
  // lacked material when it was drawn clears the choice when clicked.
  face.onClick().set([this, entry = Ref(entry), lacks] { choose(lacks ? nullptr : entry.get()); });
}

Str BuildMenu::laidOut() {
  auto build = as<UILogicMode_Build>(UILogicMgr::Instance->GetCurMode());
  return build && build->awaitsWord() ? build->def->get_ThingName() : Str();
}

// Another material leaves a single building where it was put.
void BuildMenu::tellDropped(const Str& laidOutBefore) {
  // Speaks up only if a building was waiting before the change and none waits now. Callers must
  // therefore take laidOut() before they change the mode.
  if (!laidOutBefore.empty() && laidOut().empty())
    Wnd_PublicTips::PopupToCheterSimple(TFMgr::Get("{0}没有确认，不会建造", {laidOutBefore}));
}

// The mode is changed first: leaving the old one makes the menu forget its choice.
void BuildMenu::choose(Entry* entry) {
  // The caller may pass chosen_ itself, as the material buttons do. Changing the mode can clear
  // that field, so this reference keeps the entry alive until showChoice stores it again.
  Ref<Entry> held = entry;
  const Str before = laidOut();
  auto def = entry ? buildingOf(entry) : nullptr;
  if (def) {
    auto material = materialFor(def);
    // A building without a material leaves LastStuff alone, so the player's last pick still counts
    // for the next one.
    if (material) LastStuff = material->Name;
    UILogicMgr::Instance->ChangeMode(g_emUILogicMode::Build, entry, false, {def->Name, Value(material)});
  } else if (entry) {
    Wnd_GameMain::StartOrder(entry);
    Wnd_GameMain::get_Instance()->SetGameMode(Wnd_GameMain::Building, Wnd_GameMain::Playing);  // the menu stays
  } else {
    UILogicMgr::Instance->ToDefaultMode();
  }
  showChoice(entry);
  tellDropped(before);
}

void BuildMenu::showChoice(Entry* entry) {
  // Set before set_numItems, because the renderer marks the item that equals chosen_.
  chosen_ = entry;
  chosenBlueprint_ = nullptr;
  panel_->m_List->set_numItems(showdatas.Count() + bluedatas.Count());
  panel_->m_Blueprint->set_selectedIndex(0);
  panel_->m_Stuff->set_selectedIndex(entry != nullptr);
  ThingDef* def = entry ? buildingOf(entry) : nullptr;
  // An order has no building and so no materials: it gets the preview alone.
  panel_->m_OnlyPreview->set_selectedIndex(entry && !def);
  Ref<CommentUIDef> topic;
  if (def)
    topic = CommentMgr::GenCommentUIDef(CommentNormalInletTypes::Thing, def->Name, def->get_ThingName(),
                                        def->get_Desc(), {}, !def->FromMod.empty());
  ConstructCommentUI(panel_->m_Btn_Comment2, topic);
  if (!entry) return;
  MainListRenderer(entry, panel_->preview());
  // The preview was drawn as the chosen entry, so its selection mark is taken off again.
  panel_->preview()->face()->m_Select->set_selectedIndex(0);
  UpdateStuffList(entry);
}

void BuildMenu::stockChanged() {
  // Only the materials or needs are drawn again. The lacking marks in the list stay as they were
  // at its last redraw.
  if (chosen_) UpdateStuffList(chosen_);
  if (chosenBlueprint_) showBlueprintNeeds();
}

void BuildMenu::forgetChoice() {
  // The test spares a redraw of the whole list when nothing is chosen.
  if (chosen_ || chosenBlueprint_) showChoice(nullptr);
}

}  // namespace Tolvaran

#include "ui/windows/hud/build_menu.inc"
