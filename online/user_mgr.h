#pragma once
#include "core/containers/singleton.h"

namespace Tolvaran {

// The account that saves and settings belong to. Without a sign-in they belong to none.
class UserMgr : public Object, public Singleton<UserMgr> {
  GAME_CLASS(UserMgr)
 public:
  static Str DwyUID;
  HIDDEN static Str DwyToken;
  static Str DwyUserName;

  static bool get_IsLogin() { return !DwyUID.empty(); }
  Str get_UserID() const;
  static Str MakeUserID();  // of whoever plays without an account: the same on every machine
  // Whether a file with this id in its head may be read. What was made without an account is anybody's.
  bool mayUse(const Str& owner) const;
  static Str get_ShowUserName();

  static UserMgr* get_Instance() { return Instance(); }
};

}  // namespace Tolvaran
