/*
 * Keeps the player's records in encrypted files and delays the writing of changes. Load fills the
 * four records through LoadResult; afterwards a changed record waits in waiting_ under its key,
 * OnStep counts its delay down and hands it to write once that has run out. writeNow and writeAll
 * take the same way through the queue, so write alone saves a record. OnStep does nothing before
 * Loaded is set, and it also starts the queued tasks, one after the end of another.
 */
#include "online/player_data_mgr.h"

#include <filesystem>

#include "core/crypto/key_settings.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/record_file.h"
#include "core/files/script_reach.h"
#include "core/files/write_fence.h"
#include "core/json/json.h"
#include "core/json/players_record.h"
#include "core/log/log.h"
#include "game/game_watch.h"
#include "online/dwy_event_mgr.h"
#include "online/enums/ui_event.h"
#include "online/user_mgr.h"
#include "save/player_file.h"
#include "things/item_thing.h"

namespace Tolvaran {

std::string PlayerDataMgr::fileOf(const Str& saveKey) {
  std::string name = saveKey.str();
  std::ranges::replace(name, '/', '_');  // scripts can choose it
  return GFileUtil::GetSaveFolder() + "/PlayerData/" + name + ".dat";
}

// The first versions encrypted these files with an id of the machine, which they kept in a file.
static Ref<Object> recordIn(const std::string& bytes, const std::string& file, const Class* type) {
  // No bytes stand for no file: LoadResult then makes a new record.
  if (bytes.empty()) return nullptr;
  const auto with = [&](const Str& key) {
    Ref record = KeySettings::withEither([&] { return fromJson(GFileUtil::DecryptContent(bytes, key), type, file); });
    PlayersRecord::mendRead(record);
    return record;
  };
  try {
    return with(UserMgr::Instance()->get_UserID());
  } catch (const std::exception&) {
    auto machine = readFile(GFileUtil::LocateFile("player.id"));
    // Rethrows the failure of the first attempt, so that LoadResult logs the real cause and not
    // the lack of this file.
    if (!machine) throw;
    return with(*machine);
  }
}

void PlayerDataMgr::Load() {
  // The cast isn't checked at run time, so each class name below must fit the type of its field.
  auto load = [&]<class T>(const char* key, std::string_view className, Ref<T>& record) {
    record = static_cast<T*>(LoadResult(key, className).get());
  };
  load("Cosmetics", "Cosmetics", PlayerCosmetics);
  load("Achievement", "PlayerAchievementData", PlayerAchievementData);
  load("Misc", "PlayerMiscData", PlayerMiscData);
  load("Illustrated", "PlayerI11HandData", PlayerIllustratedData);
  Loaded = true;
  DwyDataMgrCenter::Instance->tell(&DwyDataMgrBase::OnNetSettingLoaded);
  DwyEventMgr::Instance()->EventTrigger(g_emUIEvent::OnLoaded);
}

Ref<PlayerSyncObject> PlayerDataMgr::LoadResult(const Str& saveKey, std::string_view className) {
  const Class* type = findClassByShortName(className);
  // The static_cast below relies on this check.
  if (!type || !type->isA(PlayerSyncObject::classInfo())) return nullptr;
  Ref<Object> record;
  GameActs itself;
  try {
    record = recordIn(RecordFile::read(fileOf(saveKey)).value_or(""), fileOf(saveKey), type);
  } catch (const std::exception& e) {
    KLog::Err("Load Field:{0} Failed!Err:{1}", saveKey, e.what());
    RecordFile::putAside(fileOf(saveKey));
  }
  // Still null both when there is no file and when reading it threw, as the exception came before
  // the assignment.
  if (!record) record = type->create();
  Ref result = static_cast<PlayerSyncObject*>(record.get());
  // Must come before AfterLoad: writeLater drops a record without a key, so an Upload from in
  // there would be lost.
  result->Key = saveKey;
  result->AfterLoad();
  return result;
}

// A new change never makes an earlier one wait longer.
void PlayerDataMgr::writeLater(PlayerSyncObject* record, float delay) {
  if (record->Key.empty()) return;
  auto [entry, isNew] = waiting_.try_emplace(record->Key, Waiting{record, delay});
  // With 5 seconds left, a change with a delay of 60 leaves 5, and one with 0 makes it due at the
  // next step.
  if (!isNew) entry->second = {record, std::min(entry->second.delay, delay)};
}

void PlayerDataMgr::OnStep(float seconds) {
  if (!Loaded) return;
  // The keys are gathered first because write takes entries out of waiting_, which would break the
  // loop over it.
  std::vector<Str> due;
  for (auto& [key, entry] : waiting_)
    if ((entry.delay -= seconds) <= 0) due.push_back(key);
  for (auto& key : due) write(key);
  if ((!task_ || task_->ended()) && !waitTasks_.empty()) {
    task_ = GameWatch::Instance()->StartMonoCoroutine(std::move(waitTasks_.front()));
    waitTasks_.pop_front();
  }
}

void PlayerDataMgr::writeNow(PlayerSyncObject* record) {
  // Puts in the entry that write is going to take out; its delay of 0 doesn't matter then.
  writeLater(record, 0);
  if (!record->Key.empty()) write(record->Key);
}

void PlayerDataMgr::writeAll() {
  // A list made beforehand also ends the loop: write puts a failed entry back, so going on until
  // waiting_ is empty might take forever.
  std::vector<Str> all;  // what can't be written goes on waiting
  for (auto& [key, entry] : waiting_) all.push_back(key);
  for (auto& key : all) write(key);
}

void PlayerDataMgr::forgetChanges() {
  // Cleared before loading, or the changed records would still be written over the files that Load
  // has just read.
  waiting_.clear();
  Load();
}

void PlayerDataMgr::write(const Str& key) {
  Str name = key;
  // The key must be waiting, as the entry is used unchecked. Taken out of the map, it still holds
  // the record until the end, also for the catch block. During a replay it is simply dropped.
  auto entry = waiting_.extract(name);
  if (replayPresses) return;
  GameActs itself;
  try {
    makeFolders(std::filesystem::path(fileOf(name)).parent_path());
    Str user = UserMgr::Instance()->get_UserID();
    PlayerSyncObject& record = *entry.mapped().record;
    // Comes before the text is made, so that whatever this changes in the record is written too.
    PlayersRecord::joinOthers(record, fileOf(name), [&](const std::string& bytes) {
      return recordIn(bytes, fileOf(name), record.getClass());
    });
    const Str text = PlayersRecord::text(record);
    RecordFile::write(fileOf(name), GFileUtil::EncryptContent(text, user));
  } catch (const std::exception& e) {
    static bool isTold = false;  // once is enough
    std::exchange(isTold, true) ? KLog::Err("{0}: {1}", name, e.what()) : PlayerFile::tellUnwritten(fileOf(name), e);
    constexpr float Again = 60;  // seconds: the disk may have room then
    // The old entry is out of the map, so this makes a new one with the full delay.
    writeLater(entry.mapped().record, Again);
  }
}

ItemThing* PlayerDataMgr::GetItemCopy(ItemThing* mould) {
  if (!mould) return nullptr;
  try {
    // The copy goes through JSON, so it has only what the JSON carries.
    return fromJson<ItemThing>(toJson(mould));
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    return nullptr;
  }
}

}  // namespace Tolvaran

#include "online/player_data_mgr.inc"
