/*
 * Tells whose data is in use: DwyUID when the SDK login is on, else the fixed id "local". Files of
 * either, and those with a made-up id, pass mayUse.
 */
#include "online/user_mgr.h"

#include "core/text/string_util.h"
#include "game/g_env.h"

namespace Tolvaran {

Str UserMgr::DwyUID;
Str UserMgr::DwyToken;
Str UserMgr::DwyUserName;

Str UserMgr::get_UserID() const { return GEnv::get_useSDKLogin() ? DwyUID : MakeUserID(); }

Str UserMgr::MakeUserID() { return "local"; }

bool UserMgr::mayUse(const Str& owner) const {
  // The first versions made up 32 hexadecimal digits for each machine.
  bool madeUp = owner.size() == 32 && owner.sv().find_first_not_of("0123456789abcdefABCDEF") == std::string_view::npos;
  return owner == get_UserID() || owner == MakeUserID() || madeUp;
}

Str UserMgr::get_ShowUserName() {
  if (DwyUserName.empty()) return nullptr;
  // With DwyUID "12", the name "Ann#12" is shown as "Ann".
  return replaceAll(DwyUserName.str(), "#" + DwyUID.str(), "");
}

}  // namespace Tolvaran

#include "online/user_mgr.inc"
