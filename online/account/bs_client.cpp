/*
 * Runs the sign-in as a chain: WaitInitThenLogin starts a coroutine that waits for isInit and
 * calls Login, whose callback leads to OnLoginSuccess or OnLoginFail. The first success of a run
 * fills in UserMgr and then lets the game go on; a later one with another id only asks for a
 * restart. Without the account service the chain goes straight to SDKLoginSuccess.
 */
#include "online/account/bs_client.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/there.h"
#include "core/log/log.h"
#include "core/system/device.h"
#include "engine/app/preferences.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "online/account/db_mgr.h"
#include "online/account/platform_account.h"
#include "online/net/dwy_net_message_helper.h"
#include "online/user_mgr.h"

namespace Tolvaran {

Str BSClient::uid, BSClient::token, BSClient::username, BSClient::roleName, BSClient::lastUid;

void BSClient::Init() {
  KLog::Dbg("BSClient_Init_useSDKLogin:{0}", GEnv::get_useSDKLogin());
  if (GEnv::get_useSDKLogin()) PlatformAccount::Init();
}

bool BSClient::get_IsSDKLogin() { return !uid.empty() && isInit; }
// After a first success uid is set at once, but DwyUID only two frames later in AfterLoginSuccess;
// in between only get_IsSDKLogin holds.
bool BSClient::get_IsLogin() { return get_IsSDKLogin() && !UserMgr::DwyUID.empty(); }

void BSClient::WaitInitThenLogin() {
  KLog::Dbg("BSClient_WaitInitThenLogin");
  GameWatch::Instance()->StartMonoCoroutine(WaitOpenGame());
}

Task<> BSClient::WaitOpenGame() {
  co_await NextFrame();
  if (!GEnv::get_useSDKLogin()) co_return GameWatch::SDKLoginSuccess();
  if (!isInit) Init();
  co_await Until([] { return isInit; });
  KLog::Dbg("BSClient_WaitOpenGame_before_login");
  Login();
}

void BSClient::Login() {
  KLog::Dbg("BSClient_Login");
  PlatformAccount::LoginWithCallback([](bool success, const Str& id, const Str& name) {
    KLog::Dbg("BSClient_LoginSuccessCallback success=>{0}", success);
    success ? OnLoginSuccess(id, name, "") : OnLoginFail();
  });
}

void BSClient::OnLoginSuccess(const Str& id, const Str& name, const Str& itsToken) {
  KLog::Dbg("BSClient_OnLoginSuccess_uid=>{0},lastUid=>{1}", id, lastUid);
  uid = id;
  username = name;
  token = itsToken;
  // ResetLoginInfo leaves lastUid alone, so a failed try in between doesn't let a second account
  // pass for the first.
  if (lastUid.empty()) {
    lastUid = uid;
    GameWatch::Instance()->StartMonoCoroutine(AfterLoginSuccess());
  } else if (uid != lastUid) {
    GameWatch::Instance()->StartMonoCoroutine(OnUserChange());
  }
}

Task<> BSClient::AfterLoginSuccess() {
  KLog::Dbg("BSClient_AfterLoginSuccess_start");
  co_await NextFrame();
  roleName = username;
  co_await NextFrame();
  // The id "7" becomes "7_google". PlatformAccount::nameOf looks for the folder of saves with the
  // same ending, so the two must agree.
  UserMgr::DwyUID = uid + OfAccount;
  UserMgr::DwyUserName = username;
  KLog::Dbg("GameJson:{0}", "{\"GameVersion\":\"" + std::to_string(GEnv::PackVersion) + "\",\"AssetVersion\":\"" +
                                GameWatch::get_VersionText().str() + "\"}");
  Engine::Preferences::set("DwyUserID", UserMgr::DwyUID.str());
  KLog::Dbg("BSClient_AfterLoginSuccess_end");
  GameWatch::SDKLoginSuccess();
}

// The first account stays in use until the game is started again.
Task<> BSClient::OnUserChange() {
  Ref<DwyNetMessageHelper> message = new DwyNetMessageHelper;
  co_await message->ShowError(TFMgr::Get("账号变更,请重新启动游戏!"), false);
}

void BSClient::OnLoginFail() {
  ResetLoginInfo();
  LoginNextFrame();
}

void BSClient::ResetLoginInfo() { uid = token = username = UserMgr::DwyUID = nullptr; }

void BSClient::LoginNextFrame() {
  // Nothing is tried again by itself: the stage gets the text and an action, which signs in anew
  // on true and quits on false.
  Str text = TFMgr::Get("登陆失败，请退出游戏并确认否正确登录了Google Play Games相关服务!");
  Action<bool> answer = [](bool again) { again ? Login() : GameWatch::QuitApplication(); };
  Stage::Get().Changed("not signed in", List<Value>{Value(text), Value(answer)});
}

void BSClient::Logout() {
  if (!GEnv::get_useSDKLogin()) return;
  PlatformAccount::Logout();
  DBMgr::Logout();
}

void BSClient::OnLogoutSuccess() {
  ResetLoginInfo();
  // The answer is ignored, as there is nothing to retry: either one quits.
  Action<bool> quit = [](bool) { GameWatch::QuitApplication(); };
  constexpr bool CanRetry = false;
  Stage::Get().Changed("service failed",
                       List<Value>{Value(TFMgr::Get("退出成功，请重启游戏")), Value(CanRetry), Value(quit)});
}

void BSClient::Exit() {
  if (GEnv::get_useSDKLogin()) PlatformAccount::ExitGame();
}

std::string BSClient::GetDCIMPath() {
  std::string pictures = GAndroidFunc::getDCIMPath(), own = pictures + "/ScreenShots";
  // The subfolder is used only if it's there already; it isn't made here.
  return isFolder(own) ? own : pictures;
}

}  // namespace Tolvaran
