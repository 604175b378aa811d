#pragma once

namespace Tolvaran {

// The network as windows ask about it, and times as they show them.
class NetMgr : public Object {
  GAME_CLASS(NetMgr)
 public:
  static bool get_CheckInternetReachable();
  // True, and the player is told, when there is no network.
  static bool get_CheckNetErrTip();
  static bool CheckNetErrWnd(const Str& tipStr = {});

  static int64_t getTimeStamp();  // seconds since 1970
  static Str GetLocalDateStrByUtcTicks(int64_t ticks);
};

}  // namespace Tolvaran
