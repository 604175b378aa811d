#include "ui/logic/ui_logic_mode_global.h"

#include "defs/enums/thing_type.h"
#include "engine/app/time.h"
#include "engine/input/input.h"
#include "game/enums/event.h"
#include "game/enums/ui_logic_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/replay/replay_mgr.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/number_keys.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_world_layer.h"
#include "ui/replay/replay_commands.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/formations/wnd_accident_zhen.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/hud/wnd_system_panel.h"
#include "ui/windows/menu/wnd_npc_gentrate.h"
#include "ui/windows/wnd_message.h"
#include "uikit/interface.h"
#include "uikit/pointer.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

using Engine::Input, Engine::KeyCode;

static bool locked() {
  return (InputMgr::Instance && InputMgr::Instance->get_LockInput()) ||
         (TeachExMgr::Instance && TeachExMgr::Instance->get_IsLockInput());
}

void UILogicMode_Global::OnClickMap(Vec3, int key, int bnt) {
  lastclickkey = key;
  bntdowntime = 0;
  auto& logic = *UILogicMgr::Instance;
  if (bnt != 1 || locked()) return isdraging ? void() : ModeScreen::refreshCellInfo();
  logic.Mode == logic.DefaultMode ? logic.GetCurMode()->RightClick_Global() : logic.leaveMode();
}

// --- The tip of what a press rests on ---

void UILogicMode_Global::OnMapBntDown(Vec3, int, int bnt) {
  constexpr float HoldSeconds = 0.8f;
  IsCheckTips = false;
  bntdowntime = bnt == 0 ? HoldSeconds : 0;
}

static Thing* thingWithTip(int key) {
  auto& map = *World::Instance->map;
  if (!map.CheckKeyVaild(key) || map.IsInDark(key)) return nullptr;
  for (auto& npc : NpcView::At(UILogicMode_Global::GetInputPos()))
    if (npc->get_IsPuppet() || npc->get_IsZombie()) return npc;
  for (auto type : {g_emThingType::Building, g_emThingType::Item, g_emThingType::Plant})
    if (auto t = map.Things->GetThingAtGrid(key, type); t && !t->get_IsHide()) return t;
  return nullptr;
}

int UILogicMode_Global::CheckTips(int key) {
  if (Wnd_AccidentZhen::shown()) return key;
  auto t = thingWithTip(key);
  auto& logic = *UILogicMgr::Instance;
  if (t && logic.Mode == g_emUILogicMode::Select) logic.BasicMode->SelectThing(t);
  ModeScreen::showThingTip(t);
  IsCheckTips = t;
  return key;
}

Vec3 UILogicMode_Global::GetInputPos(int) {
  auto layer = UI_WorldLayer::get_Instance();  // none between two games
  return layer ? layer->MousePostion : Vec3();
}

// --- Moving the map with the middle button ---

void UILogicMode_Global::OnDragBegin(Vec3 pos, int, int bnt) {
  bntdowntime = 0;
  if (bnt == 0) isdraging = true;
  if (bnt == 2) grabbed_ = pos;
}

void UILogicMode_Global::OnDraging(Vec3 pos, int, int bnt) {
  auto camera = MapCamera::get_Instance();
  bool followsLeader = inAdventure();
  if (bnt != 2 || !grabbed_ || !camera || camera->IsFreeze || followsLeader || locked()) return;
  camera->LockAtThing(nullptr);
  camera->LookPos(camera->get_Pos() + *grabbed_ - pos);
}

void UILogicMode_Global::OnDragEnd(Vec3, int, int) {
  DisDragging();
  if (std::exchange(grabbed_, {})) ModeScreen::refreshSearch();
}

// --- Keys ---

// Scripts can also hide any window, or all.
static void showAgain(Element& element) {
  element.set_visible(true);
  element.set_alpha(1);
  element.set_touchable(true);
}
static void openMenuOverAll() {
  auto root = UI::Root::instance();
  UILogicMgr::Instance->HideOrShowUI(true);
  ModeScreen::openSystemMenu();
  if (auto menu = Wnd_SystemPanel::shown()) root->showWindow(menu);  // it can have been open, beneath all else
  for (int i = 0; i < root->get_childCount(); ++i)
    if (auto window = as<Window>(root->getChildAt(i))) showAgain(*window);
}

void UILogicMode_Global::OnUpdate(int key, float) {
  if (bntdowntime > 0 && (bntdowntime -= Engine::Time::realDelta()) <= 0 && Input::held(KeyCode::Mouse0))
    CheckTips(key);
  if (breaksOut()) return openMenuOverAll();
  bool held = TeachExMgr::Instance && TeachExMgr::Instance->get_IsLockInput();
  if (held && !Wnd_NpcGentrate::shown()) return;
  auto root = UI::Root::instance();
  auto keys = InputMgr::Instance.get();
  bool teaching = inLesson();                        // a lesson is left by its own button
  bool changesKeys = keys && keys->get_OpenState();  // then Escape may become one of them
  if (!teaching && !changesKeys && (Input::wentDown(KeyCode::Escape) || ModeScreen::backPressed()) &&
      !root->get_hasAnyPopup())
    escape();
  if (!held && !UI::Interface::isTyping() && !changesKeys && !(keys && keys->OnlyMove)) numbers();
}

