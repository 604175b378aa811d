#include "save/slot_archive.h"

#include <fcntl.h>
#include <unistd.h>

#include "core/files/listing.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/pack/zip.h"
#include "core/state/puts_back.h"
#include "core/text/convert.h"
#include "core/time/async_operation.h"
#include "save/day_copies.h"
#include "save/save_mgr.h"
#include "save/seven_zip_helper.h"
#include "save/slot_saves.h"

namespace Tolvaran {

namespace fs = std::filesystem;
using SevenZip::SevenZipHelper;

namespace {

// What stands beside a slot while it is replaced. Players call their own copies "12.old" or "12.new".
fs::path beside(const fs::path& folder, const char* what) {
  return folder.parent_path() / ("." + folder.filename().string() + what);
}
constexpr const char *Replaced = ".replaced", *Fresh = ".unpacking";

// While one lives, what is unpacked beside a slot is in use.
struct Unpacks : PutsBack {
  Unpacks() {
    ++running;
    stand();
  }
  ~Unpacks() override { --running; }
  static inline int running = 0;
};

int64_t slotOf(const fs::path& folder) { return toValue<int64_t>(folder.filename().string()); }

// What the system still keeps in memory is gone when the machine loses its power.
void bringToDisk(const fs::path& folder) {
  const int place = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  const bool isDone = place >= 0 && syncfs(place) == 0;
  if (place >= 0) close(place);
  if (!isDone) throw std::system_error(errno, std::generic_category(), folder);
}

// The old saves go once the new ones are there. The player's own files return to the slot. What has the name of a new
// one stays beside it. So does a whole slot that was in disorder, as its saves weren't listed, and one with automatic
// saves that are the player's: in the new slot, they would be the newest.
void finishReplacing(const fs::path& folder) {
  const fs::path old = beside(folder, Replaced);
  if (!isThere(old)) return;
  if (!isThere(folder)) return fs::rename(old, writable(folder));
  const bool isLink = fs::is_symlink(old);  // a stranger's may lead to all the player's games
  if (const SlotSaves slot(old, slotOf(folder));
      !isLink && slot.main.size() == 1 && std::ranges::none_of(slot.automatic, &SlotSaves::Save::isPlayers)) {
    DayCopies::keepReplaced(old, slotOf(folder));
    slot.remove();
    for (auto& entry : entriesIn(old))
      if (const fs::path place = folder / entry.path().filename(); !isThere(place)) fs::rename(entry, writable(place));
  }
  std::error_code isKept;
  if (!isLink && isFolder(old) && fs::remove(old, isKept)) return;
  std::string name = folder.string() + (isFolder(old) ? ".old" : "'");  // a packed slot is called like its folder
  while (isThere(name)) name += "'";
  fs::rename(old, writable(name));
}

}  // namespace

fs::path SlotArchive::unpackingPlace(const fs::path& folder) { return beside(folder, Fresh); }

void SlotArchive::restoreAll(const std::string& saves) {
  for (auto& entry : entriesIn(saves)) try {
      const std::string name = entry.path().stem().string(), ending = entry.path().extension().string();
      const auto slot = name.starts_with('.') ? SaveMgr::slotIn(name.substr(1)) : std::nullopt;
      if (slot && ending == Replaced) finishReplacing(fs::path(saves) / std::to_string(*slot));
      if (slot && ending == Fresh && !Unpacks::running) fs::remove_all(removable(entry.path().string()));
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
}

Task<std::string> SlotArchive::pack(std::string folder, CloudSaveHelperBase::Progress progress) {
  const std::vector<std::string> files = SlotSaves(folder, slotOf(folder)).filesToPack();
  if (files.empty()) co_return std::string();
  int64_t all = 0;
  std::error_code gone;
  for (auto& file : files)
    if (const auto size = fs::file_size(file, gone); !gone) all += int64_t(size);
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
  const std::string fresh = writable(beside(folder, Fresh));
  bool well = false;
  try {
    fs::remove_all(fresh);
    co_await ZipHelper::UnZip(std::move(unpacking.Result()), fresh, {}, {}, progress, Largest);
    const SlotSaves slot(fresh, slotOf(folder));
    if (!slot.isSound() || !SaveMgr::isWhole(slot.main[0].file.string()))
      throw std::runtime_error("no whole save in its copy");
    if (slot.newest() < savedAt) throw std::runtime_error("its copy is older than it was said to be");
    // Its player may have renamed the main save. It is the game's here, so that none of his that return takes its
    // place.
    const SlotSaves::Save& main = slot.main[0];
    if (const Str name = main.file.stem().string(); main.head->file != name) {
      SlotSaves::renameLives(SlotSaves::livesOf(main.file), main.file);
      main.head->file = name;
      SaveMgr::writeHead(main.file.string(), main.head);
    }
    if (fs::is_symlink(folder)) throw std::runtime_error("it lies elsewhere");
    SlotSaves(folder, slotOf(folder)).refuseProtected();
    bringToDisk(fresh);
    finishReplacing(folder);  // an earlier one
    if (isThere(folder)) fs::rename(folder, beside(folder, Replaced));
    fs::rename(fresh, folder);
    well = true;
    bringToDisk(folder);  // before the old one goes
    finishReplacing(folder);
  } catch (const std::exception& e) { KLog::Err("{0}: {1}", folder, e.what()); }
  std::error_code gone;
  fs::remove_all(fresh, gone);
  co_return well;
}

}  // namespace Tolvaran
