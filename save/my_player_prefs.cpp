/*
 * Keeps settings in three tables by type, within one shared record that is read from an encrypted
 * file on first use. A record read before login is replaced by the player's own on the first call
 * after it. The setters ask KeptByScripts for leave and for room, then mark the record as
 * modified, without which Save writes nothing.
 */
#include "save/my_player_prefs.h"

#include "core/crypto/key_settings.h"
#include "core/files/file_util.h"
#include "core/files/record_file.h"
#include "core/files/script_reach.h"
#include "core/json/json.h"
#include "core/json/players_record.h"
#include "game/game_watch.h"
#include "save/kept_by_scripts.h"
#include "save/player_file.h"

namespace Tolvaran {

bool MyPlayerPrefs::LogicData = false;

namespace {

Ref<MyPlayerPrefs>& current() {
  static Ref<MyPlayerPrefs> record;
  return record;
}
const std::string& key() { return KeySettings::current().PlayerData; }
// Hands over all three tables, since the limits count their bytes together.
template <class Value>
void checkRoom(const MyPlayerPrefs& all, const Str& key, const Value& value) {
  KeptByScripts::check(key, value, all.Keepers, all.IntDatas, all.FloatDatas, all.StringDatas);
}
std::string localFile() { return GFileUtil::LocateFile("saves") + "/Local_Player.set"; }

}  // namespace

Str MyPlayerPrefs::GetSaveFolder() {
  return GameWatch::SDKLogined ? GFileUtil::GetSaveFolder() : GFileUtil::LocateFile("saves");
}

MyPlayerPrefs* MyPlayerPrefs::get_Instance() {
  GameActs itself;
  if (current() && !LogicData && GameWatch::SDKLogined) Load(GetSaveFolder() + "/Player.set");
  if (!current()) Load(localFile());
  return current();
}
void MyPlayerPrefs::set_Instance(MyPlayerPrefs* record) { current() = record; }

void MyPlayerPrefs::Load(const Str& filePath) {
  LogicData = GameWatch::SDKLogined;
  // An empty record stands in first, so a missing or unreadable file still leaves one to work
  // with, where the getters give their defaults.
  current() = new MyPlayerPrefs;
  try {
    if (auto bytes = RecordFile::read(filePath.str())) {
      const auto read = [&] { return fromJson<MyPlayerPrefs>(PlayerFile::of(*bytes, key()).text, filePath); };
      if (auto record = KeySettings::withEither(read)) current() = record;
    }
  } catch (const std::exception& e) {
    KLog::Err("{0}: {1}", filePath, e.what());
    RecordFile::putAside(filePath.str());
  }
  auto& all = *current();
  KeptByScripts::dropExcess(all.Keepers, all.IntDatas, all.FloatDatas, all.StringDatas);
}

void MyPlayerPrefs::Save() {
  // Modifier is asked first, so that isForLater starts its countdown only if there is something to
  // write.
  if (!get_Instance()->Modifier || PlayerFile::isForLater()) return;
  GameActs itself;
  try {  // the game goes on without them
    PlayerFile file{nullptr, PlayersRecord::text(*current())};
    // After login the same text goes into both files, as the local one is what gets read before
    // the player is known.
    if (GameWatch::SDKLogined) file.write(GetSaveFolder() + "/Player.set", key());
    file.write(localFile(), key());
  } catch (const std::exception& e) { PlayerFile::tellUnwritten(localFile(), e); }
}

// Leave comes before room, because the check for room also notes the asking mod as keeper, which
// must not happen to a value it may not change. If that check throws, the new value is not set.
void MyPlayerPrefs::SetInt(const Str& key, int value) {
  if (!KeptByScripts::mayChange(key, get_Instance()->Keepers)) return;
  checkRoom(*get_Instance(), key, value);
  current()->IntDatas[key] = value;
  current()->Modifier = true;
}
void MyPlayerPrefs::SetFloat(const Str& key, float value) {
  if (!KeptByScripts::mayChange(key, get_Instance()->Keepers)) return;
  checkRoom(*get_Instance(), key, value);
  current()->FloatDatas[key] = value;
  current()->Modifier = true;
}
void MyPlayerPrefs::SetString(const Str& key, const Str& value) {
  if (!KeptByScripts::mayChange(key, get_Instance()->Keepers)) return;
  checkRoom(*get_Instance(), key, value);
  current()->StringDatas[key] = value;
  current()->Modifier = true;
}

// A number and a text may share one name, so it is removed from all three tables, and the note of
// its keeper goes with it.
void MyPlayerPrefs::DeleteKey(const Str& key) {
  if (!KeptByScripts::mayChange(key, get_Instance()->Keepers)) return;
  auto all = get_Instance();
  all->IntDatas.Remove(key);
  all->FloatDatas.Remove(key);
  all->StringDatas.Remove(key);
  all->Keepers.Remove(key);
  all->Modifier = true;
}

bool MyPlayerPrefs::HasKey(const Str& key) {
  auto all = get_Instance();
  return all->IntDatas.ContainsKey(key) || all->FloatDatas.ContainsKey(key) || all->StringDatas.ContainsKey(key);
}

}  // namespace Tolvaran

#include "save/my_player_prefs.inc"
