/*
 * Keeps the modes that interpret the player's input, switches between them and passes the map's
 * input on. Init registers one mode for each number; exactly one or none is current, while
 * m_Global stands beside them and hears of most input first. ChangeMode leaves the old mode,
 * enters the new one and records the choice for replays. Clicks and left drags run through
 * answerPointer, which records them after the mode has answered. Init must come before any input,
 * since drags use the current mode directly.
 */
#include "ui/logic/ui_logic_mgr.h"

#include "core/files/script_reach.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/state/puts_back.h"
#include "engine/app/guarded.h"
#include "engine/draw/device.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/replay/replay_mgr.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/population/npc_mgr.h"
#include "save/player_settings.h"
#include "ui/blueprints/blueprint_mgr.h"
#include "ui/blueprints/ui_logic_mode_blueprint.h"
#include "ui/enums/mouse_on_map.h"
#include "ui/framework/window_extension.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/ui_logic_mode_area.h"
#include "ui/logic/ui_logic_mode_build.h"
#include "ui/logic/ui_logic_mode_command.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "ui/logic/ui_logic_mode_lua.h"
#include "ui/logic/ui_logic_mode_magic_command.h"
#include "ui/logic/ui_logic_mode_rpg.h"
#include "ui/logic/ui_logic_mode_select.h"
#include "ui/logic/ui_logic_mode_single_npc.h"
#include "ui/logic/ui_world_layer.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/replay/replay_commands.h"
#include "ui/replay/replay_interface.h"
#include "uikit/root.h"
#include "view/map/render_pool.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

// Replays record the player's input, not what a mode does in answer to it.
static void answer(const Action<>& act) {
  // Lives until act returns, so that everything done inside counts as a consequence.
  ReplayMgr::Consequences handling;
  act();
}

static void answerPointer(g_emMouseOnMap input, Vec3 pos, int key, int bnt, const Action<>& act) {
  // Without a recording there is no need to note which figures were met.
  if (!ReplayMgr::Instance || ReplayMgr::Instance->State != ReplayState::Recording) return answer(act);
  NpcView::Meetings met;
  {
    // Lookups of figures during the handling are noted in met. The inner block ends the noting
    // before met is used.
    const Meanwhile noting(NpcView::noted, &met);
    answer(act);
  }
  // Recorded after the handling, since only then are met and the selection complete, but ahead of
  // the mouse event they belong to. If there is nothing to tell, the event stands alone.
  if (auto pointer = make<ReplayCommandPointer>(met, UILogicMgr::Instance->BasicMode->SelectThings); pointer->tells())
    ReplayMgr::Instance->RecordCMD(pointer);
  ReplayMgr::record<ReplayCommandMouseOnMap>(input, pos, key, bnt);
}

UILogicMgr::UILogicMgr() : m_Global(new UILogicMode_Global) {}
UILogicMgr::~UILogicMgr() = default;

void UILogicMgr::Init() {
  Instance = this;
  readMenus();
  if (!GameMain::Instance) return;  // the main menu has no map
  recordInterface();
  WindowExtension::forgetLeaders();
  BlueprintMgr::InitBlueprintData();
  NpcMgr::Instance->RolepaintMgr = NpcRolepaintMgr::get_Instance();
  // Each mode is filed under its own number, so two with the same number would replace one
  // another.
  auto offer = [this](UILogicModeBase* mode) { m_mapModes[mode->Mode] = mode; };
  offer(UILogicMode_Select::Instance = new UILogicMode_Select);
  offer(new UILogicMode_Command);
  offer(new UILogicMode_Area);
  offer(new UILogicMode_Build);
  offer(new UILogicMode_Blueprint);
  offer(new UILogicMode_IndividualCommand);
  offer(new UILogicMode_MagicCommand);
  offer(new UILogicMode_Lua);
  offer(UILogicMode_SingleNpc::Instance = new UILogicMode_SingleNpc);
  offer(UILogicMode_RPG::Instance = new UILogicMode_RPG);
  DefaultMode = inAdventure() ? g_emUILogicMode::RPG : g_emUILogicMode::Select;
  // Stays the same for the whole game and serves as the fallback of GetViewAndTestMode.
  BasicMode = as<IBasicMode>(GetModeBase(DefaultMode));
  ToDefaultMode();
  // The global mode isn't in m_mapModes, so ChangeMode never enters or leaves it; it is entered
  // once, here.
  m_Global->OnModeEnter({});
}

