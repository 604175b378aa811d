/*
 * Ties the pause buttons, speed buttons and speed lists of several windows to the one MainManager.
 * Register keeps each trio in a shared list, connects its clicks and listens once per EventMgr for
 * changes of speed. Clicks act on the manager, and the events lead to showSpeed, which notes why
 * the game stands and has UpdateInfo bring every trio into line. The notes about the pause are
 * shared by all windows, so a stop seen through one counts for a click in another.
 */
#include "ui/windows/hud/wnd_game_speed_btn.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "engine/app/time.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "game/world_debug_value.h"
#include "save/player_settings.h"
#include "ui/bindings/UI_GoStopButton.h"
#include "ui/bindings/UI_SpeedBtn.h"
#include "ui/bindings/UI_UpUi.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/prompt.h"
#include "ui/windows/scripted/script_window.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

using UI::InGame::UI_GoStopButton;
using UI::InGame::UI_SpeedBtn;

namespace {

// One disposed element makes the whole trio gone, and UpdateInfo drops it before touching the
// others.
struct Buttons {
  Ref<UI_GoStopButton> stop;
  Ref<UI_SpeedBtn> speed;
  Ref<UI::ListView> list;

  bool gone() const { return stop->get_disposed() || speed->get_disposed() || list->get_disposed(); }
};
std::vector<Buttons> infos;
Ref<EventMgr> heardFrom;  // each game has events of its own

// An adventure fixes the speed even while it is paused, whereas cannotPause gives way as soon as
// playerpause is set.
bool speedIsFixed() { return inAdventure(); }
// What has paused one all the same, such as a message, can be ended.
bool cannotPause() { return inAdventure() && !MainManager::Instance->playerpause; }

// The game may stop by itself while the player reaches for the pause button: his click must not start it again.
bool hasPlayerPaused = false, stands = false;
// The real time at which the game stopped by itself, or Never if a click may start it at once.
// hasJustStopped sets it to 0 when it is asked.
double standsSince = 0;

// Notes the beginning of each pause once. While syspause is above 0 nothing is noted, so the
// moment counts from when only the player's pause is left. When that ends, both flags are reset
// for the next one.
void watchPause() {
  constexpr double Never = -100;
  const auto& manager = *MainManager::Instance;
  if (!manager.playerpause) hasPlayerPaused = stands = false;
  if (stands || !manager.playerpause || manager.syspause > 0) return;
  stands = true;  // until it goes on, whatever is opened and closed meanwhile
  standsSince = hasPlayerPaused || inLesson() ? Never : Engine::Time::real();
}

bool hasJustStopped() {
  constexpr double Moment = 1;
  // A stop noted at 50.0 refuses a click at 50.4, as 0.4 is under a second. The exchange leaves 0
  // behind, so another click at 50.6 compares 50.6 and goes through.
  return Engine::Time::real() - std::exchange(standsSince, 0) < Moment;  // a second click is meant
}

// The handler for both speed events. The buttons are updated before the main window is looked for,
// because other windows have such buttons and must be right without it.
void showSpeed(Thing*, const List<Value>&) {
  if (!GameMain::Instance || GameMain::Instance->Destorying) return;
  watchPause();
  Wnd_GameSpeedBtn::UpdateInfo();
  if (MapCamera::Instance) MapCamera::Instance->RefreshCameraRender();
  auto window = Wnd_GameMain::get_HasInstance() ? Wnd_GameMain::get_Instance() : nullptr;
  if (!window || !window->UIInfo) return;
  bool running = MainManager::Instance->get_Runing();
  window->UIInfo->m_pauseicon->set_visible(!running);
  // Top speed that has been chosen but still waits for the start gets this note; once it runs,
  // topSpeedNote takes over.
  window->UIInfo->m_pauseNote->set_visible(MainManager::Instance->playerpause &&
                                           Wnd_GameSpeedBtn::get_SelectTopSpeed());
  window->UIInfo->topStrip()->m_color->set_selectedIndex(running);
  window->UIInfo->topSpeedNote()->set_visible(Wnd_GameSpeedBtn::get_InTopSpeedMode());
}

// A mod's window may hold the game as long as it is open.
bool isMadeByScriptsOpen() {
  auto root = UI::Root::instance();
  for (int i = 0; i < root->get_childCount(); ++i)
    if (as<ScriptWindow>(root->getChildAt(i))) return true;
  return false;
}

// The order of the cases decides. A hold by scripts alone, with no script window open to account
// for it, is ended first; UpdateInfo leaves the button ungreyed for just that case. Then come
// adventures, other holds by the system, the player's pause, and last the click that starts the
// game again.
void playOrPause(UI::Event*) {
  auto& manager = *MainManager::Instance;
  if (manager.isHeldByScriptsAlone() && !isMadeByScriptsOpen()) return manager.goOnAtOnce();
  if (cannotPause()) return;
  if (manager.syspause > 0) return Prompt::tip(TFMgr::Get("游戏在等你：先做完手上的事，或按右键、Esc作罢。"));
  if (!manager.playerpause) return Wnd_GameSpeedBtn::pauseForPlayer();
  if (hasJustStopped()) return Prompt::tip(TFMgr::Get("游戏刚才已经自己停下了。要继续，就再点一次。"));
  manager.Play(0, false);
}

// Choosing a speed while the game is paused only sets it; top speed always waits for the start.
void chooseSpeed(UI::Event* event) {
  if (speedIsFixed()) return;
  auto& manager = *MainManager::Instance;
  // This has to be read before Play, which can set the game going. Choosing 2 while paused plays
  // and pauses again with a tip; choosing top speed while running pauses without one.
  bool running = manager.get_Runing();
  manager.Play(float(event->sender->get_data().toDouble()), false);
  if (!running || Wnd_GameSpeedBtn::get_SelectTopSpeed()) Wnd_GameSpeedBtn::pauseForPlayer();
  if (!running && manager.syspause == 0 && !Wnd_GameSpeedBtn::get_SelectTopSpeed()) Wnd_GameSpeedBtn::tellOfPause();
  Wnd_GameSpeedBtn::UpdateInfo();
  // A list may be a popup or a plain child beside its button, depending on openOrClose, so both
  // ways of closing are needed.
  for (auto& info : infos) info.list->set_visible(false);
  UI::Root::instance()->hidePopup();
}

// Before all windows; only lessons look for it in its own place.
void openOrClose(UI::ListView* list, UI_SpeedBtn* button) {
  auto root = UI::Root::instance();
  if (!UI::Button::lockAll) {
    constexpr float EntryHeight = 38;
    list->setSize(button->get_width(), EntryHeight * float(list->get_childCount()));
    root->togglePopup(list, button);
    // togglePopup has either put the list into the root or taken it out, so its visibility follows
    // from its parent afterwards.
    return list->set_visible(list->get_parent() == root);
  }
  // In a lesson the list becomes a sibling of the button, right below it. It is hidden at first so
  // that the switch at the end shows it.
  if (!list->get_parent()) {
    button->get_parent()->addChild(list);
    list->setPosition(button->get_x(), button->get_y() + button->get_height());
    list->set_visible(false);
  }
  list->set_visible(!list->get_visible());
}

void toggleList(UI_SpeedBtn* button, UI::ListView* list, bool hasTopSpeed) {
  if (speedIsFixed() || button->get_greyed()) return;
  int replaced = WorldDebugValue::ReplaceSpeed3;
  // In the order of the list's entries, from the top. A ReplaceSpeed3 above 0 takes the place of
  // the greatest speed in the second one.
  const float speeds[] = {Wnd_GameSpeedBtn::TopSpeed, replaced > 0 ? float(replaced) : GameMain::get_MaxSpeed(), 2, 1};
  for (int i = 0; i < std::min(list->get_childCount(), 4); ++i) {
    auto entry = as<UI_SpeedBtn>(list->getChildAt(i));
    // chooseSpeed reads this value back, so it must hold the real TopSpeed, while SetBntSpeed
    // below wants -1 for the same entry.
    entry->set_data(speeds[i]);
    Wnd_GameSpeedBtn::SetBntSpeed(entry, i == 0 ? -1 : speeds[i]);
    if (i == 0) entry->set_visible(hasTopSpeed && PlayerSettings::OpenTopSpeedMode.on());
  }
  openOrClose(list, button);
}

}  // namespace

