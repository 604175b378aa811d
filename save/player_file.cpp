#include "save/player_file.h"

#include "core/crypto/crypto.h"
#include "core/files/file_util.h"
#include "core/files/record_file.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/text/date.h"
#include "core/text/unicode.h"
#include "core/time/machine.h"
#include "online/user_mgr.h"
#include "save/globle_data_mgr.h"

namespace Tolvaran {

std::optional<PlayerFile> PlayerFile::read(const Str& path, std::string_view key) {
  auto bytes = RecordFile::read(path.str());
  if (!bytes) return std::nullopt;
  PlayerFile file;
  int length = 0;
  file.head = GameUlt::LoadFileHead(*bytes, length);
  file.text = AES::Decrypt2Str(trimmed(std::string_view(*bytes).substr(length)), key);
  return file;
}

bool PlayerFile::isMine() const {
  Str me = GameUlt::get_FileHeadUserID();
  return !head || me.empty() || UserMgr::Instance()->mayUse(head->UserID);
}

void PlayerFile::write(const Str& path, std::string_view key) {
  if (!head) head = new GameUlt::FileHead;
  refuseOverfull(text);
  makeFolders(std::filesystem::path(path.str()).parent_path());
  RecordFile::write(path.str(), GameUlt::RewriteFileHead(head, 0, AES::Encrypt(text, key)));
}

void PlayerFile::keepAll() {
  namespace fs = std::filesystem;
  const fs::path saves = GlobleDataMgr::get_path().str(),
                 kept = saves / "BeforeMods" / formatDate(Machine::now(), "yyyy-MM-dd");
  const auto first = fs::copy_options::skip_existing;
  try {
    makeFolders(kept.string());
    for (auto& entry : fs::directory_iterator(saves))
      if (entry.is_regular_file()) fs::copy_file(entry, kept / entry.path().filename(), first);
    if (isFolder(saves / "PlayerData"))
      fs::copy(saves / "PlayerData", kept / "PlayerData", first | fs::copy_options::recursive);
  } catch (const fs::filesystem_error& e) { KLog::Err("{0}", e.what()); }
}

}  // namespace Tolvaran
