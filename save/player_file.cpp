/*
 * Reads and writes files made of a head and an encrypted text, and puts off the writing that
 * scripts cause. The function "of" splits the bytes where the head ends and decrypts the rest;
 * write joins the two again, with a new head if there is none. isForLater starts a countdown that
 * writeWhatWaits runs down before it saves both kinds of settings.
 */
#include "save/player_file.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/record_file.h"
#include "core/files/script_reach.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/text/unicode.h"
#include "game/stage/stage.h"
#include "online/user_mgr.h"
#include "save/globle_data_mgr.h"
#include "save/my_player_prefs.h"

namespace Tolvaran {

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
  // Without a head, or while no user is known, there is nothing to compare, and the file counts as
  // one's own.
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
  // Further requests do not start the countdown again, so a steady stream of them cannot put off
  // the writing for ever.
  if (secondsLeft <= 0) secondsLeft = Later;
  return true;
}

void PlayerFile::writeWhatWaits(float seconds) {
  // With 5 seconds left and steps of 2, what remains is 3, 1 and -1, so the third call saves.
  if (secondsLeft <= 0 || (secondsLeft -= seconds) > 0) return;
  GlobleDataMgr::SaveData();
  MyPlayerPrefs::Save();
}

void PlayerFile::tellUnwritten(const Str& path, const std::exception& why) {
  KLog::Err("{0}: {1}", path, why.what());
  Stage::Get().ShowTip(TFMgr::Get("保存失败：{0}", {path}));
}

}  // namespace Tolvaran
