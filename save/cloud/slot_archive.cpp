/*
 * Packs a slot's files into one string and turns such a string back into the slot's folder. Both
 * leave the 7z step to a WaitForAsyncOperation and wait for it across frames. Failure shows as an
 * empty string or false. Unpacking fills a folder beside the slot's and swaps it in only if it
 * holds a save.
 */
#include "save/cloud/slot_archive.h"

#include <filesystem>

#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/pack/zip.h"
#include "core/time/async_operation.h"
#include "save/save_mgr.h"
#include "save/seven_zip_helper.h"

namespace Tolvaran {

namespace fs = std::filesystem;
using SevenZip::SevenZipHelper;

namespace {

bool belongsToSlot(const fs::path& file) { return file.extension() == ".save" || file.extension() == ".qmnb"; }

bool holdsSave(const std::string& folder) {
  std::error_code missing;
  for (auto& entry : fs::directory_iterator(folder, missing))
    if (entry.path().extension() == ".save") return true;
  return false;
}

// If the program ends in between, the old content stands beside it as ID.old.
void replaceFolder(const std::string& folder, const std::string& fresh) {
  std::string old = writable(folder + ".old");
  // A rename can't replace a folder that has something in it, so an earlier .old goes first.
  fs::remove_all(old);
  if (fs::exists(folder)) fs::rename(folder, old);
  fs::rename(fresh, folder);
  fs::remove_all(old);
}

}  // namespace

Task<std::string> SlotArchive::pack(std::string folder, CloudSaveHelperBase::Progress progress) {
  std::vector<std::string> files;
  int64_t all = 0;
  std::error_code missing;
  for (auto& entry : fs::directory_iterator(folder, missing)) {
    if (!belongsToSlot(entry.path())) continue;
    files.push_back(entry.path().string());
    all += int64_t(entry.file_size());
  }
  if (files.empty()) co_return std::string();
  std::ranges::sort(files);
  // Atomic, as the packing writes it while the loop below reads it. Declared before packing, which
  // refers to it, so that it is destroyed later.
  std::atomic<int64_t> done = 0;
  WaitForAsyncOperation<std::string> packing([&](const std::stop_token&) {
    constexpr int NotPacked = 0;
    std::string archive = ZipHelper::GetZipStream(files, {}, NotPacked).value_or("");
    // The archive has zip headers besides the files' content, so bytes can pass all: with files of
    // 600 and 400 bytes, 1150 is held at 1000.
    return SevenZipHelper::Zip(archive, {}, [&](size_t bytes) { done = std::min(int64_t(bytes), all); });
  });
  while (packing.keepWaiting()) {
    if (progress) progress(done, all);
    co_await NextFrame();
  }
  if (progress) progress(all, all);
  co_return packing.Success() ? std::move(packing.Result()) : std::string();
}

Task<bool> SlotArchive::unpack(std::string packed, std::string folder, CloudSaveHelperBase::Progress progress) {
  if (packed.empty()) co_return false;
  WaitForAsyncOperation<std::string> unpacking([&](const std::stop_token&) { return SevenZipHelper::Unzip(packed); });
  co_await Until([&] { return !unpacking.keepWaiting(); });
  if (!unpacking.Success()) co_return false;
  std::string fresh = writable(folder + ".new");
  bool well = false;
  try {
    // Leftovers of an interrupted run would mix with the new files, and an old save among them
    // could satisfy holdsSave.
    fs::remove_all(fresh);
    co_await ZipHelper::UnZip(std::move(unpacking.Result()), fresh, {}, {}, progress);
    if (holdsSave(fresh)) {
      replaceFolder(folder, fresh);
      well = true;
    } else {
      KLog::Err("{0}: no save in its copy", folder);
    }
  } catch (const std::exception& e) { KLog::Err("{0}: {1}", folder, e.what()); }
  // After a swap nothing has this name any more; after a failure the partial files go, without
  // throwing.
  std::error_code gone;
  fs::remove_all(fresh, gone);
  co_return well;
}

}  // namespace Tolvaran
