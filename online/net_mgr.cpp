/*
 * Tells whether there is a network, gives times as numbers and text, signs forms and lists errors
 * with a handler of their own. The two checks that tell the player return true when there is no
 * network, the reverse of get_CheckInternetReachable(). SpecialHttpErrorCode() has the same type
 * as NetHelper's CustomDealHttpErrCode, whose handlers run in place of a retry.
 */
#include "online/net_mgr.h"

#include <ifaddrs.h>
#include <net/if.h>

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/crypto/form_signature.h"
#include "core/crypto/key_settings.h"
#include "core/text/date.h"
#include "core/time/machine.h"
#include "core/time/ticks.h"
#include "game/g_env.h"
#include "game/stage/stage.h"
#include "online/net/dwy_net_message_helper.h"

namespace Tolvaran {

// A service on this machine needs no network.
static bool servedHere() {
  return GEnv::AccountAddress.sv().starts_with("http://127.0.0.1") ||
         GEnv::AccountAddress.sv().starts_with("http://localhost");
}

bool NetMgr::get_CheckInternetReachable() {
  if (servedHere()) return true;
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return false;
  bool found = false;
  // One running interface besides loopback is enough, which doesn't prove that the service can be
  // reached. ifa_addr may be null, so it is tested first.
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
  // Rounds to the nearest second and doesn't cut off: 10.6 gives 11.
  return std::chrono::round<std::chrono::seconds>(Machine::now().time_since_epoch()).count();
}

Str NetMgr::GetLocalDateStrByUtcTicks(int64_t ticks) {
  return formatDate(timeOf(ticks), ownText("yyyy年MM月dd日HH:mm:ss"));  // it tells saves apart
}

Str NetMgr::GetUtcDateStrByUtcTicks(int64_t ticks) {
  // Converts to universal time before formatting, which the local form above doesn't do.
  return formatDate(universalTime(timeOf(ticks)), TFMgr::Get("yyyy年MM月dd日HH:mm:ss"));
}

std::string NetMgr::GetSign(const std::map<std::string, std::string>& form) {
  return formSignature(form, KeySettings::current().ServiceShared);
}

const std::map<int, std::function<Task<>()>>& NetMgr::SpecialHttpErrorCode() {
  static const std::map<int, std::function<Task<>()>> codes{
      {435, OnTokenError}, {436, OnTokenError}, {446, OnTokenError}};
  return codes;
}

Task<> NetMgr::OnTokenError() {
  Ref<DwyNetMessageHelper> message = new DwyNetMessageHelper;
  co_await message->ShowError(TFMgr::Get("登录信息过期,即将退出游戏!"), false);
}

}  // namespace Tolvaran

#include "online/net_mgr.inc"
