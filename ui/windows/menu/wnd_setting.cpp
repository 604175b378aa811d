/*
 * Fills the widgets from the stored settings at each show and writes them back on apply or on
 * hiding. options() ties widgets to their settings, and loops over it do the loading, storing and
 * resetting. Volumes, background, filter and a few lists act at once through their own listeners.
 * What the widgets show wins when the window closes, so code that changes a setting while it is
 * open must refill them as well.
 */
#include "ui/windows/menu/wnd_setting.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "engine/app/preferences.h"
#include "engine/draw/device.h"
#include "game/define/game_define.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "map/enums/tile_map_type.h"
#include "save/globle_data_mgr.h"
#include "save/my_player_prefs.h"
#include "story/messages/message_mgr.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_FlagSelect.h"
#include "ui/bindings/UI_SliderHComponet.h"
#include "ui/bindings/UI_SliderHCompont_Bar.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_gameplaysetting.h"
#include "ui/bindings/UI_gameshowsetting.h"
#include "ui/bindings/UI_gamesystemsetting.h"
#include "ui/framework/show_window.h"
#include "ui/framework/slider_h_common.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/menu/bg_info.h"
#include "ui/windows/menu/lang_helper.h"
#include "ui/windows/menu/wnd_input_panel.h"
#include "ui/windows/menu/wnd_main_menu.h"
#include "ui/windows/prompt.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"

namespace Tolvaran {

// MusicOff is the slider's end, one step past 30, which reads as 3 days; UsualMusicPause reads as
// 0.5 days. HighFrameRate is the place of 高帧率 in the list that initLists builds, so the two must
// change together.
constexpr int MusicOff = 31, UsualMusicPause = 5, HighFrameRate = 2;

// --- One option ---

int Wnd_Setting::Option::shown() const {
  // With nothing selected the index is -1, which counts as the first choice.
  if (auto list = dynamic_cast<UI::ListView*>(widget)) return std::max(list->get_selectedIndex(), 0);
  // An option's widget has to be a ListView or a ComboBox: this cast is taken to succeed.
  return std::max(dynamic_cast<UI::ComboBox*>(widget)->get_selectedIndex(), 0);
}

// A stored value beyond the choices falls on the last one: 5 among 3 choices selects index 2. The
// inner max keeps the upper bound at 0 for an empty list, since std::clamp needs its bounds in
// order.
void Wnd_Setting::Option::show(int index) const {
  if (auto list = dynamic_cast<UI::ListView*>(widget))
    list->set_selectedIndex(std::clamp(index, 0, std::max(list->get_numItems() - 1, 0)));
  else if (auto box = dynamic_cast<UI::ComboBox*>(widget))
    box->set_selectedIndex(std::clamp(index, 0, std::max(box->get_items().Count() - 1, 0)));
}

// Reversed, a setting that is on shows as index 0, and index 0 is stored as 1, so showing and
// storing undo each other.
int Wnd_Setting::Option::stored() const { return reversed ? !setting.on() : setting.get(); }
void Wnd_Setting::Option::store() const { setting.set(reversed ? shown() == 0 : shown()); }

// An option without special effects needs an entry only here, because loading, storing and
// resetting loop over this table. The widget also serves as the key by which storeAtOnce and
// SetSetting recognise an option.
std::vector<Wnd_Setting::Option> Wnd_Setting::options() const {
  auto& play = *UIInfo->playPage();
  auto& show = *UIInfo->displayPage();
  using namespace PlayerSettings;
  return {
      {play.lessonVoices(), CloseTeachVoice, true},
      {play.temperatureUnit(), TemperatureFormat},
      {play.peopleLabels(), ShowNpcHud},
      {.widget = play.taskProgress(), .setting = ShowMiniTask, .keptByReset = true},
      {play.titles(), ShowTitleHud},
      {play.topSpeed(), MaxSpeed},
      {play.clock(), ShowTime},
      {play.lingGain(), ShowLingAdd},
      {play.m_save, AutoSave},
      {play.buildLines(), ShowBuildLine},
      {play.memoryBubbles(), MemoryBubble},
      {play.peopleOrder(), NpcSortType},
      {play.cellMark(), MapMouseIcon},
      {play.pauseInWindows(), UIPauseGame},
      {play.overlapChoice(), UITargetSelect},
      {play.headMode(), NpcHeadMode},
      {play.extremeSpeed(), OpenTopSpeedMode},
      {.widget = play.unseenFights(), .setting = FightRenderless, .keptByReset = true},
      {show.quality(), GraphicsQuality},
      {show.filters(), CameraEffect},
      {show.frameRates(), MaxFPS},
      {show.lights(), LightOpen},
      {show.hiddenRoofs(), HideRoof},
      {show.peopleEffects(), OpenNpcEffect},
      {show.plainPeople(), HideNpcShow},
      {.widget = show.buttonCaptions(), .setting = MainTitleShow, .keptByReset = true},
  };
}

// --- The window ---

void Wnd_Setting::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  set_closeButton(info.m_frame->closeButton());
  info.applyButton()->onClick().add([this] {
    SetSetting();
    Wnd_PublicTips::PopupToCenterWaitSimple(TFMgr::Get("设置已经生效。"), 2);  // nothing else changes in the window
  });
  info.defaultsButton()->onClick().add(this, &Wnd_Setting::RestoreDefaults);
  info.keysButton()->onClick().add([] { showWindow<Wnd_InputPanel>(); });
  initVolumes();
  initLists();
  CenterOn(Root::instance(), true);
}

