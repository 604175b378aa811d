#include "save/cloud_save_mgr.h"

#include <filesystem>
#include <set>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/state/puts_back.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "engine/app/preferences.h"
#include "engine/app/time.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "online/dwy_event_mgr.h"
#include "online/enums/ui_event.h"
#include "online/net/waiting_box.h"
#include "online/net_mgr.h"
#include "online/user_mgr.h"
#include "save/cloud/cloud_save_editor.h"
#include "save/cloud/cloud_save_google.h"
#include "save/day_copies.h"
#include "save/enums/cloud_save_state.h"
#include "save/save_map_helper.h"
#include "save/save_mgr.h"
#include "save/slot_archive.h"
#include "save/slot_saves.h"

namespace Tolvaran {

namespace fs = std::filesystem;

namespace {

constexpr const char* UploadFailed = "存档上传失败,请确认Google云端硬盘剩余配额或稍后再试";
constexpr const char* DeletionFailed = "云端的存档没能删除";

void tip(const char* text) { Stage::Get().ShowTip(TFMgr::Get(text)); }

// With an account its saved games are used, without one the folder.
template <class WithAccount, class WithFolder, class Base, class... Arguments>
Ref<Base> provider(const Arguments&... arguments) {
  if (GEnv::get_useSDKLogin()) return new WithAccount(arguments...);
  return new WithFolder(arguments...);
}

// Tells the player how far it is, whenever that has grown by a good piece.
CloudSaveHelperBase::Progress progressIn(WaitingBox& box, const char* text) {
  constexpr int64_t Piece = 62'500;
  return [&box, text, told = int64_t(0)](int64_t done, int64_t all) mutable {
    if (done < all && done - told <= Piece) return;
    told = done;
    box.say(TFMgr::Get(text, {done, all}));
  };
}

// Unpacks a copy there. The answer: whether all of it has come.
Task<bool> fetch(Ref<CloudSlotHead> copy, std::string folder, WaitingBox& box) {
  box.say(TFMgr::Get("正在拉取文件"));
  Ref download = provider<CloudSaveDownload_Google, CloudSaveDownload_Editor, CloudSaveDownloadBase>();
  auto progress = progressIn(box, "正在解压存档文件:{0}/{1}(此过程不消耗流量)");
  try {
    co_await download->Download(copy, folder, progress);
  } catch (const std::exception& e) { KLog::Err("{0}: {1}", folder, e.what()); }
  co_return download->State;
}

// Before another game takes the copy's place. Nobody else may have what is in it.
Task<bool> keepReplaced(Ref<CloudSlotHead> copy, WaitingBox& box) {
  const int64_t id = copy->ID;
  const fs::path room = writable(SlotArchive::unpackingPlace(SaveMgr::slotFolder(id).str()).string());
  const fs::path slot = room / std::to_string(id);
  const bool isKept = co_await fetch(copy, slot.string(), box) && DayCopies::keepReplaced(slot, id);
  std::error_code gone;
  fs::remove_all(room, gone);
  co_return isKept;
}

}  // namespace

// Tells windows of the begin and the end of something that takes a while.
class CloudSaveMgr::Operation {
 public:
  enum Kind { Upload, Download, Delete };

  explicit Operation(Kind kind, const Str& text = {}) : kind_(kind) {
    CloudSaveMgr::Instance()->Waiting(text);
    tell(0);
  }

