// The round buttons at the foot of the screen, and the panels of what is selected.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "debug/test_manager.h"
#include "game/enums/game_mode.h"
#include "game/enums/ui_logic_mode.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "map/areas/area_base.h"
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_AllchooseBtn.h"
#include "ui/bindings/UI_FiveElement.h"
#include "ui/bindings/UI_GameSpeedBtns.h"
#include "ui/bindings/UI_MiniMap.h"
#include "ui/bindings/UI_WndBnt_MenuBuild.h"
#include "ui/bindings/UI_WndBnt_Menu_a.h"
#include "ui/framework/input_mgr.h"
#include "ui/framework/show_window.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_select.h"
#include "ui/windows/formations/wnd_accident_zhen.h"
#include "ui/windows/formations/wnd_create_zhen.h"
#include "ui/windows/guide/handbook_windows.h"
#include "ui/windows/hud/hot_keys.h"
#include "ui/windows/hud/npc_head_list.h"
#include "ui/windows/hud/wnd_boss_fouse_window.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_item_select_common.h"
#include "ui/windows/npc/wnd_npc_work.h"
#include "ui/windows/panels/panel_thing_info2.h"
#include "ui/windows/panels/produce_main_panel.h"
#include "ui/windows/people/wnd_jianghu_story.h"
#include "ui/windows/regions/wnd_quick_city_window.h"
#include "ui/windows/school/wnd_school.h"
#include "ui/windows/search/search_main_panel.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "ui/windows/wnd_message.h"
#include "ui/windows/world/wnd_world.h"
#include "uikit/image.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/map/map_sprites.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

using UI::InGame::UI_WndBnt_Menu_a;

namespace {

// Runs the main menu and keeps the panels in step with what is selected. One table ties each
// button to its key, its window and the condition for using it; tooltips, dimming, keys and clicks
// all read it through entryOf or entries. Clicks end in UpdateMainList, which toggles panels of
// the main screen itself and opens windows through the table. Selection flows through ShowThings
// and ShowThingInfo, while showSelection catches up with things that ended by themselves. Many
// functions return early without UIInfo, and builduistop tells whether the build menu is open.
struct MenuEntry {
  std::string_view name;
  const char* key;                   // id of its binding
  std::optional<WindowOpener> open;  // none: a part of the main screen
  // Null means that nothing restricts the entry. Where a condition is given, refusal must be given
  // too, because it is shown whenever the condition fails.
  bool (*allowed)() = nullptr;
  const char* refusal = nullptr;
};

// Built once, at the first call, and constant from then on, so the pointers that entryOf returns
// stay valid.
const std::vector<MenuEntry>& entries() {
  static const std::vector<MenuEntry> all = {
      {"Building", "BuildPanel"},
      {"Produce",
       "Produce",
       {},
       [] { return ThingMgr::Instance->ProduckNum > 0; },
       "请先建造工作台！\n在“建造”的“工坊”里。"},
      {"WanXiang", "IllHand", opener<Wnd_AllIllustratedHandWindow>()},
      {"Story", "Miwen", opener<Wnd_JianghuStory>()},
      {"World", "World", opener<Wnd_World>()},
      {"School", "School", opener<Wnd_School>()},
      {"Works", "Work", opener<Wnd_NpcWork>()},
      {"Zhen", "Zhen", opener<Wnd_CreateZhen>(),
       [] { return ZhenMgr::Instance->IsOnlyNodeUnlock() || GameWatch::Instance()->Mode == g_emGameMode::EditorRPG; },
       "尚未解锁阵眼，无法使用阵法系统。"},
      {"Power", "Power", opener<Wnd_QuickCityWindow>(), [] { return OutspreadMgr::Instance->GetOpenRegionCount() > 0; },
       "尚未建立势力，无法使用势力快捷面板。"},
  };
  return all;
}

// Null for names outside the table, such as Search, Map or Element, so callers check before
// reading the entry.
const MenuEntry* entryOf(const Str& name) {
  auto found = std::ranges::find(entries(), name.sv(), &MenuEntry::name);
  return found == entries().end() ? nullptr : &*found;
}

// Building and buttons outside the table show their own text. For the others the condition is
// asked each time the tip is made, so the refusal vanishes as soon as the entry can be used.
Str MainMenuItemToolTip(Element* button) {
  auto entry = entryOf(button->get_name());
  if (!entry || entry->name == "Building") return button->get_text();
  const Str key = InputMgr::captionOf(entry->key);
  Str tip = formatText("{0}:{1}{2}", TFMgr::Get("快捷键"), TFMgr::Instance->get_SpaceConnectStr(),
                       key.empty() ? TFMgr::Get("无") : key);
  return entry->allowed && !entry->allowed() ? tip + "\n" + TFMgr::Get(entry->refusal) : tip;
}

}  // namespace