void Wnd_Setting::initVolumes() {
  auto& sound = *UIInfo->soundPage();
  Wnd_SliderHCommon::Init(sound.m_BGM, UI::ProgressTitle::None, true, 1, {}, true);
  sound.m_BGM->bar()->set_max(MusicOff);
  sound.m_BGM->bar()->onChanged().add(this, &Wnd_Setting::showMusicPause);
  for (auto slider : {sound.m_music, sound.m_voice}) {
    Wnd_SliderHCommon::Init(slider, UI::ProgressTitle::Percent, true, 1, {}, false);
    slider->bar()->set_max(100);
  }
  // The slider runs from 0 to 100 and the volume from 0 to 1, so 50 sets 0.5 as soon as the slider
  // changes.
  sound.m_music->bar()->onChanged().add(
      [bar = sound.m_music->bar().get()] { GameWatch::Instance()->ChangeMusicVolume(bar->get_value() / 100, true); });
  sound.m_voice->bar()->onChanged().add(
      [bar = sound.m_voice->bar().get()] { GameWatch::Instance()->ChangeVoiceVolume(bar->get_value() / 100); });
}

void Wnd_Setting::initLists() {
  auto& show = *UIInfo->displayPage();
  auto rates = List<Str>::make();
  for (auto rate : {"省电", "普通", "高帧率"}) rates.Add(TFMgr::Get(rate));
  show.frameRates()->set_items(rates);
  // This only tells the player; the rate itself takes effect in SetSetting through ChangeMaxFPS.
  show.frameRates()->onChanged().add([box = show.frameRates().get()] {
    if (box->get_selectedIndex() == HighFrameRate) Prompt::tell(TFMgr::Get("高帧率下体验会更加流畅，但是会增加耗电。"));
  });
  UIInfo->playPage()->resetHintsButton()->onClick().add([] {
    Prompt::confirm(ownText("确定要重置教学提示吗？"), [] {
      GlobleDataMgr::Instance->ClearMiniHelp();
      Prompt::tell(TFMgr::Get("教学提示已经重置！"));
    });
  });

  auto filters = List<Str>::make(), landscapes = List<Str>::make();
  for (auto& filter : GameDefine::CameraEffect) filters.Add(filter[0]);
  show.filters()->set_items(filters);
  // The choice is stored first, then put on the camera by its index in GameDefine::CameraEffect,
  // if there is a camera.
  show.filters()->onChanged().add([this, filter = show.filters().get()] {
    storeAtOnce(filter);
    if (MapCamera::Instance) MapCamera::Instance->ChangeCameraEffect(filter->get_selectedIndex());
  });
  for (UI::ListView* list : {show.quality(), show.lights(), show.hiddenRoofs(), UIInfo->playPage()->temperatureUnit()})
    list->onClickItem().add([this, list] { storeAtOnce(list); });
  for (auto name : BGInfo::bgSelects) landscapes.Add(TFMgr::Get(name));
  auto background = UIInfo->soundPage()->backgrounds().get();
  background->set_items(landscapes);
  background->onChanged().add([this, background] { chooseBackground(background->get_selectedIndex()); });
}

// Settings that change the picture take effect at once.
void Wnd_Setting::storeAtOnce(UI::Element* widget) {
  // Stores this one option and leaves the rest to SetSetting, so other widgets may still differ
  // from their settings.
  for (auto& option : options())
    if (option.widget == widget) option.store();
  showInGame();
}

// Most settings are read anew whenever they are needed; these are not.
void Wnd_Setting::showInGame() {
  Engine::Device::drawCoarsely(!PlayerSettings::GraphicsQuality.on());
  // The game screen and the map need not exist while this window is open, so each is tested on its
  // own.
  if (auto screen = Wnd_GameMain::get_Ready()) {
    screen->isDirty = true;
    screen->set_NpcSortType(PlayerSettings::NpcSortType.get());
    screen->UpdateGridInfo(true);
  }
  if (MapRender::Instance)
    MapRender::Instance->GetTilemap(g_emTileMapType::PlantBuildingRoof)->visible = PlayerSettings::HideRoof.on();
}