 private:
  void tell(int phase) const {
    DwyEventMgr::Instance()->EventTrigger(g_emUIEvent::CloudSaveEvent, {int(kind_), phase});
  }
  Kind kind_;
  AtEnd<> end_{[this] {
    tell(1);
    CloudSaveMgr::Instance()->EndWaiting();
  }};
};

bool CloudSaveMgr::get_CanReach() { return !GEnv::get_useSDKLogin() || NetMgr::get_CheckInternetReachable(); }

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

static std::string inStepKey(int64_t id, const std::string& account) {
  return "InStepWithCloud." + account + std::to_string(id);
}

// Another service may claim to have the slot, too.
static std::string ownInStepKey(int64_t id) {
  return inStepKey(id, GEnv::get_useSDKLogin() ? UserMgr::DwyUID.str() + "." : "");
}

void CloudSaveMgr::noteInStep(int64_t id, int64_t savedAt) {
  Engine::Preferences::set(ownInStepKey(id), std::to_string(savedAt));
  Engine::Preferences::save();
}

// Nothing if the slot was never in the cloud, 0 if it was taken out.
static std::optional<int64_t> lastInStep(int64_t id) {
  const auto own = parseValue<int64_t>(Engine::Preferences::getText(ownInStepKey(id)));
  return own ? own : parseValue<int64_t>(Engine::Preferences::getText(inStepKey(id, "")));  // of earlier versions
}

void CloudSaveMgr::forgetPast(int64_t id) {
  if (lastInStep(id).value_or(0)) noteInStep(id, 0);
}

g_emCloudSaveState CloudSaveMgr::whichGoesOn(int64_t local, const CloudSlotHead& cloud) {
  const int64_t copy = cloud.LastModifier;
  const int64_t common = lastInStep(cloud.ID).value_or(0);
  // A folder that machines share can lag behind: then another one has replaced a copy that it never saw. What goes on
  // from a save is always later than it. Of copies before the first that is listed nobody knows.
  const List<int64_t>& former = cloud.GoesOnFrom;
  const bool goesOn = copy > local && (former.empty() || common < former[0] || former.Contains(common));
  if (common && local == common && goesOn) return g_emCloudSaveState::NeedDownload;
  if (!common || copy != common) return g_emCloudSaveState::Conflict;
  // Whoever has lost his last saves here doesn't lose the copy, too.
  return local > copy ? g_emCloudSaveState::NeedUpload : g_emCloudSaveState::NeedDownload;
}

List<int64_t> CloudSaveMgr::copiesBefore(int64_t id) const {
  constexpr int Most = 100;
  auto before = List<int64_t>::make();
  const int64_t common = lastInStep(id).value_or(0);
  // What the player has decided to replace is none of them.
  if (Ref copy = GetCloudSlotData(id); copy && copy->LastModifier == common && copy->GoesOnFrom)
    before = copy->GoesOnFrom.copy();
  before.Add(common);
  if (before.Count() > Most) before.RemoveAt(0);
  return before;
}

Task<> CloudSaveMgr::LoadCloudSaveMap() {
  Waiting(TFMgr::Get("正在获取存档信息..."));
  auto found = Dict<int64_t, Ref<CloudSlotHead>>::make();
  Ref fetcher = provider<CloudSaveFetcher_Google, CloudSaveFetcher_Editor, CloudSaveFetcherBase>(found);
  try {
    co_await fetcher->FetchAllSavedGames();
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  CloudSaves = found;
  FetchCloudState = fetcher->State;
  EndWaiting();
}

// Another machine may have changed the copy since the player has seen the list. What it brought mustn't go unseen.
Task<bool> CloudSaveMgr::isAsShown(int64_t id, Copies shown, const char* failure) {
  const auto madeAt = [id](const Copies& copies) { return copies.get(id) ? copies.get(id)->LastModifier : 0; };
  co_await LoadCloudSaveMap();
  const bool isSame = FetchCloudState && madeAt(CloudSaves) == madeAt(shown);
  if (!isSame) tip(FetchCloudState ? "云端的存档刚刚有了变化，请再看一看" : failure);
  co_return isSame;
}

Task<> CloudSaveMgr::UploadSave(int64_t ID) { return send(ID, std::numeric_limits<double>::infinity()); }

Task<> CloudSaveMgr::send(int64_t ID, double latest) {
  if (!FetchCloudState || !co_await isAsShown(ID, CloudSaves, UploadFailed)) co_return;
  Ref slot = SaveMapHelper::ReadSlot(ID);
  if (!slot || slot->MainSave->Head->V < 0) co_return tip("上传存档失败,请检查存档格式,请检查存档是否正确!");
  if (!UserMgr::Instance()->mayUse(slot->MainSave->Head->UserID)) co_return tip("无法上传他人的存档文件!");
  // What the disk has spoilt mustn't replace a whole copy.
  const SaveHead& newest = *slot->GetSaveDataByIndex(slot->NewestSaveIndex)->Head;
  for (auto& name : std::set{slot->MainSave->Head->file.str(), newest.file.str()})
    if (!SaveMgr::isWhole(SaveMgr::fileOf(std::to_string(ID) + "/" + name)))
      co_return tip("上传存档失败,请检查存档格式,请检查存档是否正确!");

  Operation operation(Operation::Upload);
  WaitingBox box(TFMgr::Get("正在同步"));
  slot->CloudData = GetCloudSlotData(ID);
  if (slot->GetCloudState() == g_emCloudSaveState::Conflict && !co_await keepReplaced(slot->CloudData, box))
    co_return tip("云端的存档没能取回留存，所以没有替换它。如果不需要它，请先取消“存入云端”。");
  box.say(TFMgr::Get("正在同步"));
  Ref upload = provider<CloudSaveUpload_Google, CloudSaveUpload_Editor, CloudSaveUploadBase>();
  upload->latest = latest;
  auto progress = progressIn(box, "正在打包存档文件:{0}/{1}(此过程不消耗流量)");
  try {  // the game starts, and the other slots are sent, whatever is wrong with this one
    co_await upload->Upload(ID, SaveMgr::slotFolder(ID).str(), slot, progress);
  } catch (const std::exception& e) { KLog::Err("{0}: {1}", ID, e.what()); }
  if (upload->State) {
    noteInStep(ID, newest.SaveTicks);
    co_await LoadCloudSaveMap();
  } else {
    tip(upload->SizeErr ? "存档上传失败,大小超过Google上传限制" : UploadFailed);
  }
}

// The slot's own files only give way once the copy has been unpacked.
Task<> CloudSaveMgr::DownloadSave(Str UserID, int64_t ID) {
  if (!FetchCloudState) co_return;
  Ref copy = GetCloudSlotData(ID);
  if (!copy) co_return KLog::Err("{0}", TFMgr::Get("ID:{0}没有云端数据!", {ID}));
  Operation operation(Operation::Download);
  WaitingBox box(TFMgr::Get("开始同步"));
  if (co_await fetch(copy, SaveMgr::slotFolder(ID).str(), box)) {
    const SlotSaves slot(ID);
    for (auto saves : {&slot.main, &slot.automatic})
      for (auto& save : *saves) SaveMgr::DoBindToUser(save.file.string(), UserID);
    noteInStep(ID, copy->LastModifier);
  } else {
    tip("存档下载失败，本机的存档没有改变");
  }
  co_await LoadCloudSaveMap();
}

// As the list shows it
static bool isAllHere(int64_t id) {
  const Ref slot = SaveMapHelper::SaveMaps.get(id);
  const auto state = slot && slot->MainSave ? slot->GetCloudState() : g_emCloudSaveState::NeedDownload;
  return state == g_emCloudSaveState::Normal || state == g_emCloudSaveState::NeedUpload;
}

Task<> CloudSaveMgr::DeleteSave(int64_t ID) { return remove(ID, CloudSaves); }

Task<> CloudSaveMgr::remove(int64_t id, Copies shown) {
  const bool isHere = isAllHere(id);
  if (!FetchCloudState || !co_await isAsShown(id, shown, DeletionFailed)) co_return;
  Ref copy = GetCloudSlotData(id);
  if (!copy) co_return;
  if (!isHere) {  // one that can't be fetched goes, too
    WaitingBox box(TFMgr::Get("正在同步"));
    co_await keepReplaced(copy, box);
  }
  Operation operation(Operation::Delete, TFMgr::Get("正在更改云存档状态..."));
  Ref deletion = provider<CloudSaveDelete_Google, CloudSaveDelete_Editor, CloudSaveDeleteBase>();
  co_await deletion->Delete(copy);
  deletion->State ? noteInStep(id, 0) : tip(DeletionFailed);
  co_await LoadCloudSaveMap();
}

Task<> CloudSaveMgr::ClearCloudSaves() {
  const Copies shown = CloudSaves;
  co_await LoadCloudSaveMap();
  auto ids = GetCloudSlots();
  for (int64_t id : ids) co_await remove(id, shown);
}

static void tellOfConflicts(const List<Str>& saves, bool needsAnswer) {
  if (saves.empty()) return;
  if (!needsAnswer)
    return Stage::Get().ShowTip(
        TFMgr::Get("检测到{0}个存档文件与云端文件冲突,请前往存档页面手动解决!", {saves.Count()}));
  const Str names = joinText(",", saves);
  Stage::Get().ShowMessage(TFMgr::Get("以下存档文件与云端文件冲突,请前往存档页面手动解决:\n{0}", {names}));
}

Task<> CloudSaveMgr::CheckAllCloud(bool first, bool needConfirmConflict) {
  if (!GEnv::get_useSDKLogin() && !co_await CloudFolder::answers()) co_return;
  auto say = [first](const Str& text) {
    if (first)
      Stage::Get().Changed("starting", text);
    else
      GameWatch::Instance()->set_CoroutineTip(text);
  };
  // The player waits for the menu, and a service may be slow, or take whatever it is sent and never list it.
  constexpr double Patience = 30;
  const double latest = Engine::Time::real() + Patience;
  say(TFMgr::Get("正在同步存档..."));
  co_await LoadCloudSaveMap();
  SaveMapHelper::BuildSaveMap();
  auto all = SaveMapHelper::SaveMaps.Values();
  auto fresh = List<int64_t>::make();
  auto conflicts = List<Str>::make();
  bool isLate = false;
  const auto hasTime = [&] { return !(isLate |= Engine::Time::real() > latest); };
  for (int i = 0; FetchCloudState && i < all.Count(); ++i) {
    say(TFMgr::Get("正在检测存档状态({0}/{1})...", {i + 1, all.Count()}));
    Ref slot = all[i];
    if (!slot->get_InCloud()) {
      // If it was there before, the player has taken it out, or a folder that machines share isn't filled yet.
      const bool damaged = slot->MainSave->Head->V < 0;
      if (!damaged && !lastInStep(slot->ID)) fresh.Add(slot->ID);
      continue;
    }
    if (slot->GetCloudState() == g_emCloudSaveState::NeedUpload && hasTime()) {
      co_await send(slot->ID, latest);
      slot->CloudData = GetCloudSlotData(slot->ID);
    }
    if (!slot->MainSave) forgetPast(slot->ID);
    // Only of a slot that was sent or fetched here: a stranger's can claim the same number and time.
    if (slot->CloudData && slot->GetCloudState() == g_emCloudSaveState::Normal && lastInStep(slot->ID).value_or(0))
      noteInStep(slot->ID, slot->CloudData->LastModifier);
    if (slot->GetCloudState() == g_emCloudSaveState::Conflict) conflicts.Add(slot->MainSave->Head->file);
  }
  int planned = std::min(MaxCloudCount - get_InCloudCount(), fresh.Count());
  for (int i = 0, sent = 0; i < fresh.Count() && sent < planned && get_InCloudCount() < MaxCloudCount && hasTime();
       ++i) {
    say(TFMgr::Get("正在上传本地存档({0}/{1})...", {sent + 1, planned}));
    co_await send(fresh[i], latest);
    if (lastInStep(fresh[i])) ++sent;
  }
  if (isLate) tip("云端答复太慢，其余存档留待下次同步");
  GameWatch::Instance()->set_CoroutineTip({});
  tellOfConflicts(conflicts, needConfirmConflict);
}

}  // namespace Tolvaran

#include "save/cloud_save_mgr.inc"