// If several keys go down at once, the first entry in the order of the table wins. An empty name
// means none.
Str menuEntryOfKey() {
  for (auto& entry : entries())
    if (InputMgr::Instance->GetInputKeyDown(entry.key)) return entry.name;
  return {};
}

void Wnd_GameMain::initMenu() {
  auto& menu = *UIInfo->m_MainMenu;
  for (int i = 0; i < menu.get_childCount(); ++i) {
    auto button = menu.getChildAt(i);
    // The button's own tooltip is captured as purpose before the new one takes its place, and is
    // appended below the key.
    button->setTooltip([purpose = button->get_tooltip()](Element* shown, const Value&) {
      Str tip = MainMenuItemToolTip(shown);
      return purpose.empty() ? tip : tip + "\n" + purpose;
    });
  }
  menu.onClickItem().add(this, &Wnd_GameMain::__clickSelectMenu);
  UIInfo->m_MainMenu2->onClickItem().add(this, &Wnd_GameMain::__clickSelectMenu);
  const auto mode = GameWatch::Instance()->Mode;
  if (mode == g_emGameMode::Create || mode == g_emGameMode::RPG)
    UIInfo->m_MainMenu2->getChild("Element")->set_visible(false);
  UIInfo->elementChart()->set_visible(!isSandbox(mode) && mode != g_emGameMode::RPG && !inLesson());
  UIInfo->elementChart()->onClick().add([this] { UpdateMainList("Element"); });
  UIInfo->m_TopMenu->set_visible(GEnv::get_EnableTest());
  UIInfo->m_TopMenu->onClickItem().add([this](UI::Event* event) {
    const Str name = as<Element>(event->data.toObject())->get_name();
    // Page 1 comes up only for Npcs clicked on page 0. A second click on it, or a click on another
    // item, goes back to page 0.
    const int page = name == "Npcs" && UIInfo->m_TopShow->get_selectedIndex() == 0;
    if (name == "Test") TestManager::ShowTools();
    // The heads are brought up to date before their page is shown.
    if (page != 0) UpdateNpcs();
    UIInfo->m_TopShow->set_selectedIndex(page);
  });
  UIInfo->m_searchbnt->onClick().add(this, &Wnd_GameMain::SearchPanelOpen);
  UIInfo->alikeButton()->set_tooltip(
      TFMgr::Get("先选中一样，再点这里，画面里的同类便一起选中。画面外的弟子，按住Shift点左边的头像加进来"));
  UIInfo->alikeButton()->onClick().add([] {
    auto select = as<UILogicMode_Select>(UILogicMgr::Instance->BasicMode);
    // Held by a Ref, so the thing stays alive while the selection changes below.
    Ref<Thing> thing = select ? select->get_CurSelectThing() : nullptr;
    if (!thing) return void(Wnd_PublicTips::PopupToCheterSimple(TFMgr::Get("请先选择目标!")));
    // The exchange reads the flag and clears it in one step. If it was off, the click selects the
    // alike through DoubleClickThing; if it was on, the selection shrinks back to the one thing.
    if (!std::exchange(select->selectAllSame, false)) return select->DoubleClickThing(thing);
    select->SelectThing(thing);
  });
}

