#include "online/user_mgr.h"

#include <random>

#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/text/string_util.h"
#include "game/g_env.h"

namespace Tolvaran {

Str UserMgr::DwyUID;
Str UserMgr::DwyToken;
Str UserMgr::DwyUserName;

Str UserMgr::get_UserID() const { return GEnv::get_useSDKLogin() ? DwyUID : MakeUserID(); }

Str UserMgr::MakeUserID() {
  static std::pair<std::string, Str> known;  // file and id
  std::string file = GFileUtil::LocateFile("player.id");
  if (known.first == file) return known.second;
  auto written = readFile(file);
  if (!written || written->empty()) {
    std::random_device source;
    std::string bytes;
    for (int i = 0; i < 16; ++i) bytes += char(source());
    written = hexText(bytes);
    std::filesystem::create_directories(std::filesystem::path(file).parent_path());
    writeFile(file, *written);
  }
  known = {file, *written};
  return known.second;
}

Str UserMgr::get_ShowUserName() {
  if (DwyUserName.empty()) return nullptr;
  return replaceAll(DwyUserName.str(), "#" + DwyUID.str(), "");
}

}  // namespace Tolvaran

#include "online/user_mgr.inc"
