/*
 * Lets the map modes drive the main game window without knowing its parts. Calls go through a few
 * lookups that yield null while the window, its panel or the search isn't there, and most
 * functions then do nothing or give an empty answer. What is shown lives in the windows
 * themselves; nothing is kept here. Entering and leaving a pick belong together, as do showing and
 * hiding tips, counts and candidates.
 */
#include "ui/logic/mode_screen.h"
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "engine/input/input.h"
#include "game/enums/game_mode.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "things/thing.h"
#include "ui/bindings/UI_BuildingMove.h"
#include "ui/bindings/UI_Button_Do.h"
#include "ui/bindings/UI_Button_jia01.h"
#include "ui/bindings/UI_Button_jian01.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_Empty.h"
#include "ui/bindings/UI_GameMainList.h"
#include "ui/bindings/UI_ItemSelectCommon.h"
#include "ui/bindings/UI_MiniMap.h"
#include "ui/bindings/UI_PhoneCancel.h"
#include "ui/framework/input_mgr.h"
#include "ui/labels/thing_hud.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_build.h"
#include "ui/logic/wnd_tip_mouse.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_item_select_common.h"
#include "ui/windows/panels/produce_main_panel.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"
#include "ui/windows/search/search_main_panel.h"
#include "ui/windows/tips/map_anchor.h"
#include "ui/windows/tips/wnd_atk_target.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"