bool Wnd_GameSpeedBtn::get_SelectTopSpeed() {
  return MainManager::Instance && MainManager::Instance->gamespeed == TopSpeed;
}

// Being chosen is not enough: the setting must be on and the game running. get_SelectTopSpeed also
// tests the manager for null, so it has to come before get_Runing.
bool Wnd_GameSpeedBtn::get_InTopSpeedMode() {
  return PlayerSettings::OpenTopSpeedMode.on() && get_SelectTopSpeed() && MainManager::Instance->get_Runing();
}

void Wnd_GameSpeedBtn::pauseForPlayer() {
  // Set before the pause, so that watchPause finds it if the event comes at once. The pause then
  // counts as meant, and the next click ends it without delay.
  hasPlayerPaused = true;
  MainManager::Instance->Pause(false);
}

void Wnd_GameSpeedBtn::tellOfPause() { Prompt::tip(TFMgr::Get("眼下是暂停：点左边的圆钮继续。")); }

Str Wnd_GameSpeedBtn::tipOfPause() {
  return cannotPause()
             ? TFMgr::Get(
                   "历练途中不能暂停；按Esc打开菜单，时间便会停下。\n[keycode]GamePauseOrPlay[/keycode]  交谈或查看")
             : TFMgr::Get("游戏 暂停/继续\n[keycode]GamePauseOrPlay[/keycode]");
}

