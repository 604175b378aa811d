#pragma once
#include "core/containers/singleton.h"

namespace Tolvaran {

// Whose saves and settings these are. Without a sign-in it is the player of this machine.
class UserMgr : public Object, public Singleton<UserMgr> {
  GAME_CLASS(UserMgr)
 public:
  static Str DwyUID;
  static Str DwyToken;
  static Str DwyUserName;

  static bool get_IsLogin() { return !DwyUID.empty(); }
  Str get_UserID() const;
  static Str MakeUserID();  // never empty, and the same for this player folder
  static Str get_ShowUserName();

  static UserMgr* get_Instance() { return Instance(); }
};

}  // namespace Tolvaran
