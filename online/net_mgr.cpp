#include "online/net_mgr.h"

#include <ifaddrs.h>
#include <net/if.h>

#include "assets/tf_mgr.h"
#include "core/text/date.h"
#include "core/time/ticks.h"
#include "game/stage/stage.h"

namespace Tolvaran {

bool NetMgr::get_CheckInternetReachable() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return false;
  bool found = false;
  for (auto one = all; one; one = one->ifa_next)
    found |= one->ifa_addr && one->ifa_flags & IFF_RUNNING && !(one->ifa_flags & IFF_LOOPBACK);
  freeifaddrs(all);
  return found;
}

bool NetMgr::get_CheckNetErrTip() {
  if (get_CheckInternetReachable()) return false;
  Stage::Get().ShowTip(TFMgr::Get("网络错误,请检查网络稍后再试！"));
  return true;
}

bool NetMgr::CheckNetErrWnd(const Str& tipStr) {
  if (get_CheckInternetReachable()) return false;
  Stage::Get().ShowMessage(tipStr.empty() ? TFMgr::Get("网络错误,请检查网络稍后再试！") : tipStr);
  return true;
}

int64_t NetMgr::getTimeStamp() {
  return std::chrono::round<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch()).count();
}

Str NetMgr::GetLocalDateStrByUtcTicks(int64_t ticks) {
  return formatDate(timeOf(ticks), TFMgr::Get("yyyy年MM月dd日HH:mm:ss"));
}

}  // namespace Tolvaran

#include "online/net_mgr.inc"