// A script can lay something over the screen again and again, and whatever Escape closes is there once more. Who goes
// on pressing it gets the menu all the same. Scripts go on, as the game needs them, but what they show lies below his
// windows until he has closed them.
bool UILogicMode_Global::breaksOut() {
  auto root = UI::Root::instance();
  if (root->brokenOut && !GetTopWindow()) root->brokenOut = false;
  const bool changesKeys = InputMgr::Instance && InputMgr::Instance->get_OpenState();
  if (inLesson() || changesKeys || !Input::wentDown(KeyCode::Escape)) return false;
  constexpr int Enough = 8;          // the game itself can have some boxes to close
  constexpr double InARow = 1.5;     // seconds from one to the next
  constexpr double Quickest = 0.08;  // that a hand can do
  const double now = Engine::Time::real();
  if (now - lastStroke_ < Quickest) return false;
  strokes_ = now - lastStroke_ < InARow ? strokes_ + 1 : 1;
  lastStroke_ = now;
  // There is no game yet while the first people are chosen. Scripts can open that window later, too.
  const bool begins = Wnd_NpcGentrate::shown() && GameWatch::Instance()->TrueQuit;
  if (strokes_ < Enough || begins) return false;
  root->hidePopup();
  if (TeachingMgr::Instance) TeachingMgr::Instance->StopTeach();  // scripts can lock the screen as a lesson does
  if (TeachExMgr::Instance) TeachExMgr::Instance->UnLockInput();
  return root->brokenOut = true;
}

Window* UILogicMode_Global::GetTopWindow() {
  auto root = UI::Root::instance();
  for (int i = root->get_childCount(); i-- > 0;) {
    auto window = as<Window>(root->getChildAt(i));
    if (window && (as<Wnd_Message>(window) || window->get_closeButton() || dynamic_cast<IEscOverride*>(window)))
      return window;
  }
  return nullptr;
}

void UILogicMode_Global::escape() {
  auto window = GetTopWindow();
  // While people are chosen, it closes what stands over that window, and nothing else.
  if (auto people = Wnd_NpcGentrate::shown(); people && (!window || window == people)) return;
  if (!window) return ReplayMgr::perform<ReplayCommandMapButton>(ReplayCommandMapButton::Leave);
  if (isDeaf(window)) return;
  UI::Event key;
  key.type = UI::EventType::FocusOut;
  UI::Pointer::witnessed(*window, key, [&] { escapeFrom(window); });
}

bool UILogicMode_Global::isDeaf(Window* window) {
  auto story = as<Wnd_StorySelect>(window);
  return UI::Pointer::instance().isUnread(window) || (story && !story->hearsEsc());
}

void UILogicMode_Global::escapeFrom(Window* window) {
  if (auto message = as<Wnd_Message>(window)) return message->EscDown();
  if (auto own = dynamic_cast<IEscOverride*>(window)) return own->Esc();
  if (window && !window->noclose) window->Hide();
}

void UILogicMode_Global::EscSelect() {
  auto& logic = *UILogicMgr::Instance;
  logic.Mode == logic.DefaultMode ? logic.GetCurMode()->Esc_Global() : logic.leaveMode();
}

void NumberKeys::use(int number) {
  auto& selection = *UILogicMgr::Instance->BasicMode;
  int place = number % Keeping;
  if (number < Keeping) {
    ThingMgr::Instance->Jump2HotKey(place);
  } else if (selection.SelectThings.Count() > 1) {
    ThingMgr::Instance->SetHotKey(selection.SelectThings, place);
  } else {
    ThingMgr::Instance->SetHotKey(selection.get_CurSelectThing(), place);
  }
}

void UILogicMode_Global::numbers() {
  auto basic = UILogicMgr::Instance->BasicMode.get();
  if (!basic || !ThingMgr::Instance) return;
  bool keep = Input::held(KeyCode::LeftControl);
  const bool answers = Wnd_StorySelect::Newest;  // then numbers choose among its answers
  bool possible = keep ? bool(basic->get_CurSelectThing()) : !answers && !UI::Root::instance()->get_hasModalWindow();
  for (int number = 0; number < 10; ++number) {
    if (!possible || !Input::wentDown(KeyCode(int(KeyCode::Alpha0) + number))) continue;
    ReplayMgr::perform<ReplayCommandMapButton>(NumberKeys::First + number + (keep ? NumberKeys::Keeping : 0));
  }
  if (Input::anyKeyWentDown()) EventMgr::Instance->EventTrigger(g_emEvent::HotKey);
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_global.inc"