namespace Tolvaran::ModeScreen {

static Wnd_GameMain* screen() { return Wnd_GameMain::get_Ready(); }
// The panel belongs to the window, so it is null whenever the window isn't ready.
static Panel_ThingInfo* panel() { return screen() ? screen()->PanelThingInfo.get() : nullptr; }

// --- The line at the top ---

void beginHead(const Str& base) {
  if (screen()) screen()->BeginHeadMsg(base);
}
void say(const Str& text, bool refusal) {
  // Empty text isn't wrapped in colour tags, so that a refusal without words still arrives as
  // empty.
  if (screen()) screen()->ChangeHeadMsg(refusal && !text.empty() ? Str("[color=#FF6050]" + text + "[/color]") : text);
}
void headIcon(const Str& icon) {
  // An empty name keeps the icon that is there.
  if (screen() && !icon.empty()) screen()->ChangeHeadMsgIcon(icon);
}
void lightOrder(const Str& name) {
  if (!screen()) return;
  auto& orders = *screen()->UIInfo->m_cmds;
  orders.set_selectedIndex(orders.getChildIndex(orders.getChild(name)));
}
void commandTip(const Str& text) {
  // Empty text switches the tip off.
  if (screen()) screen()->SetCmdTipsState(text, !text.empty());
}

// --- Pages and buttons ---

void showPageOf(g_emUILogicMode mode) {
  // Sets the window's pages for a mode. Build has fixed pages, Select returns to the normal ones,
  // and the other modes share the InMode pages, with a variant for fights. RPG games keep their
  // own layout.
  auto main = screen();
  auto game = GameWatch::Instance()->Mode;
  if (!main || game == g_emGameMode::RPG) return;
  using enum g_emUILogicMode;
  using Page = Wnd_GameMain::Page;
  constexpr int MenuShown = 1;
  const bool fight = game == g_emGameMode::Fight;
  // While the build list is open, these modes turn the main list to its menu page. In a fight
  // Select leaves that list as it is.
  if (main->builduistop && (mode == Command || (mode == Select && !fight)))
    main->UIInfo->m_MainList->m_Mode->set_selectedIndex(MenuShown);
  if (mode == Build) return main->SetGameMode(Page::Building, Page::Playing);
  if (mode != Select)
    return main->SetGameMode(fight ? Page::InModeFighting : Page::InMode, mode == Area ? Page::Playing : Page::InMode);
  // Back in Select, a fight comes before an open build list, and that before plain play.
  main->SetGameMode(fight ? Page::Fighting : main->builduistop ? Page::Building : Page::Playing);
  main->BackToSelectMode();
}

void enterPicking() {
  auto main = screen();
  if (!main) return;
  main->UIInfo->m_c1->set_selectedIndex(1);
  Str key = inLesson() ? Str() : InputMgr::captionOf("Confirm");  // lessons let no key through
  const Str ok = TFMgr::Get("确定");
  // With the key "F" the button reads "确定 (F)"; without a key there are no empty brackets.
  main->UIInfo->confirmButton()->okCaption()->set_text(key.empty() ? ok : Str(formatText("{0} ({1})", ok, key)));
}
void leavePicking() {
  auto main = screen();
  if (!main) return;
  // Takes back what enterPicking switched, and also ends the head message and the building state.
  main->UIInfo->m_c1->set_selectedIndex(0);
  main->EndHeadMsg();
  main->ClearBuildState();
}

// The pointer is converted to the button's own coordinates, so the test holds wherever the button
// lies. The left and top edges count as inside, the right and bottom ones don't. A hidden button
// is never hit.
bool pointerOverCancel() {
  auto main = screen();
  if (!main || !main->UIInfo->phoneCancel()->get_visible()) return false;
  auto& button = *main->UIInfo->phoneCancel();
  Vec2 at = button.fromGlobal(MapCamera::pointerFromTop());
  return at.x >= 0 && at.y >= 0 && at.x < button.get_width() && at.y < button.get_height();
}

static void bindDrawTools(UI::InGame::UI_GameMainList& menu) {
  // The mode is looked up anew at each event instead of being held by the handlers.
  auto build = [] { return as<UILogicMode_Build>(UILogicMgr::Instance->GetModeBase(g_emUILogicMode::Build)); };
  menu.schemes()->set_selectedIndex(UILogicMode_Build::BuildType);
  // The unfinished drawing is dropped and the tool reset before BuildType changes, so these calls
  // still see the old scheme.
  menu.schemes()->onChanged().set([build, schemes = menu.schemes().get()] {
    build()->SetDrawMode(UILogicMode_Build::DrawTool);
    build()->CancelLastGrind();
    build()->Stagenum = 0;
    UILogicMode_Build::BuildType = schemes->get_selectedIndex();
  });
  menu.drawTools()->onClickItem().set(
      [build, tools = menu.drawTools().get()] { build()->SetDrawMode(tools->get_selectedIndex()); });
}

// Shows the row of drawing tools with the given one selected. Locked leaves only that one enabled,
// so the player can't switch in the middle of a drawing.
void showDrawTools(bool visible, int tool, bool locked) {
  if (!screen()) return;
  auto& menu = *screen()->UIInfo->m_MainList;
  // Handlers are bound when the row goes from hidden to shown, so this has to be asked before
  // set_visible.
  if (visible && !menu.drawRow()->get_visible()) bindDrawTools(menu);
  menu.drawRow()->set_visible(visible);
  auto& tools = *menu.drawTools();
  // The tools are offered only in the Rectangles scheme, while the row with the choice of schemes
  // stays.
  tools.set_visible(UILogicMode_Build::BuildType == UILogicMode_Build::Rectangles);
  if (tools.get_selectedIndex() != tool) tools.set_selectedIndex(tool);
  for (int i = 0; i < tools.get_childCount(); ++i) tools.getChildAt(i)->set_enabled(!locked || i == tool);
}

UI::Component* holderOfMapButtons() { return screen() ? screen()->UIInfo->m_AutoBuildRoot.get() : nullptr; }

// A place that has no position on the screen gives (0, 0), which can't be told from the real
// corner.
Vec2 placeOnScreen(Vec3 onMap) { return onScreen(onMap).value_or(Vec2()); }

// Centres the handle on the cell: at x 300 with a width of 40 it starts at 280. A key of 0 or
// below hides it.
void showEnd(int key) {
  if (!screen()) return;
  auto& handle = *screen()->UIInfo->m_expand;
  handle.set_visible(key > 0);
  handle.set_touchable(false);  // the map hears of it
  if (key <= 0) return;
  Vec2 middle = placeOnScreen(GridMgr::Inst->Grid2Pos(key));
  handle.setPosition(middle.x - handle.get_width() / 2, middle.y - handle.get_height() / 2);
}

void refreshCellInfo() {
  if (screen()) screen()->UpdateGridInfo(false);
}
// Returns whether the map was visible before, so the caller can restore it later. The window gets
// the same call for showing and hiding, which is why it is made only if the state differs.
bool showSmallMap(bool shown) {
  auto main = screen();
  bool before = main && main->UIInfo->miniMap()->get_visible();
  if (main && before != shown) main->UpdateMainList("Map");
  return before;
}
// Reading uses the press up: a second call returns false until Esc is set again.
bool backPressed() { return std::exchange(Wnd_GameMain::Esc, false); }

void closeBuildList() {
  if (auto main = screen()) main->CloseBuild();
}

// What Escape closes first; nothing if nothing is open.
static Action<> closer() {
  // The order of these tests is the order of closing. The action is returned without being run, so
  // hasOpenPanel can ask the question and closeOnePanel can act on the same answer.
  auto main = screen();
  if (!main) return {};
  if (main->builduistop) return [main] { main->CloseBuild(); };
  if (searchShows()) return closeSearch;
  if (main->ProduceMainPanel->isShowing) return [main] { main->ProducePanelClose(); };
  if (main->openFengshui) return [main] { main->OpenOrCloseFengShui(); };
  if (thingTipShows()) return [] { showThingTip(nullptr); };
  if (main->UIInfo->m_ShowTeam->get_selectedIndex()) return [main] { main->UIInfo->m_ShowTeam->set_selectedIndex(0); };
  return {};
}

bool hasOpenPanel() { return bool(closer()); }

bool closeOnePanel() {
  if (auto close = closer()) return close(), true;
  // The last resort is to reset m_CmdsHide to page 0. closer doesn't know of it, so this can
  // return true although hasOpenPanel says false.
  if (!screen() || screen()->UIInfo->m_CmdsHide->get_selectedIndex() == 0) return false;
  screen()->UIInfo->m_CmdsHide->set_selectedIndex(0);
  return true;
}

void openSystemMenu() {
  if (screen()) screen()->ShowMainMenu();
}

void sizeTip(const Str& text, std::optional<Vec3> place) {
  if (!screen()) return;
  auto tip = Wnd_TipMouse::get_Instance();
  tip->Show(text);
  // Without a place the tip stays where it puts itself.
  if (place) tip->SetPos(*place);
}

void hideSizeTip() {
  // HasWindow comes first, so that get_Instance is called only for a tip that exists.
  if (UILogicMgr::HasWindow<Wnd_TipMouse>() && Wnd_TipMouse::get_Instance()->get_isShowing())
    Wnd_TipMouse::get_Instance()->HideImmediately();
}

// --- What is selected ---

void showSelection(const List<Ref<Thing>>& things, AreaBase* area) {
  // Several things go to the list view as a copy, which later changes to the caller's list don't
  // touch. One thing, or none, goes to the info panel together with the area.
  if (auto main = screen())
    things.Count() > 1 ? main->ShowThings(things.copy())
                       : main->ShowThingInfo(things.empty() ? nullptr : things[0].get(), area);
}
void cancelSelection(bool closeBuild) {
  if (screen()) screen()->CancelSelect(true, closeBuild);
}

void showCandidates(Vec3 place, const List<Str>& names, int chosen, const Action<int>& pick) {
  if (!screen()) return;
  // The bar is filled in the callback. Each entry hands its index in names to pick, and both are
  // captured by value because the click comes long after this function has returned.
  Wnd_ItemSelectCommon::get_Instance()->SelectBind(place, [&](UI::InGame::UI_ItemSelectCommon* bar) {
    auto& list = *bar->things();
    list.removeChildrenToPool();
    for (int i = 0; i < names.Count(); ++i) {
      auto entry = list.addItemFromPool();
      entry->set_text(names[i]);
      entry->onClick().set([pick, i] { pick(i); });
    }
    // The selection is made last, once the entries it refers to exist.
    list.set_selectedIndex(chosen);
  });
}

void hideCandidates() {
  if (screen()) Wnd_ItemSelectCommon::get_Instance()->Hide();
}

void showTarget(Thing* t, bool actions) {
  // Null hides the second panel.
  if (auto main = screen()) t ? main->ShowPanelInfo2(t, nullptr, actions) : main->HidePanelInfo2();
}

Npc* partNamedAt(Vec3 picture) { return Wnd_AtkTarget::partAt(picture); }

Npc* whoseNameIsAt(Vec3 picture) { return screen() ? ThingHUD::namedAt(picture.xy()) : nullptr; }

void showThingTip(Thing* t, bool onlyIfAutomatic, Npc* taker) {
  if (!screen()) return;
  auto tip = Wnd_TipPopPanel::get_Instance();
  // With onlyIfAutomatic set and AutoOpen off, a thing isn't merely left unshown: a tip that is
  // already open gets hidden as well.
  if (t && (tip->AutoOpen || !onlyIfAutomatic))
    tip->ShowOrUpdate({t, taker, false, /*cantuse=*/true});
  else if (tip->get_isShowing())
    tip->Hide();
}

bool thingTipShows() { return Wnd_TipPopPanel::shown(); }

// --- One thing after the other ---

bool actsForSeveral() { return panel() && panel()->MulActing; }
// The caller gets a copy, so it can go through the things while the panel changes its own list.
// Without a panel the list is empty, not null.
List<Ref<Thing>> selectedThings() { return panel() ? panel()->things.copy() : List<Ref<Thing>>::make(); }

// An empty Value means that there is no panel.
Value currentButton() { return panel() ? Value(panel()->CurBnt) : Value(); }

bool canStepBack() { return panel() && panel()->CanBackCMD(); }

bool stepBack() {
  if (!canStepBack()) return false;
  panel()->BackLastCMD();
  return true;
}

void endActing(bool cancelled) {
  if (!panel()) return;
  // Only a cancelled action empties bagCarrysItem; after a finished one its content stays.
  if (cancelled) panel()->bagCarrysItem.Clear();
  panel()->ClearSelection();
}

// --- Targets with counts ---

// Null while it is closed.
static SearchMainPanel* search() {
  return screen() && screen()->SearchMainPanel->isShowing ? screen()->SearchMainPanel.get() : nullptr;
}

void openSearch(int select, g_emIndividualCommandType type, const Str& script, bool allowSame) {
  // The setting is static and is written before Show, even if there is no window to open.
  SearchMainPanel::AllowSameThing = allowSame;
  if (screen()) screen()->SearchMainPanel->Show(select, type, script);
}

void closeSearch() {
  // Does nothing if the search is closed already, so it can be called at any time.
  if (search()) search()->Hide();
}

void watchFight(Npc* fighter) {
  if (search()) search()->watch(fighter);
}

void refreshSearch() {
  if (search()) search()->UpdateList();
}

bool searchShows() { return search(); }
bool pointOut(Thing* t) { return search() && search()->SelectItem(t); }
bool allowsSame() { return SearchMainPanel::AllowSameThing; }
// A closed search counts as no picks.
int picksOf(Thing* t) { return search() ? search()->GetThingCount(t->ID) : 0; }
bool hasPicks() { return search() && search()->SelectHaveData(); }

void addPicks(Thing* t, int count) {
  if (search()) search()->AddThing(t, count);
}

bool undoPick(Ref<Thing>& undone) {
  if (!search()) return false;
  // Read before the removal, which may empty the list. The result tells whether there were
  // commands in selectThingCommands, not whether a thing was removed; undone carries the thing.
  bool batch = !search()->selectThingCommands.empty();
  undone = search()->RemoveLastThing();
  return batch;
}

bool confirmPicks() {
  // False tells the caller that no search was open to confirm.
  if (!search()) return false;
  search()->ClickOk();
  return true;
}

// Call this only while the main window is ready, as it is used without a test. At 0 of 1 the
// player can only add, and the button for all is hidden; at 3 of 3 he can only take away.
void showCount(int count, int most) {
  auto& info = *screen()->UIInfo;
  info.m_countbnts->set_visible(true);
  info.m_Counttxt->set_text(std::to_string(count));
  info.lessButton()->set_enabled(count > 0);
  info.moreButton()->set_enabled(count < most);
  info.allButton()->set_visible(most > 1);
  info.allButton()->set_enabled(count < most);
  screen()->SetCountTxtData(most);
}

void hideCount() {
  if (!screen()) return;
  screen()->UIInfo->m_countbnts->set_visible(false);
  // This button is hidden separately, as showCount does with its visibility too.
  screen()->UIInfo->allButton()->set_visible(false);
}

}  // namespace Tolvaran::ModeScreen
