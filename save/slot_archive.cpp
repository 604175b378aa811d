#include "save/slot_archive.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>

#include "core/files/file_io.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/pack/zip.h"
#include "core/text/convert.h"
#include "core/time/async_operation.h"
#include "game/game_ult.h"
#include "save/save_mgr.h"
#include "save/seven_zip_helper.h"

namespace Tolvaran {

namespace fs = std::filesystem;
using SevenZip::SevenZipHelper;

namespace {

// What stands beside a slot while it is replaced. Players call their own copies "12.old" or "12.new".
std::string beside(const fs::path& folder, const char* what) {
  return (folder.parent_path() / ("." + folder.filename().string() + what)).string();
}
constexpr const char *Replaced = ".replaced", *Fresh = ".unpacking";

// While one lives, what is unpacked beside a slot is in use.
struct Unpacks {
  Unpacks() { ++running; }
  ~Unpacks() { --running; }
  Unpacks(const Unpacks&) = delete;
  static inline int running = 0;
};

// Whether this is a save that the game would load.
bool isWhole(const fs::path& file, const std::string& slot) {
  int length = 0;
  Ref head = GameUlt::GetSaveHead(file.string(), length);
  bool isMainSave = head->V >= 0 && head->Type == 0 && std::to_string(head->SaveID) == slot;
  return isMainSave && GameUlt::getMD5ByHashAlgorithm(SaveMgr::ReadBody(file.string(), head, length)) == head->C1;
}

bool holdsMainSave(const std::string& folder, const std::string& slot) {
  return std::ranges::any_of(SlotArchive::savesIn(folder), [&](auto& save) { return isWhole(save, slot); });
}

int64_t newestSave(const std::string& folder) {
  int64_t newest = 0;
  int length = 0;
  for (auto& save : SlotArchive::savesIn(folder))
    newest = std::max(newest, GameUlt::GetSaveHead(save.string(), length)->SaveTicks);
  return newest;
}

// The slot that a folder holds, also while it is being replaced
std::optional<int64_t> slotOf(const fs::path& folder) {
  const bool isBeside = folder.filename().string().starts_with('.');
  return SaveMgr::slotIn(isBeside ? folder.stem().string().substr(1) : folder.filename().string());
}

bool isOfOtherGame(const fs::path& save) {
  int length = 0;
  const auto slot = slotOf(save.parent_path());
  Ref head = GameUlt::GetSaveHead(save.string(), length);
  return slot && head->V > 0 && head->SaveID != *slot;
}

// The player's copy of a save, when its slot goes: by its old name it would be listed as a game of its own, or as the
// newest save of what takes the slot's place.
fs::path setAside(fs::path file) {
  if (file.extension() != ".save") return file;
  do file += ".kept";
  while (isThere(file));  // that of an earlier copy
  return file;
}

void carryOver(const fs::path& from, const fs::path& to) {
  std::vector<fs::path> his;  // known before the first is gone: they are told by what lies beside them
  for (auto& entry : entriesIn(from))
    if (SlotArchive::isPlayers(entry.path())) his.push_back(entry.path());
  for (auto& file : his) {
    const fs::path name = to / file.filename();
    const bool isNeeded = !isThere(name) || (name.extension() == ".save" && SlotArchive::isProtected(file));
    const bool keepsName = file.extension() == ".save" && !isThere(name) && isOfOtherGame(file);
    if (isNeeded) fs::rename(file, writable(keepsName ? name : setAside(name)));
  }
}

void replaceFolder(const std::string& folder, const std::string& fresh) {
  // In one step, so that the slot is there whenever the program ends.
  if (renameat2(AT_FDCWD, fresh.c_str(), AT_FDCWD, writable(folder).c_str(), RENAME_EXCHANGE) == 0) return;
  // A new slot, or a disk that can't do it
  SlotArchive::restore(folder);
  if (isThere(folder)) fs::rename(folder, beside(folder, Replaced));
  fs::rename(fresh, folder);
  SlotArchive::restore(folder);
}

}  // namespace

void SlotArchive::bringToDisk(const std::string& folder) {
  const int place = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  const bool isDone = place >= 0 && syncfs(place) == 0;
  if (place >= 0) close(place);
  if (!isDone) throw std::system_error(errno, std::generic_category(), folder);
}

void SlotArchive::restore(const std::string& folder) {
  const std::string old = beside(folder, Replaced);
  if (!isThere(old)) return;
  if (isThere(folder)) {
    carryOver(old, folder);
    fs::remove_all(writable(old));
  } else
    fs::rename(old, writable(folder));
}

void SlotArchive::restoreAll(const std::string& saves) {
  std::vector<fs::path> cut, unfinished;
  for (auto& entry : entriesIn(saves)) {
    const std::string name = entry.path().filename().string(), ending = entry.path().extension().string();
    if (!name.starts_with('.') || (ending != Replaced && ending != Fresh)) continue;
    const auto slot = slotOf(entry.path());
    if (!slot) continue;
    if (ending == Replaced)
      cut.push_back(entry.path().parent_path() / std::to_string(*slot));
    else if (!Unpacks::running)
      unfinished.push_back(entry.path());
  }
  for (auto& folder : unfinished) try {
      // When the power went after the folders were exchanged, the player's copies are still here.
      const fs::path slot = folder.parent_path() / folder.stem().string().substr(1);
      if (isFolder(slot)) carryOver(folder, slot);
      fs::remove_all(removable(folder.string()));
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  for (auto& folder : cut) try {
      restore(folder.string());
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
}

bool SlotArchive::isOfGame(const fs::path& file) { return file.extension() == ".save" || file.extension() == ".qmnb"; }

bool SlotArchive::isProtected(const fs::path& save) {
  std::error_code gone;
  const fs::perms rights = fs::status(save, gone).permissions();
  return !gone && (rights & fs::perms::owner_write) == fs::perms::none;
}

bool SlotArchive::isPlayers(const fs::path& entry) {
  if (entry.extension() == ".writing" || entry.filename() == "cache") return false;
  if (entry.extension() == ".qmnb") {  // the lives of a save's people go where it goes
    const fs::path save = fs::path(entry).replace_extension(".save");
    return isThere(save) ? isPlayers(save) : isThere(save.string() + ".kept");
  }
  if (entry.extension() != ".save" || isProtected(entry)) return true;
  int length = 0;
  Ref head = GameUlt::GetSaveHead(entry.string(), length);
  if (head->V <= 0) try {
      return !readFile(entry.string());
    } catch (const std::system_error&) { return true; }  // nobody knows whose it is
  if (isOfOtherGame(entry)) return true;
  // The head of a copy has the name of the original.
  if (head->file == Str(entry.stem().string())) return false;
  return head->Type == 1 || isThere(entry.parent_path() / (head->file.str() + ".save"));
}

void SlotArchive::remove(const std::string& folder) {
  removable(folder);
  if (fs::is_symlink(folder)) {  // what lies at its other end may be something else's
    fs::remove(folder);
    return;
  }
  // Copies are told by what lies beside them. So they are set aside before anything goes, which may fail halfway.
  std::vector<fs::path> copies, saves, others;
  for (auto& entry : entriesIn(folder)) {
    const bool isSave = entry.path().extension() == ".save";
    if (!isPlayers(entry.path()))
      (isSave ? saves : others).push_back(entry.path());
    else if (isSave && !isOfOtherGame(entry.path()))
      copies.push_back(entry.path());
  }
  for (auto& copy : copies) fs::rename(copy, setAside(copy));
  for (auto& save : saves) fs::remove(save);
  std::error_code stays;  // without its saves there is no slot
  for (auto& entry : others) fs::remove_all(entry, stays);
  fs::remove(folder, stays);
}

std::optional<int64_t> SlotArchive::packedSlot(const fs::path& file) {
  const bool isArchive = isFile(file) && (file.extension().empty() || file.extension() == ".zip");
  const auto id = isArchive ? SaveMgr::slotIn(file.stem().string()) : std::nullopt;
  return id >= LeastByClock ? id : std::nullopt;
}

bool SlotArchive::holds(const fs::path& file) {
  return isOfGame(file) && isFile(file) && liesIn(resolved(file), resolved(file.parent_path()));
}

std::vector<fs::path> SlotArchive::savesIn(const std::string& folder) {
  constexpr size_t Most = 1000;
  std::vector<fs::path> saves;
  for (auto& entry : entriesIn(folder))
    if (entry.path().extension() == ".save") saves.push_back(entry.path());
  // Those that a backup program adds, hour by hour, have longer names than their original.
  std::ranges::sort(saves, {}, [](auto& save) { return std::pair(save.native().size(), save.native()); });
  saves.resize(std::min(saves.size(), Most));
  return saves;
}

Task<std::string> SlotArchive::pack(std::string folder, CloudSaveHelperBase::Progress progress) {
  std::vector<std::string> files;
  int64_t all = 0;
  for (auto& entry : entriesIn(folder)) {
    if (!holds(entry.path())) continue;
    files.push_back(entry.path().string());
    std::error_code gone;
    if (const auto size = entry.file_size(gone); !gone) all += int64_t(size);
  }
  if (files.empty()) co_return std::string();
  std::ranges::sort(files);
  std::atomic<int64_t> done = 0;
  WaitForAsyncOperation<std::string> packing([&](const std::stop_token&) {
    constexpr int NotPacked = 0;
    std::string archive = ZipHelper::GetZipStream(files, {}, NotPacked).value_or("");
    return SevenZipHelper::Zip(archive, {}, [&](size_t bytes) { done = std::min(int64_t(bytes), all); });
  });
  while (packing.keepWaiting()) {
    if (progress) progress(done, all);
    co_await NextFrame();
  }
  if (progress) progress(all, all);
  co_return packing.Success() ? std::move(packing.Result()) : std::string();
}

Task<bool> SlotArchive::unpack(std::string packed, std::string folder, CloudSaveHelperBase::Progress progress,
                               int64_t savedAt) {
  if (packed.empty()) co_return false;
  constexpr size_t NoHead = 0;
  WaitForAsyncOperation<std::string> unpacking(
      [&](const std::stop_token&) { return SevenZipHelper::Unzip(packed, NoHead, Largest); });
  co_await Until([&] { return !unpacking.keepWaiting(); });
  if (!unpacking.Success()) co_return false;
  const Unpacks now;
  std::string fresh = writable(beside(folder, Fresh));
  bool well = false;
  try {
    fs::remove_all(fresh);
    co_await ZipHelper::UnZip(std::move(unpacking.Result()), fresh, {}, {}, progress, Largest);
    if (!holdsMainSave(fresh, fs::path(folder).filename().string()))
      throw std::runtime_error("no whole save in its copy");
    if (newestSave(fresh) < savedAt) throw std::runtime_error("its copy is older than it was said to be");
    bringToDisk(fresh);
    replaceFolder(folder, fresh);
    carryOver(fresh, folder);  // where the old one is now
    well = true;
    bringToDisk(folder);  // before the old one goes
  } catch (const std::exception& e) { KLog::Err("{0}: {1}", folder, e.what()); }
  std::error_code gone;
  fs::remove_all(fresh, gone);
  co_return well;
}

}  // namespace Tolvaran