static Str tipOf(float speed) {
  if (speed <= -1) return TFMgr::Get("极速：时间飞快，不显示地图。选好后先停着，点击播放按钮便开始");
  return formatText(TFMgr::Get("{0}倍速\n[keycode]SpeedP[/keycode]  降低速度\n[keycode]SpeedN[/keycode]  提升速度"),
                    speed);
}

// Of the button that shows the present speed; nothing if it says no more than an entry of its list.
static Str tipOfPresent(float speed) {
  if (speedIsFixed()) return TFMgr::Get("历练途中用右边的箭头调快慢。");
  if (!MainManager::Instance->playerpause || speed <= -1) return {};
  return formatText(TFMgr::Get("{0}倍速，眼下暂停\n[keycode]GamePauseOrPlay[/keycode]  照这个速度继续\n"
                               "[keycode]SpeedN[/keycode]  从1倍速继续"),
                    speed);
}

// A speed of -1 stands for top speed. Whole speeds from 1 to 5 have pictures on pages 0 to 4, so 2
// picks page 1; others, such as 2.5 or 8, go to the page that shows the title as a number.
void Wnd_GameSpeedBtn::SetBntSpeed(UI_SpeedBtn* btn, float speed) {
  constexpr int TopPage = 5, NumberPage = 6;
  bool hasPicture = speed >= 1 && speed <= 5 && speed == std::floor(speed);
  btn->m_Speed->set_selectedIndex(speed <= -1 ? TopPage : hasPicture ? int(speed) - 1 : NumberPage);
  btn->set_title(speed > -1 ? Str(formatText("{0}", speed)) : Str());
  btn->set_tooltip(tipOf(speed));
}

// The same trio given twice is ignored, as its handlers would otherwise be added again and one
// click would act twice. Only entries that are in the list by now get chooseSpeed.
void Wnd_GameSpeedBtn::Register(UI_GoStopButton* stopBtn, UI_SpeedBtn* speedBtn, UI::ListView* speedList,
                                bool hasTopSpeed) {
  for (auto& info : infos)
    if (info.stop == stopBtn && info.speed == speedBtn && info.list == speedList) return;
  infos.push_back({stopBtn, speedBtn, speedList});
  for (int i = 0; i < speedList->get_childCount(); ++i)
    speedList->getChildAt(i)->onClick().add(UI::Handler(chooseSpeed));
  speedBtn->onClick().set([=] { toggleList(speedBtn, speedList, hasTopSpeed); });
  stopBtn->onClick().add(UI::Handler(playOrPause));
  UpdateInfo();
  // Windows register again and again during a game, but the events need one listener. Another
  // EventMgr is a new game and is subscribed to afresh.
  if (heardFrom == EventMgr::Instance) return;
  heardFrom = EventMgr::Instance;
  for (auto event : {g_emEvent::GameSpeedChange, g_emEvent::SysGameSpeedStateChange})
    heardFrom->RegisterEvent(event, EventMgr::EventHandler(showSpeed));
}

void Wnd_GameSpeedBtn::UpdateInfo() {
  std::erase_if(infos, [](const Buttons& info) { return info.gone(); });
  auto& manager = *MainManager::Instance;
  const float speed = get_SelectTopSpeed() ? -1 : manager.gamespeed;
  for (auto& info : infos) {
    SetBntSpeed(info.speed, speed);
    // SetBntSpeed has just set the tip of a list entry; this replaces it where there is more to
    // say, so it must come second.
    if (Str tip = tipOfPresent(speed); !tip.empty()) info.speed->set_tooltip(tip);
    info.stop->m_GoStop->set_selectedIndex(manager.get_Runing());
    info.stop->set_greyed((manager.syspause > 0 || cannotPause()) && !manager.isHeldByScriptsAlone());
    info.speed->set_greyed(manager.syspause > 0 || speedIsFixed());
  }
}

void Wnd_GameSpeedBtn::ResetSpeed(UI_GoStopButton* stopBtn, UI_SpeedBtn* speedBtn, UI::ListView* speedList) {
  if (get_SelectTopSpeed()) {
    speedList->set_visible(false);
    // The click runs toggleList, which writes the speeds into the entries. Only then can the loop
    // find the one that holds 1 and click it as the player would.
    speedBtn->click();
    for (int i = 0; i < speedList->get_childCount(); ++i)
      if (auto entry = as<UI_SpeedBtn>(speedList->getChildAt(i)); entry->get_data().toDouble() == 1) entry->click();
  }
  // The button switches between pause and play, so it is clicked only while the game runs.
  if (MainManager::Instance->get_Runing()) stopBtn->click();
}

// Takes the clicks off every registered trio and forgets them all. heardFrom stays as it is, so
// registering later in the same game does not subscribe to the events twice.
void Wnd_GameSpeedBtn::DisposeAll() {
  for (auto& info : infos) {
    info.speed->onClick().clear();
    info.stop->onClick().clear();
    for (int i = 0; i < info.list->get_childCount(); ++i) info.list->getChildAt(i)->onClick().clear();
  }
  infos.clear();
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_game_speed_btn.inc"