// The background is kept in the engine's preferences, apart from options(), and is saved here
// because SetSetting doesn't write it.
void Wnd_Setting::chooseBackground(int choice) {
  Engine::Preferences::set(BGInfo::PreferenceKey, choice);
  Engine::Preferences::save();
  if (Wnd_MainMenu::Instance) Wnd_MainMenu::Instance->ChangeBG(choice);
}

void Wnd_Setting::OnShown(const Objects& objs) {
  SingletonWindowEx::OnShown(objs);
  // Set at each show because the one window serves the menu and a running game alike; it is modal
  // only outside a game.
  set_modal(!GameWatch::get_InGame());
}

void Wnd_Setting::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  for (auto& option : options()) option.show(option.stored());
  auto& sound = *UIInfo->soundPage();
  // Volumes are stored from 0 to 1; without a stored one, 0.5 puts the slider at 50.
  sound.m_music->bar()->set_value(GlobleDataMgr::Instance->GetFloat("Music", 0.5f) * 100);
  sound.m_voice->bar()->set_value(GlobleDataMgr::Instance->GetFloat("Voice", 0.5f) * 100);
  sound.m_BGM->bar()->set_value(GameWatch::Instance()->GetBGMPlayTime());
  // Called directly, so the title is right even if the slider already stood at this value and
  // reports no change.
  showMusicPause();
  sound.backgrounds()->set_selectedIndex(BGInfo::chosen());
  LangHelper::UpdateLanguage(UIInfo->m_LagSelect);
}

void Wnd_Setting::OnHide() {
  // Closing keeps the changes, with or without a click on apply.
  SetSetting();
  SingletonWindowEx::OnHide();
}

void Wnd_Setting::showMusicPause() {
  auto& slider = *UIInfo->soundPage()->m_BGM;
  // Steps are tenths of a day: 5 gives 0.5. The two ends replace that text, 0 with 持续 and 31 with
  // 关闭.
  float value = std::nearbyint(slider.bar()->get_value());
  Str text = formatText(TFMgr::Get("{0}天"), value / 10);
  if (value == 0) text = TFMgr::Get("持续");
  if (value >= MusicOff) text = TFMgr::Get("关闭");
  slider.m_title->set_text(text);
}

void Wnd_Setting::SetSetting() {
  auto& play = *UIInfo->playPage();
  bool speedChanged = false, fightsChanged = false;
  // The loop below stores the new head mode, so the one before can be remembered only if this runs
  // first.
  Wnd_GameMain::set_NpcHeadMode(std::max(play.headMode()->get_selectedIndex(), 0));  // remembers the one before
  for (auto& option : options()) {
    // Compare before storing; afterwards the two are equal and no change would be seen.
    bool changed = option.shown() != option.stored();
    speedChanged |= changed && (option.widget == play.topSpeed() || option.widget == play.extremeSpeed());
    fightsChanged |= changed && option.widget == play.unseenFights();
    option.store();
  }
  if (fightsChanged) {
    if (play.unseenFights()->get_selectedIndex() <= 0 && MessageMgr::Instance)
      MessageMgr::Instance->tempFightRenderless = false;
    if (MapCamera::Instance) MapCamera::Instance->RefreshCameraRender();
  }
  // The game goes back to speed 1 and runs on only if a speed option changed; otherwise closing
  // the window leaves speed and pause alone.
  if (speedChanged && MainManager::Instance) {
    MainManager::Instance->ChangeSpeed(1);
    MainManager::Instance->Pause(false);
  }
  auto watch = GameWatch::Instance();
  watch->ChangeMaxFPS(UIInfo->displayPage()->frameRates()->get_selectedIndex());
  watch->SetCursor();
  watch->SetBGMPlayTime(int(UIInfo->soundPage()->m_BGM->bar()->get_value()));
  // Both stores are written out only after the values above have been set.
  GlobleDataMgr::SaveData();
  MyPlayerPrefs::Save();
  showInGame();
}

void Wnd_Setting::RestoreDefaults() {
  // Forgetting a setting brings back its default; those marked keptByReset stay as stored.
  for (auto& option : options()) {
    if (!option.keptByReset) option.setting.forget();
  }
  for (auto key : {"AudioBackground", "SystemCursor"}) GlobleDataMgr::Instance->DeleteKey(key);
  // Done here because the refill below leaves SetSetting no difference in the speed options to
  // notice.
  if (MainManager::Instance) {
    MainManager::Instance->ChangeSpeed(1);
    MainManager::Instance->Pause(false);
  }
  auto watch = GameWatch::Instance();
  watch->ChangeMusicVolume(0.5f, true);
  watch->ChangeVoiceVolume(0.5f);
  watch->SetBGMPlayTime(UsualMusicPause);
  if (MapCamera::Instance) MapCamera::Instance->ChangeCameraEffect(0);
  chooseBackground(0);
  // The widgets must show the defaults now, or SetSetting would write their old values back when
  // the window closes.
  OnShowUpdate({});
  showInGame();
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_setting.inc"
