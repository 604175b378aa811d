#include "ui/logic/mode_screen.h"
#include "engine/input/input.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "things/thing.h"
#include "ui/bindings/UI_BuildingMove.h"
#include "ui/bindings/UI_Button_Cancel.h"
#include "ui/bindings/UI_Button_Do.h"
#include "ui/bindings/UI_Button_Paste.h"
#include "ui/bindings/UI_Empty.h"
#include "ui/bindings/UI_GameMainList.h"
#include "ui/bindings/UI_PhoneCancel.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/wnd_tip_mouse.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"

namespace Tolvaran::ModeScreen {

// TRANSITION
#define ASK(object, call, otherwise)                                   \
  [&](auto* o) {                                                       \
    if constexpr (requires { o->call; })                               \
      return o ? o->call : otherwise;                                  \
    else                                                               \
      return otherwise;                                                \
  }(object)
#define TELL(object, call) [&](auto* o) { if constexpr (requires { o->call; }) { if (o) o->call; } }(object)

static Wnd_GameMain* screen() {
  auto main = Wnd_GameMain::get_HasInstance() ? Wnd_GameMain::get_Instance() : nullptr;
  return main && main->UIInfo ? main : nullptr;
}
static Panel_ThingInfo* panel() { return screen() ? screen()->PanelThingInfo.get() : nullptr; }

// --- The line at the top ---

void beginHead(const Str& base) { TELL(screen(), BeginHeadMsg(base)); }
void say(const Str& text, bool refusal) {
  TELL(screen(), ChangeHeadMsg(refusal && !text.empty() ? Str("[color=#FF6050]" + text + "[/color]") : text));
}
void headIcon(const Str& icon) { if (!icon.empty()) TELL(screen(), ChangeHeadMsgIcon(icon)); }
void commandTip(const Str& text) { TELL(screen(), SetCmdTipsState(text, !text.empty())); }
void pointerIcon(const Str&) {}

// --- Pages and buttons ---

void showPageOf(g_emUILogicMode mode) { if (mode == g_emUILogicMode::Select) TELL(screen(), BackToSelectMode()); }
void enterPicking() { if (auto main = screen()) main->UIInfo->m_c1->set_selectedIndex(1); }
void leavePicking() {
  auto main = screen();
  if (!main) return;
  main->UIInfo->m_c1->set_selectedIndex(0);
  main->EndHeadMsg();
  TELL(main, ClearBuildState());
}

void show(const ModeButtons& buttons) {
  auto main = screen();
  if (!main) return;
  auto& info = *main->UIInfo;
  info.m_n157->set_visible(buttons.confirm);
  info.m_n174->set_visible(buttons.undo);
  info.m_n167->set_visible(buttons.cancel);
  info.m_n160->set_visible(buttons.rotate);
  info.m_n176->set_visible(buttons.dragging);
}

bool pointerOverCancel() {
  auto main = screen();
  if (!main || !main->UIInfo->m_n176->get_visible()) return false;
  auto& button = *main->UIInfo->m_n176;
  Vec2 at = UI::Root::instance()->fromScreen(Engine::Input::pointer()) - button.toGlobal({0, 0});
  return at.x >= 0 && at.y >= 0 && at.x < button.get_width() && at.y < button.get_height();
}

void showDrawTools(bool visible, int tool, bool locked) {
  auto main = screen();
  if (!main) return;
  auto& tools = *main->UIInfo->m_MainList->m_n40;
  tools.set_visible(visible);
  if (tool < tools.get_childCount()) tools.set_selectedIndex(tool);
  for (int i = 0; i < tools.get_childCount(); ++i) tools.getChildAt(i)->set_enabled(!locked || i == tool);
}

UI::Component* holderOfMapButtons() { return screen() ? screen()->UIInfo->m_AutoBuildRoot.get() : nullptr; }

Vec2 placeOnScreen(Vec3 onMap) {
  auto camera = MapCamera::get_Instance();
  Vec2 at = toPicture(onMap);
  return camera && camera->MainCamera ? UI::Root::instance()->fromScreen(camera->MainCamera->worldToScreen({at.x, at.y, 0}).xy()) : Vec2();
}

void refreshCellInfo() { TELL(screen(), UpdateGridInfo(false)); }
bool backPressed() { return ASK(screen(), Esc, false); }
bool hasOpenPanel() { return screen() && (screen()->builduistop || searchShows() || thingTipShows()); }
bool closeOnePanel() {
  if (!hasOpenPanel()) return false;
  screen()->CloseBuild();
  return true;
}
void openSystemMenu() { TELL(screen(), ShowMainMenu()); }

void sizeTip(const Str& text, std::optional<Vec3> place) {
  if (!screen()) return;
  auto tip = Wnd_TipMouse::get_Instance();
  if (place) tip->SetPos(*place);
  tip->Show(text);
}

void hideSizeTip() {
  if (UILogicMgr::HasWindow<Wnd_TipMouse>() && Wnd_TipMouse::get_Instance()->get_isShowing()) Wnd_TipMouse::get_Instance()->HideImmediately();
}

// --- What is selected ---

void showSelection(const List<Ref<Thing>>& things, AreaBase* area) {
  if (things.Count() > 1) return TELL(screen(), ShowThings(things));
  TELL(screen(), ShowThingInfo(things.empty() ? nullptr : things[0].get(), area));
}
void cancelSelection(bool closeBuild) { if (screen() && screen()->builduistop && closeBuild) screen()->CloseBuild(); }
void showCandidates(Vec3, const List<Str>&, int, const Action<int>&) {}
void hideCandidates() {}
void showTarget(Thing*, AreaBase*, bool) {}
void showThingTip(Thing*, bool) {}
bool thingTipShows() { return false; }

bool actsForSeveral() { return ASK(panel(), MulActing, false); }
bool stepBack() {
  if (!ASK(panel(), CanBackCMD(), false)) return false;
  TELL(panel(), BackLastCMD());
  return true;
}
void endActing(bool cancelled) {
  if (cancelled) TELL(panel(), bagCarrysItem.Clear());
  TELL(panel(), ClearSelection());
}

void openSearch(int, g_emIndividualCommandType, const Str&, bool) {}
void closeSearch() {}
bool searchShows() { return false; }
void refreshSearch() {}
bool pointOut(Thing*) { return false; }
bool allowsSame() { return false; }
void addPicks(Thing*, int) {}
void dropPicks(Thing*) {}
int picksOf(Thing*) { return 0; }
bool hasPicks() { return false; }
bool undoPick(Ref<Thing>&) { return false; }
bool confirmPicks() { return false; }
void showCount(std::optional<int>, bool) {}

}  // namespace Tolvaran