void UILogicMgr::Destroy() {
  // Each step is guarded by itself, so that one failing window or mode doesn't keep the others
  // from being cleared away.
  auto guarded = [](auto&& act) { Engine::guarded("leaving a game", act); };
  // The windows are copied first, because hiding or disposing one may change the map that is being
  // walked through.
  std::vector<Ref<Window>> windows;
  for (auto& [name, window] : Windows) windows.push_back(window);
  for (auto& window : windows) {
    guarded([&] {
      if (window->get_isShowing()) window->HideImmediately();
    });
    guarded([&] { window->Dispose(); });
  }
  Windows.Clear();
  for (auto& [number, mode] : m_mapModes) guarded([&] { mode->OnDestroy(); });
  // The root is shared beyond this game and must not stay hidden after it.
  if (!camerashow) HideOrShowUI(true);
  // A newer manager may have taken the place already; it must not be erased.
  if (Instance == this) Instance = nullptr;
}

// --- Modes ---

void UILogicMgr::ChangeMode(g_emUILogicMode mode, UIMainMenuListDef_Data* data, bool haveshift,
                            const List<Value>& objs) {
  // Checked before anything is touched, so an unknown number doesn't cost the current mode.
  GException::G_Assert(GetModeBase(mode), "no such mode");
  UpdateModeState(mode);
  auto map = World::Instance ? World::Instance->map.get() : nullptr;
  // On a map with an RNpc, selecting is replaced by the mode for a single character, whoever asked
  // for it.
  if (mode == g_emUILogicMode::Select && map && map->RNpc) mode = g_emUILogicMode::SingleNpc;
  // While the old one is left there is no mode, so that whatever its leaving sets off doesn't leave it again.
  auto old = GetCurMode();
  afterCancelling = {};
  Mode = {};
  if (old) {
    // With Mode empty, GetCurMode finds nothing; RemoveLeaveAct turns to leaving_ to reach the old
    // mode's actions.
    leaving_ = old;
    old->OnModeLeave();
  }
  // Leaving can itself have switched to some mode. That one is left, too, as the mode asked for
  // here wins.
  if (auto meanwhile = GetCurMode()) meanwhile->OnModeLeave();
  Mode = mode;
  auto now = GetCurMode();
  // Tells building that it follows upon itself, as when another thing to build is chosen.
  if (auto build = as<UILogicMode_Build>(now)) build->NoChangeMode = old == now;
  if (data && !data->Icon.empty()) now->icon = data->Icon;
  now->HaveShift = haveshift;
  if (mode != DefaultMode) ModeScreen::hideCandidates();  // those of the selection would lie over what is asked for
  answer([&] { now->OnModeEnter(objs); });
  if (data && mode != DefaultMode) {
    ModeScreen::headIcon(data->Icon);
    ModeScreen::lightOrder(data->Name);
  }
  // An individual order has a command of its own, since the mode's number alone wouldn't say which
  // order it was.
  if (mode == g_emUILogicMode::IndividualCommand) ReplayMgr::record<ReplayCommandOrder>(objs);
  // The way back follows from a key, or from a window that opens.
  if (mode <= g_emUILogicMode::Area && mode != DefaultMode) ReplayMgr::record<ReplayCommandChangeMode>(mode, objs);
}

void UILogicMgr::leaveMode() {
  // ChangeMode empties afterCancelling, so it is copied before the mode changes, and it runs last,
  // when the default mode is back.
  auto back = afterCancelling;
  CancelCurModeCMD();
  ToDefaultMode();
  if (back) back();
}

void UILogicMgr::UpdateModeState(g_emUILogicMode mode) { ModeScreen::showPageOf(mode); }
void UILogicMgr::SetPhoneUI() { ModeScreen::enterPicking(); }

// Only hiding can be turned down, and only when a script asks for it; showing always goes through.
// The root's visibility, its touch input and the map's icons change together.
void UILogicMgr::HideOrShowUI(bool v) {
  // The player is closing the program, or has broken out of what scripts show.
  if (!v && ScriptActs::now() && (GameWatch::Instance()->InQuitConfirm || UI::Root::instance()->brokenOut)) return;
  camerashow = v;
  UI::Root::instance()->set_visible(v);
  UI::Root::instance()->set_touchable(v);
  RenderPool::SetIconShow(v);
}

IBasicMode* UILogicMgr::GetViewAndTestMode() const {
  // Falls back to BasicMode when the current mode is of another kind or there is none.
  auto current = as<IBasicMode>(GetCurMode());
  return current ? current : BasicMode.get();
}