// Null without UIInfo, and also if the child is missing or of another type.
UI_WndBnt_Menu_a* Wnd_GameMain::GetMainMenuBtn(const Str& name) const {
  return UIInfo ? as<UI_WndBnt_Menu_a>(UIInfo->m_MainMenu->getChild(name)) : nullptr;
}

void Wnd_GameMain::OnUIModeChange(int mode) {
  // In a sandbox the mode does not matter and Building alone is offered. Otherwise Playing offers
  // all entries and Fighting leaves just Story.
  bool sandbox = UIInfo->m_TaiXu->get_selectedIndex() != 0;
  bool any = false;
  for (int i = 0; i < UIInfo->m_MainMenu->get_childCount(); ++i) {
    auto button = UIInfo->m_MainMenu->getChildAt(i);
    Str name = button->get_name();
    auto entry = entryOf(name);
    // Who builds freely can do so at any time.
    const bool offered = sandbox ? name == "Building" : mode == Playing || (mode == Fighting && name == "Story");
    // An entry without an opener belongs to the main screen and may show. One whose opener is
    // present but empty has no window to open and stays hidden.
    button->set_visible(offered && entry && (!entry->open || *entry->open));
    any |= button->get_visible();
  }
  // With no button left, the menu itself is hidden too.
  UIInfo->m_MainMenu->set_visible(any);
}

void Wnd_GameMain::dimMenu() {
  for (int i = 0; i < UIInfo->m_MainMenu->get_childCount(); ++i) {
    auto button = UIInfo->m_MainMenu->getChildAt(i);
    auto entry = entryOf(button->get_name());
    // Dimmed buttons can still be clicked; the click then tells why the entry is refused.
    button->set_alpha(entry && entry->allowed && !entry->allowed() ? 0.5f : 1);
  }
}

void Wnd_GameMain::__clickSelectMenu(UI::Event* event) {
  auto button = as<Element>(event->data.toObject());
  // Cleared at once, so that no button stays marked as chosen.
  as<UI::ListView>(event->sender)->clearSelection();
  // A greyed button carries the reason as its data, which is shown instead of opening anything.
  if (button->get_greyed())
    Wnd_PublicTips::PopupToCheterSimple(button->get_data().toText());
  else if (button->get_name() == "System")
    ShowMainMenu();
  else
    UpdateMainList(button->get_name());
}

void Wnd_GameMain::UpdateMainList(const Str& name) {
  if (!UIInfo) return;
  // Names of the main screen are handled first, since their entries have no opener. Building and
  // Search toggle and return at once.
  if (name == "Building") return builduistop ? CloseBuild() : OpenBuild();
  if (name == "Produce") {
    SearchPanelClose();
    // Hiding comes before the check for workshops, so an open panel can be closed even after the
    // last workshop is gone.
    if (ProduceMainPanel->isShowing) return ProduceMainPanel->Hide();
    if (ThingMgr::Instance->ProduckNum > 0) return ProduceMainPanel->Show();
    return void(Wnd_Message::Show(TFMgr::Get(entryOf(name)->refusal), Wnd_Message::Ok));
  }
  if (name == "Search") return SearchMainPanel->isShowing ? SearchMainPanel->Hide() : SearchMainPanel->Show();
  // Map and Element do not return here. They have no entry in the table, so the check below ends
  // the call for them.
  if (name == "Map") {
    UIInfo->miniMap()->set_visible(!UIInfo->miniMap()->get_visible());
    UIInfo->mapFrame()->set_visible(UIInfo->miniMap()->get_visible());
  }
  if (name == "Element") {
    UIInfo->elementChart()->set_visible(!UIInfo->elementChart()->get_visible());
    // Counted when the chart is opened, not when it is closed.
    if (UIInfo->elementChart()->get_visible())
      TreasureBookMgr::Instance->AddCount(g_emTreasureBookCountKind::OpenPage, 1, {"ElementShow"});
  }
  auto entry = entryOf(name);
  if (!entry || !entry->open || !*entry->open) return;
  // What has opened a window closes it too, also where the game goes on beside it.
  if (LastWin && LastWin->getClass() == entry->open->window && !inLesson()) return LastWin->Hide();
  // Asked after the check for an open window, so a window can still be closed once its condition
  // no longer holds.
  if (entry->allowed && !entry->allowed())
    Wnd_Message::Show(TFMgr::Get(entry->refusal), Wnd_Message::Ok);
  else
    (*entry->open)();
}

