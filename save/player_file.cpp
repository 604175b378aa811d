#include "save/player_file.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/record_file.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/text/date.h"
#include "core/text/unicode.h"
#include "core/time/machine.h"
#include "game/stage/stage.h"
#include "online/user_mgr.h"
#include "save/globle_data_mgr.h"
#include "save/my_player_prefs.h"

namespace Tolvaran {

namespace fs = std::filesystem;

std::optional<PlayerFile> PlayerFile::read(const Str& path, std::string_view key) {
  auto bytes = RecordFile::read(path.str());
  return bytes ? std::optional(of(*bytes, key)) : std::nullopt;
}

PlayerFile PlayerFile::of(const std::string& bytes, std::string_view key) {
  PlayerFile file;
  int length = 0;
  file.head = GameUlt::LoadFileHead(bytes, length);
  file.text = AES::Decrypt2Str(trimmed(std::string_view(bytes).substr(length)), key);
  return file;
}

bool PlayerFile::isMine() const {
  Str me = GameUlt::get_FileHeadUserID();
  return !head || me.empty() || UserMgr::Instance()->mayUse(head->UserID);
}

void PlayerFile::write(const Str& path, std::string_view key) {
  if (!head) head = new GameUlt::FileHead;
  makeFolders(std::filesystem::path(path.str()).parent_path());
  RecordFile::write(path.str(), GameUlt::RewriteFileHead(head, 0, AES::Encrypt(text, key)));
}

static float secondsLeft = 0;  // until it is written; 0: nothing waits

bool PlayerFile::isForLater() {
  constexpr float Later = 5;
  if (!ScriptActs::caused()) return false;
  if (secondsLeft <= 0) secondsLeft = Later;
  return true;
}

void PlayerFile::writeWhatWaits(float seconds) {
  if (secondsLeft <= 0 || (secondsLeft -= seconds) > 0) return;
  GlobleDataMgr::SaveData();
  MyPlayerPrefs::Save();
}

void PlayerFile::tellUnwritten(const Str& path, const std::exception& why) {
  KLog::Err("{0}: {1}", path, why.what());
  Stage::Get().ShowTip(TFMgr::Get("保存失败：{0}", {path}));
}

// What he keeps there himself is none of the game's records, and may be large.
static bool isRecord(const fs::path& file) {
  constexpr std::string_view Endings[] = {".gsave", ".set", ".dat", ".data"};
  return std::ranges::count(Endings, file.extension().string()) > 0;
}

// Each copy is whole or missing: one that there was no room for is made the next time.
static void keepFilesOf(const fs::path& folder, const fs::path& kept) {
  for (auto& entry : entriesIn(folder)) {
    const std::string copy = (kept / entry.path().filename()).string();
    if (!isFile(entry.path()) || !isRecord(entry.path()) || isThere(copy)) continue;
    makeFolders(kept.string());
    if (auto bytes = readFile(entry.path().string())) writeFile(copy, *bytes);
  }
}

// The first, which no mod has touched, and those of the last days with mods are enough. What the player has put beside
// them, or renamed, is his.
static void dropOldest(const fs::path& copies) {
  constexpr size_t Latest = 29, LengthOfDate = 10;
  std::vector<fs::path> days;
  for (auto& entry : entriesIn(copies))
    if (const std::string name = entry.path().filename(); name.size() == LengthOfDate && name.starts_with("20"))
      days.push_back(entry.path());
  std::ranges::sort(days);
  for (size_t i = 1; i + Latest < days.size(); ++i)
    for (auto& folder : {days[i] / "PlayerData", days[i]}) {
      for (auto& entry : entriesIn(folder))
        if (isFile(entry.path()) && isRecord(entry.path())) fs::remove(removable(entry.path().string()));
      std::error_code isKept;
      fs::remove(folder, isKept);
    }
}

void PlayerFile::keepAll() {
  const fs::path saves = GlobleDataMgr::get_path().str(),
                 kept = saves / "BeforeMods" / formatDate(Machine::now(), "yyyy-MM-dd");
  try {
    keepFilesOf(saves, kept);
    keepFilesOf(saves / "PlayerData", kept / "PlayerData");
    dropOldest(kept.parent_path());
  } catch (const std::exception& e) { tellUnwritten(kept.string(), e); }
}

}  // namespace Tolvaran
