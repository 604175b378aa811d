// What is left of the program's start when the menu appears. The player's data are read before, definitions with the
// first game.
#include "ui/windows/menu/wnd_main_menu.h"

#include "assets/tf_mgr.h"
#include "core/files/unread_files.h"
#include "core/text/convert.h"
#include "engine/app/app.h"
#include "game/game_watch.h"
#include "game/model_info_mgr.h"
#include "mods/mods_mgr.h"
#include "online/account/bs_client.h"
#include "online/net/waiting_box.h"
#include "online/player_data_mgr.h"
#include "save/cloud_save_mgr.h"
#include "save/globle_data_mgr.h"
#include "save/my_player_prefs.h"
#include "save/player_settings.h"
#include "ui/bindings/UI_FlagSelect.h"
#include "ui/framework/show_window.h"
#include "ui/windows/menu/lang_helper.h"
#include "ui/windows/menu/wnd_default_setting_show.h"
#include "ui/windows/mods/mod_reading.h"
#include "ui/windows/notices/wnd_notice.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

void Wnd_MainMenu::SetLoadText(const Str& text) {
  // Can be called at a time without a menu, or before its UI is made, and then does nothing.
  if (Instance && Instance->UIInfo) Instance->UIInfo->progressText()->set_text(text);
}

void Wnd_MainMenu::showTitle(bool waiting) {
  UIInfo->m_Desc->set_visible(waiting);
  // The flag is also the page: 1 while waiting, 0 for the usable menu.
  UIInfo->m_HideMenu->set_selectedIndex(waiting);
}

// The player's data can be read only when it is known whose they are.
void Wnd_MainMenu::signIn() {
  // Stays set through the whole sign-in: a successful login leads to InitSettings, and
  // _InitSettings clears it when the cloud check is over.
  InProgress = true;
  showTitle(true);
  SetLoadText(TFMgr::Get("正在连接服务器..."));
  BSClient::WaitInitThenLogin();
}

void Wnd_MainMenu::SDKLoginSuccess(List<Value>) {
  // This only starts the task; the two calls below don't wait for its cloud check.
  InitSettings();
  GameWatch::Instance()->StartMonoCoroutine(Wnd_Notice::CheckNewNotice());
  OnDevModeUpdate();
}

void Wnd_MainMenu::InitSettings() {
  InProgress = true;
  showTitle(true);
  GameWatch::Instance()->StartMonoCoroutine(_InitSettings(this));
}

// Takes the Ref by value, so the window outlives the waits even if Open replaces it meanwhile.
Task<> Wnd_MainMenu::_InitSettings(Ref<Wnd_MainMenu> menu) {
  SetLoadText(TFMgr::Get("更新用户存档"));
  try {
    GameWatch::Instance()->AwakeAchievement();
    co_await NextFrame();  // notices are to lie above the menu
    co_await CloudSaveMgr::Instance()->CheckAllCloud(true, /*needConfirmConflict=*/false);
  } catch (const std::exception& e) { UnreadFiles::note(e.what()); }  // the menu can be used all the same
  // Cleared before the test below, so the start counts as finished even when the menu was hidden
  // during the wait.
  InProgress = false;
  if (!menu->get_isShowing()) co_return;
  menu->showTitle(false);
  menu->showWhetherSaved();  // only now is it known whose saves count
  LangHelper::UpdateLanguage(menu->UIInfo->m_LagSelect);
  menu->lookForNews();
  // What follows is for somebody at the screen; an unattended run ends here and leaves the default
  // graphics unset too.
  if (!Engine::App::attended()) co_return;
  if (Str unread = UnreadFiles::takeAll(); !unread.empty())
    Prompt::tell(TFMgr::Get("有些文件现在读不了。它们保持原样，游戏先用默认的内容：\n{0}", {unread}));
  if (Str damaged = UnreadFiles::takeDamaged(); !damaged.empty())
    Prompt::tell(TFMgr::Get("有些文件坏了。它们改了名字留在原处，由新的文件代替：\n{0}", {damaged}));
  checkDefinitions();
  ModsMgr::Instance->ShowMsg();
  CheckDefaultGraphSetting(true);
}

void Wnd_MainMenu::lookForNews() {
  // The text is compared as a number: 1.25 against a stored 1.2 makes NeedShow 1.25, while an
  // equal or lower version leaves it alone.
  float version = toValue<float>(GameWatch::get_VersionText().sv());
  if (version > GlobleDataMgr::Instance->GetFloat("CurV")) NeedShow = version;
}

void Wnd_MainMenu::UpdateGotIt() {
  if (NeedShow <= 0) return;
  // Hands the version to CurV and sets NeedShow back to 0, so a second call returns at once.
  GlobleDataMgr::Instance->SetFloat("CurV", std::exchange(NeedShow, 0.f));
}

void Wnd_MainMenu::ResetSettings() {
  if (GameWatch::get_InGame()) {  // which stands on the definitions that it began with
    GameWatch::Instance()->ReloadSettings = true;
    return;
  }
  // Read first, because the task started next goes on to checkDefinitions and the messages of
  // ModsMgr.
  readMods();
  InitSettings();
}

void Wnd_MainMenu::RefushSetting(const Str& msg) { PlayerDataMgr::Instance()->AddTask(_RefushSetting(msg)); }

// msg is taken by value: the queued task goes on after RefushSetting has returned, when a
// reference could be stale.
Task<> Wnd_MainMenu::_RefushSetting(Str msg) {
  GameWatch::Instance()->ReloadSettings = true;  // the next game does it
  WaitingBox box(msg);
  co_await RealSeconds(0.5);
}

void Wnd_MainMenu::CheckDefaultGraphSetting(bool mustCheck) {
  // With mustCheck the defaults are set only while SetDefault is 0; without it they are set anew,
  // over the player's own choices.
  if (mustCheck && MyPlayerPrefs::GetInt("SetDefault") != 0) return;
  // Marked and saved before the machine is examined, so trouble further down doesn't repeat this
  // at each start.
  MyPlayerPrefs::SetInt("SetDefault", 1);
  MyPlayerPrefs::Save();
  ModelInfoMgr::InitData();
  Ref<ModelInfo> machine = ModelInfoMgr::GetModelInfo();
  float memory = machine->RAM;
  // A FixLevel above 0 decides alone: 1 to 4 give 0 to 3, higher ones stay at 3. Otherwise each
  // memory step reached adds one, so 3 gives 0, 4 gives 1, 8 gives 2 and 12 gives 3.
  int quality =
      machine->FixLevel > 0 ? std::min(machine->FixLevel - 1, 3) : (memory >= 4) + (memory >= 6) + (memory >= 12);
  // Both are 0 or 1, choices of a setting and not frames per second. Quality 1 has effects at the
  // lower frame rate; from 2 on both are raised.
  int frameRate = quality >= 2, effects = quality >= 1;
  PlayerSettings::GraphicsQuality.set(quality);
  PlayerSettings::MaxFPS.set(frameRate);
  MyPlayerPrefs::Save();
  PlayerSettings::LightOpen.set(effects);
  PlayerSettings::OpenNpcEffect.set(effects);
  GameWatch::Instance()->ChangeMaxFPS(frameRate);
  GameWatch::Instance()->SetBeginGraph();
  showWindow<Wnd_DefaultSettingShow>(memory <= 4);
}

}  // namespace Tolvaran