void Wnd_GameMain::DisSelect(const Str& name) {
  if (!LastWin || LastWin->clickback) {  // what lies below a window stays as it is
    if (name == "Building") CloseBuild();
    if (name == "Search") SearchPanelClose();
    if (name == "Produce") ProducePanelClose();
  }
  auto entry = entryOf(name);
  if (!entry || !entry->open) return;
  // Returns right after Hide, so the loop does not go on over a collection that hiding may have
  // changed.
  for (auto& [key, window] : UILogicMgr::Instance->Windows)
    if (window && window->getClass() == entry->open->window) return window->Hide();
}

void Wnd_GameMain::SetMainBntMsg(const Str& name, int owner, const Str& msg) {
  if (!UIInfo) return;
  // Names are counted for the first menu alone; an empty message takes the name out again and
  // clears the mark below.
  if (owner == 1) msg.empty() ? MainMenuMsgCount.Remove(name) : MainMenuMsgCount.Add(name);
  auto button = as<Component>((owner == 1 ? UIInfo->m_MainMenu : UIInfo->m_MainMenu2)->getChild(name));
  // A button that is missing or has no MsgIcon controller is passed over.
  if (auto mark = button ? button->getController("MsgIcon") : nullptr) mark->set_selectedIndex(!msg.empty());
}

void Wnd_GameMain::SetShowProduceOrSearch(int index) {
  if (!UIInfo) return;
  if (index) Wnd_ItemSelectCommon::get_Instance()->Hide();  // it would lie over the panel that opens
  // Both controllers must show the same page, or the speed panel would be laid out for another
  // state than the main screen.
  UIInfo->m_ShowProduceOrSearch->set_selectedIndex(index);
  UIInfo->speedPanel()->m_ShowProduceOrSearch->set_selectedIndex(index);
}

void Wnd_GameMain::SearchPanelOpen() {
  // The selection is cleared before the panel toggles.
  UILogicMgr::Instance->BasicMode->ClearSelect();
  CancelSelect();
  UpdateMainList("Search");
}

void Wnd_GameMain::SearchPanelClose() {
  if (SearchMainPanel) SearchMainPanel->Hide();
}

void Wnd_GameMain::ProducePanelClose() {
  if (ProduceMainPanel) ProduceMainPanel->Hide();
}

// --- What is selected

void Wnd_GameMain::Cancel() {
  // Nothing is cancelled here; the call just leaves a flag and a time.
  Esc = true;
  esctime = 1;
}

void Wnd_GameMain::CancelSelect(bool showcmd, bool closebuild) {
  // The order matters: a lock stops everything, and an open popup uses up the call, so one call
  // closes the popup and the next clears the selection.
  if (UILogicModeBase::SelectLock) return;
  if (Root::instance()->get_hasAnyPopup()) return Root::instance()->hidePopup();
  if (!UIInfo) return;
  ShowThingInfo(nullptr, nullptr);
  UIInfo->m_ShowTeam->set_selectedIndex(0);
  UIInfo->m_CmdsHide->set_selectedIndex(0);
  UIInfo->speedPanel()->m_speedBtnList->set_visible(false);
  UIInfo->orderRow()->set_visible(showcmd && !Wnd_AccidentZhen::shown());
  Wnd_ItemSelectCommon::get_Instance()->Hide();
  if (closebuild) CloseBuild();
  // If the build menu was to stay open, its mode must stay as well, so the return to the default
  // mode is skipped.
  if (builduistop) return;
  UILogicMgr::Instance->ToDefaultMode();
  // Selecting all alike stays on only while more than one thing remains selected; with one or none
  // it is switched off.
  if (auto select = as<UILogicMode_Select>(UILogicMgr::Instance->BasicMode))
    select->selectAllSame &= select->SelectThings.Count() > 1;
}

