#pragma once
#include "core/tasks/task.h"

namespace Tolvaran {

// Signs the player in when the menu first opens, if there is an account service; without one it lets the game begin.
class BSClient {
 public:
  static constexpr const char* Channel = "Android_i18n";
  static constexpr const char* OfAccount = "_google";  // ends the id of whoever has signed in

  static void Init();
  static bool get_IsSDKLogin();
  static bool get_IsLogin();
  static void WaitInitThenLogin();
  static void Login();
  static void OnLoginSuccess(const Str& uid, const Str& username, const Str& token);
  static void OnLoginFail();
  static void Logout();
  static void OnLogoutSuccess();
  static void Exit();
  static std::string GetDCIMPath();  // where pictures of the screen belong

  static Str uid, token, username;  // of the present sign-in
  static Str roleName;
  static Str lastUid;  // of the first sign-in of this run
  static inline bool isInit = false;

 private:
  static Task<> WaitOpenGame();
  static Task<> AfterLoginSuccess();
  static Task<> OnUserChange();
  static void ResetLoginInfo();
  static void LoginNextFrame();
};

}  // namespace Tolvaran
