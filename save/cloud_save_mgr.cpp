#include "save/cloud_save_mgr.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "core/pack/zip.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "online/dwy_event_mgr.h"
#include "online/enums/ui_event.h"
#include "online/user_mgr.h"
#include "save/enums/cloud_save_state.h"
#include "save/save_map_helper.h"
#include "save/save_mgr.h"
#include "save/seven_zip_helper.h"

namespace Tolvaran {

namespace fs = std::filesystem;

namespace {

void tip(const char* text) { Stage::Get().ShowTip(TFMgr::Get(text)); }

bool isOfSlot(const fs::path& file) { return file.extension() == ".save" || file.extension() == ".qmnb"; }

}  // namespace

// Tells windows of the begin and the end of something that takes a while.
class CloudSaveMgr::Operation {
 public:
  explicit Operation(int kind, const Str& text = {}) : kind_(kind) {
    CloudSaveMgr::Instance()->Waiting(text);
    tell(0);
  }
  ~Operation() {
    tell(1);
    CloudSaveMgr::Instance()->EndWaiting();
  }

 private:
  void tell(int phase) const { DwyEventMgr::Instance()->EventTrigger(g_emUIEvent::CloudSaveEvent, {kind_, phase}); }
  int kind_;
};

std::string CloudSaveMgr::folder() {
  return GFileUtil::LocateFile("savesClound") + "/" + UserMgr::Instance()->get_UserID().str();
}
std::string CloudSaveMgr::copyOf(int64_t id, const char* extension) {
  return folder() + "/" + std::to_string(id) + extension;
}

void CloudSaveMgr::Waiting(const Str& msg) {
  WaitingMsgs.Add(msg.empty() ? TFMgr::Get("正在同步") : msg);
  DwyEventMgr::Instance()->EventTrigger(g_emUIEvent::WaitingSaveUpdateEvent);
}

void CloudSaveMgr::EndWaiting() {
  if (WaitingMsgs.empty()) return KLog::Err("WaitingCount已经为0");
  WaitingMsgs.RemoveAt(WaitingMsgs.Count() - 1);
  DwyEventMgr::Instance()->EventTrigger(g_emUIEvent::WaitingSaveUpdateEvent);
}

g_emCloudSaveState CloudSaveMgr::GetCloudSaveState(int64_t localID, int64_t cloudID, int64_t localFileModifier,
                                                   int64_t cloudFileModifier) {
  if (localID != cloudID) return g_emCloudSaveState::Conflict;
  if (localFileModifier == cloudFileModifier) return g_emCloudSaveState::Normal;
  return localFileModifier > cloudFileModifier ? g_emCloudSaveState::NeedUpload : g_emCloudSaveState::NeedDownload;
}

Task<> CloudSaveMgr::LoadCloudSaveMap() {
  Waiting(TFMgr::Get("正在获取存档信息..."));
  co_await NextFrame();
  CloudSaves = Dict<int64_t, Ref<CloudSlotHead>>::make();
  FetchCloudState = fs::is_directory(GFileUtil::LocateFile("savesClound"));
  std::error_code missing;
  for (auto& entry : fs::directory_iterator(folder(), missing)) {
    if (entry.path().extension() != ".meta") continue;
    try {
      Ref head = fromJson<CloudSlotHead>(readFile(entry.path().string()).value_or(""), entry.path().string());
      if (head && head->ID) CloudSaves[head->ID] = head;
    } catch (const std::exception& e) { KLog::Err("{0}: {1}", entry.path().string(), e.what()); }
  }
  EndWaiting();
}

Task<> CloudSaveMgr::UploadSave(int64_t ID) {
  if (!FetchCloudState) co_return;
  Ref slot = SaveMapHelper::ReadSlot(ID);
  if (!slot || slot->MainSave->Head->V < 0) co_return tip("上传存档失败,请检查存档格式,请检查存档是否正确!");
  if (!UserMgr::Instance()->mayUse(slot->MainSave->Head->UserID)) co_return tip("无法上传他人的存档文件!");

  Operation operation(0);
  co_await NextFrame();
  try {
    std::vector<std::string> files;
    for (auto& entry : fs::directory_iterator(SaveMgr::slotFolder(ID).str()))
      if (isOfSlot(entry.path())) files.push_back(entry.path().string());
    fs::create_directories(folder());
    writeFile(copyOf(ID, ".7z"), SevenZip::SevenZipHelper::Zip(ZipHelper::GetZipStream(files, {}, 0).value_or("")));
    Ref head = new CloudSlotHead;
    head->SaveName = slot->MainSave->Head->file;
    head->ID = ID;
    head->LastModifier = slot->GetSaveDataByIndex(slot->NewestSaveIndex)->Head->SaveTicks;
    writeFile(copyOf(ID, ".meta"), toJson(head));
    CloudSaves[ID] = head;
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    tip("存档上传失败,请稍后再试");
  }
}

// The slot's own files only give way once the copy has been unpacked.
Task<> CloudSaveMgr::DownloadSave(Str UserID, int64_t ID) {
  if (!FetchCloudState) co_return;
  if (!GetCloudSlotData(ID)) co_return KLog::Err("ID:{0}没有云端数据!", ID);
  Operation operation(1);
  co_await NextFrame();
  std::string target = SaveMgr::slotFolder(ID).str(), fresh = target + ".new";
  std::string archive;
  try {
    archive = SevenZip::SevenZipHelper::Unzip(readFile(copyOf(ID, ".7z")).value_or(""));
    fs::remove_all(fresh);
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  if (archive.empty()) co_return;
  co_await ZipHelper::UnZip(archive, fresh, {}, {}, {});
  for (auto& entry : fs::directory_iterator(fresh))
    if (entry.path().extension() == ".save") SaveMgr::DoBindToUser(entry.path().string(), UserID);
  fs::remove_all(target);
  fs::rename(fresh, target);
}

Task<> CloudSaveMgr::DeleteSave(int64_t ID) {
  if (!FetchCloudState || !GetCloudSlotData(ID)) co_return;
  Operation operation(2, TFMgr::Get("正在更改云存档状态..."));
  co_await NextFrame();
  std::error_code ignored;
  fs::remove(copyOf(ID, ".7z"), ignored);
  fs::remove(copyOf(ID, ".meta"), ignored);
  CloudSaves.Remove(ID);
}

Task<> CloudSaveMgr::ClearCloudSaves() {
  co_await LoadCloudSaveMap();
  for (int64_t id : GetCloudSlots()) co_await DeleteSave(id);
}

Task<> CloudSaveMgr::CheckAllCloud(bool, bool needConfirmConflict) {
  co_await LoadCloudSaveMap();
  if (!FetchCloudState) co_return;
  SaveMapHelper::BuildSaveMap();
  auto all = SaveMapHelper::SaveMaps.Values();
  std::string conflicts;
  for (auto& slot : all) {
    if (!slot->get_InCloud()) continue;
    if (slot->GetCloudState() == g_emCloudSaveState::NeedUpload) co_await UploadSave(slot->ID);
    if (slot->GetCloudState() == g_emCloudSaveState::Conflict)
      conflicts += (conflicts.empty() ? "" : ",") + slot->MainSave->Head->file.str();
  }
  for (auto& slot : all)
    if (!slot->get_InCloud() && get_InCloudCount() < MaxCloudCount) co_await UploadSave(slot->ID);
  if (conflicts.empty()) co_return;
  Str text = formatText(TFMgr::Get("以下存档文件与云端文件冲突,请前往存档页面手动解决:\n{0}"), conflicts);
  needConfirmConflict ? Stage::Get().ShowMessage(text) : Stage::Get().ShowTip(text);
}

}  // namespace Tolvaran

#include "save/cloud_save_mgr.inc"