void Wnd_GameMain::ShowThings(const List<Ref<Thing>>& things) {
  Panel_ThingInfo::TeamKey = -1;
  // Nothing or a single thing is left to ShowThingInfo, so the part below always deals with a
  // group.
  if (things.Count() < 2) return ShowThingInfo(things.empty() ? nullptr : things[0].get(), nullptr);
  if (!UIInfo || Wnd_AccidentZhen::shown()) return;
  CloseBuild();  // the panel would lie under it
  PanelThingInfo->ShowThings(things);
  Wnd_BossFouseWindow::follow(nullptr);
  UIInfo->orderRow()->set_visible(false);
  Heads->refreshSoon();
}

// The panel takes the place of the orders.
void Wnd_GameMain::ShowThingInfo(Thing* t, AreaBase* a) {
  Panel_ThingInfo::TeamKey = -1;
  const bool previewing = Wnd_AccidentZhen::shown();  // it needs the place of both
  // During a preview, new things are refused, but a call with neither thing nor area still passes,
  // so the panel can be cleared.
  if (!UIInfo || (previewing && (t || a))) return;
  // With nothing selected, the camera must not go on following the last thing.
  if (!t && !a && MapCamera::Instance) MapCamera::Instance->LockAtThing(nullptr);
  PanelThingInfo->ShowThing(t, a);
  const bool empty = !PanelThingInfo->thing && !PanelThingInfo->area;  // it shows nobody who is away
  UIInfo->orderRow()->set_visible(empty && !previewing);
  Heads->refreshSoon();
  Wnd_BossFouseWindow::follow(t);
}

// The modes tell what the player selects; nobody tells when a selected thing ends.
void Wnd_GameMain::showSelection() {
  auto selection = UILogicMgr::Instance->BasicMode;
  if (!selection) return;
  // Things that are no longer valid are dropped first, and the panels are rebuilt if that removed
  // any. They get a copy, so they do not work on the list that the selection may change meanwhile.
  if (selection->SelectThings.RemoveAll([](Thing* thing) { return !thing->IsValid; }) > 0)
    ShowThings(selection->SelectThings.copy());
  if (builduistop && (selection->get_CurSelectThing() || selection->CurSelectArea))
    selection->ClearSelect();  // its panel would lie under the build menu
  // Somebody who is selected walks on: the mark of the cell would seem to be his.
  if (SelectFloor) SelectFloor->visible = !as<Npc>(selection->get_CurSelectThing());
  auto& alike = *UIInfo->alikeButton();
  auto select = as<UILogicMode_Select>(selection);
  // Offered in the Select mode while the build menu is closed, and greyed until something is
  // selected.
  alike.set_visible(select && !builduistop && UILogicMgr::Instance->Mode == g_emUILogicMode::Select);
  alike.set_greyed(!select || !select->get_CurSelectThing());
  alike.m_IsSelect->set_selectedIndex(select && select->selectAllSame);
}

void Wnd_GameMain::ShowPanelInfo2(Thing* thing, AreaBase* area, bool showcmd) {
  if (UIInfo) PanelThingInfo2->Show(thing, area, showcmd);
}

void Wnd_GameMain::HidePanelInfo2() {
  if (UIInfo) PanelThingInfo2->Hide();
}

}  // namespace Tolvaran
