/*
 * Keeps cloud copies as plain files in a folder for each player: a slot's archive under ".7z" and
 * its head as JSON under ".meta". Listing reads the heads, uploading writes the archive and then
 * the head, downloading unpacks the archive, and deleting removes both. The operations report
 * through State and hold a Ref to themselves, so that they outlive their waits.
 */
#include "save/cloud/cloud_save_editor.h"

#include <chrono>
#include <filesystem>
#include <future>
#include <thread>

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "core/time/async_operation.h"
#include "online/user_mgr.h"
#include "save/cloud_save_mgr.h"
#include "save/save_map_helper.h"
#include "save/save_mgr.h"
#include "save/slot_archive.h"

namespace Tolvaran {

namespace fs = std::filesystem;

std::string CloudFolder::root() { return GFileUtil::LocateFile("savesClound"); }
std::string CloudFolder::ofPlayer() { return root() + "/" + UserMgr::Instance()->get_UserID().str(); }
std::string CloudFolder::copyOf(int64_t id, const char* extension) {
  return ofPlayer() + "/" + std::to_string(id) + extension;
}

// A drive that is away can block the question for long, so a thread of its own asks it and the
// game waits 3 seconds at most. The promise is shared and the path copied, since the thread may
// finish after this task has ended.
Task<bool> CloudFolder::answers() {
  constexpr auto Patience = std::chrono::seconds(3);
  auto answer = std::make_shared<std::promise<bool>>();
  std::future<bool> isThere = answer->get_future();
  std::thread([answer, folder = root()] { answer->set_value(isFolder(folder)); }).detach();
  const auto latest = std::chrono::steady_clock::now() + Patience;
  const auto isKnown = [&] {
    // In lockstep this blocks for up to the whole patience; otherwise it just looks and lets
    // frames go on.
    return isThere.wait_for(asyncInLockstep ? Patience : Patience * 0) == std::future_status::ready;
  };
  co_await Until([&] { return isKnown() || std::chrono::steady_clock::now() > latest; });
  // get() is reached only with an answer at hand, so it can't block; a late answer counts as no.
  co_return isKnown() && isThere.get();
}

// Whoever can't read a head, or not yet, doesn't know how far its copy is: it is in conflict with any save.
static Ref<CloudSlotHead> headOf(int64_t id) {
  const std::string file = CloudFolder::copyOf(id, ".meta");
  try {
    // A head that names another slot than its file is treated like an unreadable one.
    Ref head = fromJson<CloudSlotHead>(readFile(file).value_or(""), file);
    if (head && head->ID == id) return head;
  } catch (const std::exception& e) { KLog::Err("{0}: {1}", file, e.what()); }
  Ref unknown = make<CloudSlotHead>();
  unknown->ID = id;
  unknown->SaveName = "?";
  unknown->LastModifier = 1;
  return unknown;
}

Task<> CloudSaveFetcher_Editor::FetchAllSavedGames() {
  Ref keep = this;
  State = co_await CloudFolder::answers();
  if (!State) co_return;
  for (auto& entry : entriesIn(CloudFolder::ofPlayer())) {
    const auto id = SaveMgr::slotIn(entry.path().stem().string());  // synchronisers add copies under longer names
    const std::string ending = entry.path().extension().string();
    // Either file is enough to list the slot, so an archive without a head shows up as unknown.
    // The second file of a pair is skipped.
    if (id && (ending == ".meta" || ending == ".7z") && isFile(entry.path()) && !CloudSaves.ContainsKey(*id))
      CloudSaves[*id] = headOf(*id);
  }
  KLog::Dbg("拉取存档结果:{0}", State);
}

Task<> CloudSaveUpload_Editor::Upload(int64_t id, std::string dirPath, Ref<SaveSlotData> data,
                                      Progress updateProgress) {
  Ref keep = this;
  std::string packed = co_await SlotArchive::pack(dirPath, updateProgress);
  if (packed.empty()) co_return;
  Ref head = make<CloudSlotHead>();
  head->SaveName = data->MainSave->Head->file;
  head->ID = id;
  head->LastModifier = data->GetSaveDataByIndex(data->NewestSaveIndex)->Head->SaveTicks;
  head->GoesOnFrom = CloudSaveMgr::Instance()->copiesBefore(id);
  const std::string archive = CloudFolder::copyOf(id, ".7z");
  // Asked before writing, as afterwards the archive would be there in either case.
  const bool isFirst = !isThere(archive);
  try {
    makeFolders(CloudFolder::ofPlayer());
    // The head follows the archive, so a new copy has no head until its data is written.
    writeFile(archive, packed);
    writeFile(CloudFolder::copyOf(id, ".meta"), toJson(head));
    State = true;
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    // With an error code the removal doesn't throw out of the handler.
    std::error_code ignored;
    if (isFirst) fs::remove(archive, ignored);  // without a head it would be in conflict with the game that it holds
  }
}

Task<> CloudSaveDownload_Editor::Download(Ref<CloudSlotHead> cloudHead, std::string unZipDir, Progress updateProgress) {
  Ref keep = this;
  // An archive that can't be read goes on as empty data, and unpack decides the result.
  std::string packed = readFile(CloudFolder::copyOf(cloudHead->ID, ".7z")).value_or("");
  State = co_await SlotArchive::unpack(std::move(packed), unZipDir, updateProgress, cloudHead->LastModifier);
}

Task<> CloudSaveDelete_Editor::Delete(Ref<CloudSlotHead> cloudHead) {
  Ref keep = this;
  co_await NextFrame();
  try {  // the head first: as long as it stands the copy is whole
    // If removing the head throws, the archive isn't touched and State isn't set. A file that is
    // already gone is no error for fs::remove.
    for (auto extension : {".meta", ".7z"}) fs::remove(removable(CloudFolder::copyOf(cloudHead->ID, extension)));
    State = true;
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
}

}  // namespace Tolvaran