void UILogicMgr::SetTopGraph(bool enable) {
  // Drawing is coarse only if both the caller and the player's quality setting do without the
  // finer one.
  Engine::Device::drawCoarsely(!enable && !PlayerSettings::GraphicsQuality.on());
}

void UILogicMgr::CancelCurModeCMD() {
  if (auto mode = GetCurMode()) mode->Cancel();
}
void UILogicMgr::AddLeaveAct(const Action<bool, bool>& act) {
  // With no current mode the action is dropped.
  if (auto mode = GetCurMode()) mode->onLeave += act;
}
void UILogicMgr::RemoveLeaveAct(const Action<bool, bool>& act) {
  auto mode = GetCurMode();
  if (!mode) mode = leaving_;  // an action may end itself
  if (mode) mode->onLeave -= act;
}

// --- The map's input ---

template <class F>
void UILogicMgr::tellModes(F&& notice) {
  notice(*m_Global);
  // Asked only after the global mode has been told: if that switched modes, the new one gets the
  // notice.
  if (auto mode = GetCurMode()) notice(*mode);
}

void UILogicMgr::OnMapBntDown(Vec3 pos, int key, int bnt) {
  if (UILogicModeBase::SelectLock || NoClick) return;
  tellModes([&](auto& mode) { mode.OnMapBntDown(pos, key, bnt); });
}

void UILogicMgr::OnMapClick(Vec3 pos, int key, int bnt) {
  if (UILogicModeBase::SelectLock || NoClick) return;
  // Both modes answer inside one recorded click, so a change of mode that it causes isn't taken
  // for input.
  answerPointer(g_emMouseOnMap::OnMapClick, pos, key, bnt,
                [&] { tellModes([&](auto& mode) { mode.OnClickMap(pos, key, bnt); }); });
}

// Other buttons than the left one move the map: that is all for the global mode.
void UILogicMgr::OnMapDragBegin(Vec3 pos, int key, int bnt) {
  // A drag refused here sets neither flag and reaches no mode.
  if (LockDrag) return;
  if (bnt == 0) {
    // draging2 stands for the current mode's share of a left drag, draging for the global mode's
    // share of any drag.
    draging2 = true;
    answerPointer(g_emMouseOnMap::OnMapDragBegin, pos, key, bnt, [&] { GetCurMode()->OnDragBegin(pos, key, bnt); });
  }
  draging = true;
  m_Global->OnDragBegin(pos, key, bnt);
}

void UILogicMgr::OnMapDraging(Vec3 pos, int key, int bnt) {
  if (draging2) {
    answerPointer(g_emMouseOnMap::OnMapDraging, pos, key, bnt, [&] { GetCurMode()->OnDraging(pos, key, bnt); });
  }
  if (draging) m_Global->OnDraging(pos, key, bnt);
}

void UILogicMgr::OnMapDragEnd(Vec3 pos, int key, int bnt) {
  if (LockDrag) return FixDraging();
  // The flag is cleared before the mode is told, so a handler that ends up here again doesn't end
  // the drag twice.
  if (bnt == 0 && std::exchange(draging2, false)) {
    answerPointer(g_emMouseOnMap::OnMapDragEnd, pos, key, bnt, [&] { GetCurMode()->OnDragEnd(pos, key, bnt); });
  }
  if (std::exchange(draging, false)) m_Global->OnDragEnd(pos, key, bnt);
}

void UILogicMgr::FixDraging() {
  // The modes get DisDragging instead of OnDragEnd, so no cell is reported as the drag's end.
  if (auto mode = GetCurMode()) mode->DisDragging();
  m_Global->DisDragging();
  draging = false;
}

void UILogicMgr::OnScroll(Vec2 offset) {
  tellModes([&](auto& mode) { mode.OnScroll(offset); });
}

void UILogicMgr::Step(float dt) {
  // The cell under the mouse comes from this layer; without it the modes get no step at all. The
  // two updates below depend on it likewise.
  if (auto layer = UI_WorldLayer::get_Instance())
    tellModes([&](auto& mode) { mode.OnModeStep(layer->MouseGridKey, dt); });
}

void UILogicMgr::OnUpdate(float dt) {
  if (auto layer = UI_WorldLayer::get_Instance())
    tellModes([&](auto& mode) { mode.OnUpdate(layer->MouseGridKey, dt); });
}

void UILogicMgr::OnLateUpdate() {
  if (auto layer = UI_WorldLayer::get_Instance())
    tellModes([&](auto& mode) { mode.OnLateUpdate(layer->MouseGridKey); });
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mgr.inc"
