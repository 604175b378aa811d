#include "ui/windows/hud/hot_keys.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/enums/game_mode.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "game/world_debug_value.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "ui/bindings/UI_Bnt_Saving.h"
#include "ui/bindings/UI_Button_Cancel.h"
#include "ui/bindings/UI_Button_Do.h"
#include "ui/bindings/UI_Button_jia01.h"
#include "ui/bindings/UI_GameMainMiniBtnList.h"
#include "ui/bindings/UI_GameSpeedBtns.h"
#include "ui/bindings/UI_GoStopButton.h"
#include "ui/bindings/UI_WndBnt_MenuBuild.h"
#include "ui/bindings/UI_WndBnt_Menu_a.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_select.h"
#include "ui/windows/guide/handbook_windows.h"
#include "ui/windows/guide/wnd_help.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_immerse_cmd.h"
#include "uikit/interface.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

namespace {

bool pressed(const Str& binding) { return InputMgr::Instance->GetInputKeyDown(binding); }

// For what stays beyond this game: there a mod's binding doesn't stand for the game's. Its key may be any other that
// the player presses all the time.
bool pressedItself(const Str& binding) {
  InputKeyData* known = InputMgr::Instance->GetInputKeyData(binding);
  return known && known->mod.empty() && pressed(binding);
}

// A key does no more than a click on its button could.
void standFor(const Str& binding, Element* element) {
  auto button = as<UI::Button>(element);
  if (pressed(binding) && button && button->get_showing() && button->get_touchable()) button->click();
}

void selectNextPerson() {
  auto people = World::Instance->map->Things->GetPlayerActiveNpcs();
  if (people.empty()) return;
  auto& selection = *UILogicMgr::Instance->BasicMode;
  Ref<Npc> next = people[(people.IndexOf(as<Npc>(selection.get_CurSelectThing())) + 1) % people.Count()];
  selection.SelectThing(next);
  if (next->AtG && MapCamera::Instance) MapCamera::Instance->turnTo(next->Key);
}

// The hardest challenge is only saved on purpose. The sandbox has a save, but no button for it.
void saveQuickly(Wnd_GameMain& screen) {
  const g_emGameMode mode = World::Instance->GameMode;
  if (WorldDebugValue::ForbidF9Save || mode == g_emGameMode::HardCore || !pressedItself("QuickSave")) return;
  if (mode != g_emGameMode::Build)
    standFor("QuickSave", screen.UIInfo->m_saving);
  else
    screen.UIInfo->m_saving->click();
}

void useMap(Wnd_GameMain& screen) {
  auto& info = *screen.UIInfo;
  if (Str entry = menuEntryOfKey(); !entry.empty()) {
    Element* button = info.m_MainMenu->getChild(entry);
    if (!button || (button->get_showing() && !button->get_greyed())) screen.UpdateMainList(entry);
    return;
  }
  saveQuickly(screen);
  standFor("Search", info.m_searchbnt);
  standFor("Help", info.m_MiniBtns->m_helpBtn);
  if (pressed("MinMap")) screen.UpdateMainList("Map");
  if (pressed("ShowElement")) screen.UpdateMainList("Element");

  auto& logic = *UILogicMgr::Instance;
  if (logic.Mode == logic.DefaultMode && pressed("SwichNpc")) selectNextPerson();
  int page = info.m_GameMode->get_selectedIndex();
  if (page != Wnd_GameMain::Playing && page != Wnd_GameMain::InMode) return;
  if (pressed("RepeatBuild")) logic.ChangeMode(g_emUILogicMode::Build);
  for (const char* order :
       {"Mine", "Log", "Cutoff", "Harvest", "Hunting", "Explore", "Melting", "RemoveFloor", "CancelCMD"})
    if (pressed(order)) screen.SelectCMD(order);
}

bool isHidden = false;  // by the player; lessons and photographs hide the interface, too
int heldBefore = 0;     // what held the game then already, such as an order that is being given

// He gets it back by the same key, and when the game waits for him.
void showInterface() {
  auto root = Root::instance();
  isHidden = isHidden && !root->get_visible();
  const int held = MainManager::Instance->syspause;
  heldBefore = isHidden ? std::min(heldBefore, held) : held;
  const bool waits = !GameWatch::Instance()->Saving && (root->get_hasModalWindow() || held > heldBefore);
  if (isHidden && (waits || pressed("ShowOrHide"))) UILogicMgr::Instance->HideOrShowUI(true);
}

void changeView(Wnd_GameMain& screen) {
  if (!isHidden && pressed("ShowOrHide")) UILogicMgr::Instance->HideOrShowUI(!(isHidden = true));
  if (pressedItself("SwitchWMShow")) screen.set_ShowWorker(!screen.get_ShowWorker());
  if (pressedItself("SwitchNMShow")) screen.set_ShowDisciple(!screen.get_ShowDisciple());
  if (pressedItself("SimpleMode"))
    Wnd_GameMain::get_NpcHeadMode() != 0 ? Wnd_GameMain::set_NpcHeadMode(0) : Wnd_GameMain::ReturnNormalMode();
}

void changePace(Wnd_GameMain& screen) {
  standFor("GamePauseOrPlay", screen.UIInfo->speedPanel()->m_goStopBtn);
  if (pressed("SpeedP")) screen.SpeedP();
  if (pressed("SpeedN")) screen.SpeedN();
}

// What is laid out on the map can be moved by a cell, and confirmed.
void layOut(Wnd_GameMain& screen) {
  Element *confirm = screen.UIInfo->confirmButton(), *pick = screen.UIInfo->moreButton();
  standFor("Confirm", confirm->get_visible() ? confirm : pick);
  standFor("Redraw", screen.UIInfo->cancelButton());
  ArrowButtons::moveBy({float(pressed("PlaceRight")) - float(pressed("PlaceLeft")),
                        float(pressed("PlaceUp")) - float(pressed("PlaceDown"))});
}

}  // namespace

void pressHotKeys(Wnd_GameMain& screen) {
  auto root = Root::instance();
  auto keys = InputMgr::Instance.get();
  if (keys) showInterface();
  if (!keys || keys->_keyDownDicList.empty() || keys->get_OpenState() || UI::Interface::isTyping() ||
      root->get_hasModalWindow())
    return;
  if (auto bar = Wnd_ImmerseCMD::shown()) standFor("Confirm", bar->UIInfo->confirmButton());
  if (!screen.UIInfo->get_visible()) return;
  if (UILogicMgr::Instance->DefaultMode == g_emUILogicMode::RPG) return;  // an adventure has keys of its own
  if (pressed("Help") && as<Wnd_Help>(screen.LastWin)) return screen.LastWin->Hide();
  if (as<Wnd_AllIllustratedHandWindow>(screen.LastWin)) {  // it lets the game go on, but hides the map
    if (pressed("IllHand")) return screen.LastWin->Hide();
    return changePace(screen);
  }
  layOut(screen);
  if (screen.builduistop || (screen.LastWin && !screen.LastWin->clickback))
    return screen.DisSelect(menuEntryOfKey());  // the key that has opened it closes it too
  changePace(screen);
  changeView(screen);
  useMap(screen);
}

Str withHotKey(const Str& tip, const Str& binding) {
  Str keys = InputMgr::captionOf(binding);
  return keys.empty() ? tip : Str(formatText("{0}\n{1}: {2}", tip, TFMgr::Get("快捷键"), keys));
}

}  // namespace Tolvaran
