#pragma once
#include <map>

#include "core/containers/singleton.h"
#include "core/tasks/task.h"
#include "online/dwy_data_mgr_center.h"

namespace Tolvaran {

// The network as windows ask about it, what the account service has agreed upon with the game, and times as players
// read them.
class NetMgr : public DwyDataMgrBase, public Singleton<NetMgr> {
  GAME_CLASS(NetMgr)
 public:
  static bool get_CheckInternetReachable();
  // True, and the player is told, when there is no network.
  static bool get_CheckNetErrTip();
  static bool CheckNetErrWnd(const Str& tipStr = {});

  static int64_t getTimeStamp();  // seconds since 1970
  static Str GetLocalDateStrByUtcTicks(int64_t ticks);
  static Str GetUtcDateStrByUtcTicks(int64_t ticks);

  HIDDEN static std::string GetSign(const std::map<std::string, std::string>& form);
  // Errors of the account service that end a request in their own way
  HIDDEN static const std::map<int, std::function<Task<>()>>& SpecialHttpErrorCode();
  HIDDEN static Task<> OnTokenError();  // the sign-in has expired

  static NetMgr* get_Instance() { return Instance(); }
};

}  // namespace Tolvaran
