/*
 * Keeps cloud copies as saved games of the player's account, with slot, save name and time packed
 * into the game's name. The service answers through callbacks; waitFor turns each into a task with
 * a time limit, and listing, opening, committing and reading go through it. An upload opens and
 * commits a new game before it deletes older ones of the slot. Fetching shows the newest copy of
 * each slot, and its head is enough to rebuild the name for a download.
 */
#include "save/cloud/cloud_save_google.h"

#include "core/log/log.h"
#include "core/text/convert.h"
#include "engine/app/time.h"
#include "online/net/dwy_request_time_out_helper.h"
#include "save/cloud_save_mgr.h"
#include "save/save_map_helper.h"
#include "save/slot_archive.h"

namespace Tolvaran {

using Status = SavedGameStatus;

namespace {

// The short one is for listing and opening, the long one for moving a save's data.
constexpr double ShortPatience = 5, LongPatience = 30;  // seconds

// Asks, and waits for what comes. The answer may come later than anybody waits for it, so it has a place of its own.
template <class T>
struct Answer : Object {
  // Counts as timed out until an answer arrives.
  Status status = Status::TimeoutError;
  T value{};
};

template <class T, class Ask>
Task<Ref<Answer<T>>> waitFor(Ask ask, double patience) {
  Ref answer = make<Answer<T>>();
  if (patience <= 0) co_return answer;  // whoever asks now leaves a new game there that nobody fills
  Ref guard = make<DwyRequestTimeOutHelper>();
  // Holds answer and guard by value: a late callback then writes to objects that still exist, even
  // if the waiting task is gone.
  auto take = [answer, guard](Status status, T value) {
    answer->status = status;
    answer->value = std::move(value);
    guard->SetComplete();
  };
  std::function<void()> begin = [&] { ask(take); };
  co_await guard->RunRequest(begin, patience);
  // Without completion in time the status is a timeout, whatever was stored.
  if (!guard->State) answer->status = Status::TimeoutError;
  co_return answer;
}

using Games = std::vector<SavedGameMetadata>;

Task<Ref<Answer<Games>>> listGames(double patience = ShortPatience) {
  auto ask = [](auto take) { SavedGames::FetchAllSavedGames(take); };
  return waitFor<Games>(ask, patience);
}

Task<Ref<Answer<SavedGameMetadata>>> openGame(std::string name, double patience = ShortPatience) {
  KLog::Dbg("CloudSave->开始打开云存档:{0}", name);
  auto ask = [name](auto take) { SavedGames::Open(name, take); };
  Ref opened = co_await waitFor<SavedGameMetadata>(ask, patience);
  KLog::Dbg("打开存档:{0}结果为:{1}", name, int(opened->status));
  co_return opened;
}

bool has(const Games& games, const std::string& name) {
  return std::ranges::any_of(games, [&](auto& game) { return game.Filename == name; });
}

// Uploads that were cut short may have left several.
Games copiesOf(int64_t slot, const Games& games) {
  Games copies;
  // Games whose names can't be read as copies are passed over, so they are never deleted as old
  // ones.
  for (auto& game : games)
    if (Ref head = CloudCopyName::read(game.Filename); head && head->ID == slot) copies.push_back(game);
  return copies;
}

}  // namespace

// Must undo what read does, since a download finds its game by the name built from the head.
std::string CloudCopyName::of(const CloudSlotHead& head) {
  return std::to_string(head.ID) + "~" + head.SaveName.str() + "~" + std::to_string(head.LastModifier);
}

// A save's name may hold the mark itself.
Ref<CloudSlotHead> CloudCopyName::read(std::string_view name) {
  // The outermost marks divide the name: "12~a~b~99" gives ID 12, name "a~b" and time 99. With a
  // single mark, as in "12~a", the rest is the name and the time stays unset; a bare number gives
  // just the ID.
  size_t first = name.find('~'), last = name.rfind('~');
  auto id = parseValue<int64_t>(name.substr(0, first));
  // Names that don't begin with a number, or with 0, are no copies.
  if (!id || *id == 0) return nullptr;
  Ref head = make<CloudSlotHead>();
  head->ID = *id;
  if (first == name.npos) return head;
  head->SaveName = name.substr(first + 1, first == last ? name.npos : last - first - 1);
  if (first != last) head->LastModifier = toValue<int64_t>(name.substr(last + 1));
  return head;
}

Task<> CloudSaveFetcher_Google::FetchAllSavedGames() {
  Ref keep = this;
  KLog::Dbg("CloudSave->开始拉取云存档信息");
  Ref games = co_await listGames();
  State = games->status == Status::Success;
  if (!State) co_return KLog::Err("CloudSave->拉取云存档信息失败 原因为:{0}", int(games->status));
  for (auto& game : games->value) {
    KLog::Dbg("CloudSave->拉取到的云存档信息:Filename:{0} TotalTimePlayed:{1} LastModifiedTimestamp:{2}", game.Filename,
              game.TotalTimePlayed, game.LastModifiedTimestamp);
    Ref head = CloudCopyName::read(game.Filename);
    bool hasData = game.LastModifiedTimestamp != 0;  // it may have been opened, and the connection broke
    if (!head || !hasData) continue;
    Ref<CloudSlotHead> known = CloudSaves.get(head->ID);
    // Of several copies of a slot the one with the latest time is shown; at equal times the first
    // stays.
    if (!known || known->LastModifier < head->LastModifier) CloudSaves[head->ID] = head;
    KLog::Dbg("CloudSave->记录云存档信息:{0}", head->ID);
  }
}

// The older copies of the slot go only when the new one is complete. What another machine has brought since the player
// last saw the list stays.
Task<> CloudSaveUpload_Google::Upload(int64_t id, std::string dirPath, Ref<SaveSlotData> data,
                                      Progress updateProgress) {
  Ref keep = this;
  SaveFileData* newest = data ? data->GetSaveDataByIndex(data->NewestSaveIndex) : nullptr;
  if (!newest || !data->MainSave) co_return;
  Ref<SaveHead> head = newest->Head;
  // The steps share one deadline: with 3 seconds left until latest, a patience of 5 becomes 3.
  // Once it has passed the result is negative, and waitFor gives up without asking.
  const auto atMost = [this](double patience) { return std::min(patience, latest - Engine::Time::real()); };
  // The list from before the upload tells later which copies are old and whether the new name was
  // already taken. Without it nothing is packed or sent.
  Ref before = co_await listGames(atMost(ShortPatience));
  if (before->status != Status::Success) co_return KLog::Err("CloudSave->上传存档时发生错误,未能拉取到当前存档列表");

  KLog::Dbg("CloudSave->开始压缩:{0}", id);
  std::string packed = co_await SlotArchive::pack(dirPath, updateProgress);
  KLog::Dbg("CloudSave->压缩完成:{0}", id);
  // Told apart from other failures, so that whoever reads SizeErr can name the reason.
  SizeErr = packed.size() > SavedGames::LargestGame;
  if (SizeErr) KLog::Err("存档过大");
  if (SizeErr || packed.empty()) co_return;

  CloudSlotHead copy;
  copy.ID = id;
  copy.SaveName = data->MainSave->Head->file;
  copy.LastModifier = head->SaveTicks;
  std::string name = CloudCopyName::of(copy);
  Ref opened = co_await openGame(name, atMost(ShortPatience));
  if (opened->status != Status::Success) co_return;
  KLog::Dbg("CloudSave->开始上传:meta信息为:Filename:{0} TotalTimePlayed:{1} SaveID:{2}", name, head->GameTime, id);
  auto commit = [&](auto take) {
    // The commit reports just a status, so a value is added to fit waitFor. packed is moved away
    // here, which allows a single call.
    SavedGames::CommitUpdate(opened->value, int64_t(head->GameTime), std::move(packed),
                             [take](Status status) { take(status, true); });
  };
  Ref committed = co_await waitFor<bool>(commit, atMost(LongPatience));
  KLog::Dbg("上传存档:{0}结果为:{1}", name, int(committed->status));
  State = committed->status == Status::Success;
  if (!State) {
    // Removes the game that was opened in vain. If the name was in the list before, it may hold an
    // earlier copy and stays.
    if (!has(before->value, name)) SavedGames::Delete(opened->value);
    co_return;
  }
  Ref known = CloudSaveMgr::Instance()->GetCloudSlotData(id);
  // The limit is the later of the uploaded time and the one last shown to the player. With 50
  // uploaded and 40 shown, a copy of 30 goes and one of 60 stays.
  int64_t newestSeen = std::max(copy.LastModifier, known ? known->LastModifier : 0);
  for (auto& game : copiesOf(id, before->value)) {
    // The new copy may have been in the old list under the same name and must not be deleted. read
    // can't give null here, as copiesOf kept readable names.
    if (game.Filename == name || CloudCopyName::read(game.Filename)->LastModifier > newestSeen) continue;
    KLog::Dbg("CloudSave->找到旧存档:{0}", game.Filename);
    SavedGames::Delete(game);
  }
}

Task<> CloudSaveDownload_Google::Download(Ref<CloudSlotHead> cloudHead, std::string unZipDir, Progress updateProgress) {
  Ref keep = this;
  KLog::Dbg("CloudSave->开始拉取云存档:{0}", cloudHead->ID);
  // The name has to match to the letter, so the head must come unchanged from the list.
  Ref opened = co_await openGame(CloudCopyName::of(*cloudHead));
  if (opened->status != Status::Success) co_return;
  auto read = [&](auto take) { SavedGames::ReadBinaryData(opened->value, take); };
  Ref data = co_await waitFor<std::string>(read, LongPatience);
  KLog::Dbg("下载存档:{0}结果为:{1}", opened->value.Filename, int(data->status));
  if (data->status != Status::Success) co_return;
  KLog::Dbg("CloudSave->开始解压");
  State = co_await SlotArchive::unpack(std::move(data->value), unZipDir, updateProgress, cloudHead->LastModifier);
  KLog::Dbg("CloudSave->解压完成");
}

Task<> CloudSaveDelete_Google::Delete(Ref<CloudSlotHead> cloudHead) {
  Ref keep = this;
  int64_t slot = cloudHead->ID;
  KLog::Dbg("CloudSave->开始删除云存档:{0}", slot);
  Ref there = co_await listGames();
  // Deletes every copy of the slot, not just the one shown, or an older one would turn up in its
  // place.
  for (auto& game : copiesOf(slot, there->value)) SavedGames::Delete(game);
  co_await RealSeconds(1);
  Ref left = co_await listGames();
  // Deletion itself gives no answer here, so a second list a moment later decides. Its status
  // matters: a failed list is empty too and would look like success.
  State = left->status == Status::Success && copiesOf(slot, left->value).empty();
  KLog::Dbg("删除云存档{0},结果为:{1}", slot, State);
}

}  // namespace Tolvaran
